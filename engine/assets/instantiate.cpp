#include "engine/assets/instantiate.h"

#include <unordered_map>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/component_life.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"
#include "engine/type/json_context.h"
#include "engine/type/type_builder.h"

namespace engine {

// Copies a scene object with everything below it. Creates all new objects before it copies any
// member, so that members can refer to all of them.
class ObjectCopier final : public CopyContext {
 public:
  Ref<SceneObject> Copy(const SceneObject& source) {
    const Ref<SceneObject> copy = CreateCopy(source);
    for (const auto& [original, component] : components_) {
      CopyMembers(*component, *original);
    }
    return copy;
  }

  // Copies the object into the scene, and runs the copy's first hooks.
  Ref<SceneObject> CopyIntoScene(const SceneObject& source, const Ref<SceneObject>& parent) {
    const Ref<SceneObject> copy = Copy(source);
    Place(copy, parent);
    RunFirstHooks(copy, parent);
    return copy;
  }

  // Returns the copy of a copied object or component, and every other object itself.
  Ref<Object> MapReference(const Ref<Object>& reference) override {
    const auto copy = copies_.find(reference);
    return copy != copies_.end() ? copy->second : reference;
  }

  // Moves the finished copy below its parent, or into the active scene.
  static void Place(const Ref<SceneObject>& copy, const Ref<SceneObject>& parent) {
    if (parent) {
      copy->Attach(&*parent);
    } else {
      Scenes& scenes = GetService<Scenes>();
      scenes.MoveToScene(copy, scenes.GetActive());
    }
  }

  static void RunFirstHooks(const Ref<SceneObject>& copy, const Ref<SceneObject>& parent) {
    // Copy `parent`, because the hooks may change the variable that the caller passed.
    const Ref<SceneObject> above = parent;
    ComponentLife::Refresh(*copy);
    SceneObject::NotifyChildrenChanged(above);
  }

 private:
  Ref<SceneObject> CreateCopy(const SceneObject& source) {
    const Ref<SceneObject> copy =
        SceneObject::CreateDetached(source.GetName(), source.transform_->GetType());
    copy->tag_ = source.tag_;
    copy->layer_ = source.layer_;
    copy->active_ = source.active_;
    copies_.emplace(Ref<SceneObject>(const_cast<SceneObject*>(&source)), copy);
    for (Component* component : source.components_) {
      Component& twin = copy->AttachComponent(component->GetType());
      copies_.emplace(Ref<Component>(component), Ref<Component>(&twin));
      components_.emplace_back(component, &twin);
    }
    for (const SceneObject* child : source.children_) {
      CreateCopy(*child)->Attach(&*copy);
    }
    return copy;
  }

  std::unordered_map<Ref<Object>, Ref<Object>> copies_;
  std::vector<std::pair<const Component*, Component*>> components_;
};

namespace {

void ThrowIfMissing(const Ref<Object>& source) {
  if (!source) {
    throw ArgumentError("The object that you want to instantiate is missing.");
  }
}

void ThrowIfNoParentOrScene(const Ref<SceneObject>& parent) {
  if (!parent && GetService<Scenes>().GetActive() == nullptr) {
    throw InvalidOperationError("There is no scene for the copy.");
  }
}

}  // namespace

Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, const Ref<SceneObject>& parent) {
  ThrowIfMissing(source);
  ThrowIfNoParentOrScene(parent);
  return ObjectCopier().CopyIntoScene(*source, parent);
}

Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, const glm::vec3& position,
                             const glm::quat& rotation, const Ref<SceneObject>& parent) {
  ThrowIfMissing(source);
  ThrowIfNoParentOrScene(parent);
  const Ref<SceneObject> copy = ObjectCopier().Copy(*source);
  // Place the copy before its hooks run, so that they see its final position.
  ObjectCopier::Place(copy, parent);
  copy->GetTransform()->SetPosition(position);
  copy->GetTransform()->SetRotation(rotation);
  ObjectCopier::RunFirstHooks(copy, parent);
  return copy;
}

Ref<DataAsset> Instantiate(const Ref<DataAsset>& source) {
  ThrowIfMissing(source);
  const Ref<DataAsset> copy = TypeOfObject(*source).CreateObject().As<DataAsset>();
  copy->SetName(source->GetName());
  try {
    CopyContext context;
    context.CopyMembers(*copy, *source);
    copy->OnAfterLoad();
  } catch (...) {
    GetService<ObjectHeap>().DestroyNow(copy);
    throw;
  }
  CatchAndLog(copy, [&copy] { copy->OnEnabled(); });
  return copy;
}

Ref<Object> InstantiateObject(const Ref<Object>& source, const Ref<SceneObject>& parent) {
  ThrowIfMissing(source);
  if (const Ref<SceneObject> object = source.As<SceneObject>()) {
    return Instantiate(object, parent);
  }
  if (const Ref<DataAsset> asset = source.As<DataAsset>()) {
    return Instantiate(asset);
  }
  const Ref<Component> component = source.As<Component>();
  if (!component) {
    throw ArgumentError("Only scene objects, components and data assets can be instantiated.");
  }
  ThrowIfNoParentOrScene(parent);
  // A component can't exist without its scene object, so copy the whole object.
  ObjectCopier copier;
  copier.CopyIntoScene(*component->GetSceneObject(), parent);
  return copier.MapReference(component);
}

}  // namespace engine
