/*
 * Keeps one copy of a prefab in step with the values of a data node. Setup binds the prefab and
 * the parent, and Refresh compares their current values with those the copy was made from, then
 * replaces or moves the copy if they differ. Destroy, Spawn and Attach are virtual, so
 * UiPrefabPopulator can connect its controller to each new copy and disconnect it before the copy
 * goes.
 */
#include "framework/ui/binding/lists/ui_prefab_populator.h"

#include "engine/assets/instantiate.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/ui/binding/lists/ui_prefab_instance.h"

namespace Brumbold::Ui {

namespace {

// Like operator==, but all references to destroyed objects count as empty.
bool IsSameObject(const engine::Ref<engine::SceneObject>& left,
                  const engine::Ref<engine::SceneObject>& right) {
  // A destroyed prefab and an unset one both test as false, so going from one to the other isn't a
  // change and the copy stays. Going from a live prefab to an empty value is a change, which
  // removes the copy.
  const bool areBothEmpty = !left && !right;
  return areBothEmpty || left == right;
}

}  // namespace

void UiBasePrefabPopulator::Describe(engine::TypeBuilder<UiBasePrefabPopulator>& type) {
  type.Base<UiPopulator>();
  ENGINE_MEMBERS(UiBasePrefabPopulator, prefabData_, id_, firstSibling_);
  // The registered name "prefabInstance" belongs to authoredInstance_. The member prefabInstance_,
  // which holds the current copy, isn't registered.
  type.Member("prefabInstance", &UiBasePrefabPopulator::authoredInstance_).Private();
}

bool UiBasePrefabPopulator::Setup() {
  if (!prefabData_) {
    return false;
  }
  Initialise();
  return true;
}

void UiBasePrefabPopulator::Initialise() {
  const engine::Ref<engine::RectTransform> element = GetTransform().As<engine::RectTransform>();
  if (!element) {
    throw engine::InvalidCastError("\"" + GetName() + "\" has no RectTransform.");
  }
  prefab_ = PrefabValue(prefabData_, prefabData_->prefab, authoredInstance_);
  // Only use authoredInstance_ if it is an object in a scene. A prefab asset must not become
  // prefabInstance_, because prefabInstance_ is destroyed when the prefab changes.
  if (authoredInstance_ && authoredInstance_->GetScene() != nullptr) {
    // prefabReference_ starts empty, so the first prefab that Refresh finds counts as a change,
    // and ChangePrefab removes this object before it spawns the copy.
    prefabInstance_ = authoredInstance_;
  }
  parent_ = RectTransformChildValue(prefabData_, prefabData_->parent, element);
}

void UiBasePrefabPopulator::Refresh() {
  const engine::Ref<engine::SceneObject> prefab = prefab_.GetValue();
  if (!IsSameObject(prefab, prefabReference_)) {
    ChangePrefab(prefab);
  }
  // After a swap to a live prefab, ChangePrefab has already stored the current parent, so this
  // check doesn't attach the new copy a second time.
  if (parent_.GetValue() != parentReference_) {
    ChangeParent();
  }
}

void UiBasePrefabPopulator::ChangePrefab(const engine::Ref<engine::SceneObject>& prefab) {
  prefabReference_ = prefab;
  if (prefabInstance_) {
    Destroy();
  }
  if (prefabReference_) {
    parentReference_ = parent_.GetValue();
    parentTransform_ = parentReference_.GetRectTransform();
    Spawn();
  }
  // Comes last, so that a handler finds the old copy gone and the new one in place. It also
  // reports a prefab that was removed.
  if (!id_.empty()) {
    prefabData_->OnPrefabChanged(id_);
  }
}

void UiBasePrefabPopulator::ChangeParent() {
  parentReference_ = parent_.GetValue();
  // Without a copy, only the reference is stored. ChangePrefab reads the parent again before it
  // spawns, so parentTransform_ can stay outdated until then.
  if (prefabInstance_) {
    parentTransform_ = parentReference_.GetRectTransform();
    Attach();
  }
}

void UiBasePrefabPopulator::Destroy() {
  Hierarchy::HierarchyHelper::Destroy(prefabInstance_);
  prefabInstance_ = nullptr;
}

void UiBasePrefabPopulator::Spawn() {
  // Create the copy below its parent, so that its components find their canvas.
  prefabInstance_ = engine::Instantiate(
      prefabReference_, parentTransform_ ? parentTransform_->GetSceneObject() : nullptr);
  if (prefabInstance_) {
    Attach();
  }
}

void UiBasePrefabPopulator::Attach() {
  engine::SceneObject& instance = *prefabInstance_;
  instance.SetParent(parentTransform_ ? parentTransform_->GetSceneObject() : nullptr,
                     engine::KeepPose::Local);
  if (firstSibling_) {
    instance.SetSiblingIndex(0);
  }
  if (!prefabReference_) {
    // The prefab has been destroyed, so its position is unknown. Leave the copy where it is.
    return;
  }
  const engine::Ref<engine::Transform> transform = instance.GetTransform();
  const engine::Ref<engine::Transform> original = prefabReference_->GetTransform();
  const auto element = transform.As<engine::RectTransform>();
  const auto originalElement = original.As<engine::RectTransform>();
  if (element && originalElement) {
    // Copy the anchored position, because the local position of a UI element also depends on the
    // size of its parent.
    element->SetAnchoredPosition(originalElement->GetAnchoredPosition());
  } else {
    transform->SetLocalPosition(original->GetLocalPosition());
  }
  transform->SetLocalRotation(original->GetLocalRotation());
  transform->SetLocalScale(original->GetLocalScale());
}

void UiPrefabPopulator::Describe(engine::TypeBuilder<UiPrefabPopulator>& type) {
  type.Base<UiBasePrefabPopulator>();
  ENGINE_MEMBERS(UiPrefabPopulator, progress_);
}
ENGINE_REGISTER_TYPE(UiPrefabPopulator);

void UiPrefabPopulator::Initialise() {
  UiBasePrefabPopulator::Initialise();
  // The handlers hold the node that is set at this moment, not this component, so a later Register
  // doesn't redirect them.
  AddSubscription(
      controller_.OnAnimationEvent().Subscribe([node = GetPrefabData()](const std::string& text) {
        if (node) {
          node->OnAnimationEvent(text);
        }
      }));
  AddSubscription(
      controller_.OnEvent().Subscribe([node = GetPrefabData()](UiPrefabEventHandler::Event event) {
        if (node) {
          node->OnEvent(event);
        }
      }));
}

void UiPrefabPopulator::Refresh() {
  UiBasePrefabPopulator::Refresh();
  controller_.Refresh();
}

void UiPrefabPopulator::Destroy() {
  controller_.ShutdownInstance();
  UiBasePrefabPopulator::Destroy();
}

void UiPrefabPopulator::Spawn() {
  UiBasePrefabPopulator::Spawn();
  if (GetPrefabInstance()) {
    controller_.SetupInstance(GetPrefabData(), GetPrefabInstance(), progress_);
  }
}

}  // namespace Brumbold::Ui
