#include "engine/scene/scene_object.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/component_life.h"
#include "engine/scene/hook_calls.h"
#include "engine/scene/rectangle_changes.h"
#include "engine/scene/scenes.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Returns the first part whose destruction has not started, or nullptr.
template <typename Part>
Part* FindRemainingPart(const std::vector<Part*>& parts) {
  for (Part* const part : parts) {
    if (!part->HasDestructionStarted()) {
      return part;
    }
  }
  return nullptr;
}

// Destroys all components or all children of an object. Searches the list from the beginning each
// time, because it changes: each destroyed part removes itself from the list, and its hooks may add
// new parts.
template <typename Part>
void DestroyParts(const std::vector<Part*>& parts) {
  ObjectHeap& heap = GetService<ObjectHeap>();
  while (Part* const part = FindRemainingPart(parts)) {
    heap.DestroyNow(Ref<Object>(part));
  }
}

// Like std::erase, but stops searching at the first match.
template <typename Part>
void RemovePart(std::vector<Part*>& parts, const Part* part) {
  const auto found = std::find(parts.begin(), parts.end(), part);
  if (found != parts.end()) {
    parts.erase(found);
  }
}

}  // namespace

SceneObject::SceneObject(std::string name) {
  SetName(std::move(name));
}

SceneObject::~SceneObject() = default;

bool SceneObject::IsActiveInHierarchy() const {
  if (scene_ == nullptr) {
    return false;  // Templates belong to no scene.
  }
  for (const SceneObject* object = this; object != nullptr; object = object->parent_) {
    if (!object->active_) {
      return false;
    }
  }
  return true;
}

void SceneObject::SetActive(bool active) {
  if (active_ == active) {
    return;
  }
  active_ = active;
  if (scene_ != nullptr) {
    ComponentLife::Refresh(*this);
  }
}

void SceneObject::SetParent(const Ref<SceneObject>& parent, KeepPose keep) {
  ThrowIfDestroyed();
  ThrowIfParentIsInvalid(parent);
  if (parent.Get() == parent_) {
    return;
  }
  const Ref<SceneObject> self(this);
  const Ref<SceneObject> previous(parent_);
  // Copy the reference, because the hooks may change the caller's variable.
  const Ref<SceneObject> next = parent;
  Move(next.Get(), keep);
  CallHookInTree(*this, Component::ParentHook,
                 [](Component& component) { component.OnParentChanged(); });
  // The new parent may be inactive when the old one was not, or the other way round. The hooks may
  // have destroyed this object.
  if (self) {
    ComponentLife::Refresh(*this);
  }
  NotifyChildrenChanged(previous);
  NotifyChildrenChanged(next);
}

void SceneObject::ThrowIfParentIsInvalid(const Ref<SceneObject>& parent) const {
  // An active object can't be moved to a parent that is being destroyed. Inactive ones can, so that
  // the parent's hooks can still rearrange its descendants, which are already inactive.
  if (parent && parent->HasDestructionStarted() && IsActiveInHierarchy()) {
    throw InvalidOperationError("\"" + parent->GetName() + "\" is being destroyed.");
  }
  for (const SceneObject* above = parent.Get(); above != nullptr; above = above->parent_) {
    if (above == this) {
      throw InvalidOperationError("\"" + GetName() + "\" cannot be put below itself.");
    }
  }
}

void SceneObject::Move(SceneObject* parent, KeepPose keep) {
  const glm::vec3 position = transform_->GetPosition();
  const glm::quat rotation = transform_->GetRotation();
  const glm::vec3 scale = transform_->GetScale();

  // Delays the hooks of changed rectangles until the end of this function.
  const RectangleChanges::Scope scope;
  Attach(parent);
  if (keep == KeepPose::Local) {
    return;
  }
  transform_->SetPosition(position);
  transform_->SetRotation(rotation);
  const glm::vec3 parentScale = parent_ != nullptr ? parent_->transform_->GetScale() : glm::vec3(1);
  glm::vec3 localScale = transform_->GetLocalScale();
  for (int axis = 0; axis < 3; ++axis) {
    // If the parent's scale is 0, no local scale can compensate for it.
    if (parentScale[axis] != 0) {
      localScale[axis] = scale[axis] / parentScale[axis];
    }
  }
  transform_->SetLocalScale(localScale);
}

void SceneObject::NotifyChildrenChanged(const Ref<SceneObject>& parent) {
  if (parent && !parent->HasDestructionStarted()) {
    CallHook(*parent, Component::ChildrenHook,
             [](Component& component) { component.OnChildrenChanged(); });
  }
}

Ref<SceneObject> SceneObject::GetChild(std::size_t index) const {
  if (index >= children_.size()) {
    throw ArgumentOutOfRangeError("\"" + GetName() + "\" has no child " + std::to_string(index) +
                                  ".");
  }
  return Ref<SceneObject>(children_[index]);
}

std::size_t SceneObject::GetSiblingIndex() const {
  const std::vector<SceneObject*>* const siblings = GetSiblings();
  if (siblings == nullptr) {
    return 0;
  }
  const auto self = std::find(siblings->begin(), siblings->end(), this);
  return static_cast<std::size_t>(self - siblings->begin());
}

void SceneObject::SetSiblingIndex(std::size_t index) {
  std::vector<SceneObject*>* const siblings = GetSiblings();
  if (siblings == nullptr) {
    return;
  }
  const std::size_t newIndex = std::min(index, siblings->size() - 1);
  if ((*siblings)[newIndex] == this) {
    return;
  }
  RemovePart(*siblings, this);
  siblings->insert(siblings->begin() + static_cast<std::ptrdiff_t>(newIndex), this);
  NotifyChildrenChanged(GetParent());
}

Ref<Component> SceneObject::GetComponent(const Type& type) const {
  for (Component* component : components_) {
    if (component->GetType().IsA(type)) {
      return Ref<Component>(component);
    }
  }
  return {};
}

Ref<Component> SceneObject::AddComponent(const Type& type) {
  ThrowIfDestroyed();
  Component& component = AttachComponent(type);
  ComponentLife::Refresh(component);
  return Ref<Component>(&component);
}

void SceneObject::SendMessage(std::string_view method, const std::string& text) const {
  // Copy the list, because the methods may add or destroy components.
  const std::vector<Ref<Component>> components(components_.begin(), components_.end());
  for (const Ref<Component>& component : components) {
    if (component) {
      CatchAndLog(component, [&] { component->GetType().InvokeMethod(*component, method, text); });
    }
  }
}

Ref<SceneObject> SceneObject::CreateDetached(std::string name, const Type& transformType) {
  const Ref<SceneObject> object = GetService<ObjectHeap>().Create<SceneObject>(std::move(name));
  object->AttachComponent(transformType);
  return object;
}

Component& SceneObject::AttachComponent(const Type& type) {
  if (!type.IsA(TypeOf<Component>()) || type.IsAbstract()) {
    throw ArgumentError(type.GetFullName() + " is not a component that can be added.");
  }
  // An object has exactly one transform. Adding another kind, such as a RectTransform, replaces it.
  const bool isTransform = type.IsA(TypeOf<Transform>());
  if (isTransform && transform_ && transform_->GetType().IsA(type)) {
    return *transform_;
  }
  const Ref<Object> created = type.CreateObject();
  Component& component = *created.As<Component>();
  component.type_ = &type;
  component.sceneObject_ = Ref<SceneObject>(this);
  if (isTransform) {
    ReplaceTransform(*created.As<Transform>());
  } else {
    components_.push_back(&component);
  }
  return component;
}

void SceneObject::ReplaceTransform(Transform& transform) {
  const Ref<Transform> previous = transform_;
  transform_ = Ref<Transform>(&transform);
  components_.insert(components_.begin(), &transform);
  if (!previous) {
    return;
  }
  // The world matrices of the children depend on the replaced transform.
  previous->Invalidate();
  // Call the setter, because a RectTransform also stores the position in another form.
  transform.SetLocalPosition(previous->localPosition_);
  transform.localRotation_ = previous->localRotation_;
  transform.localAngles_ = previous->localAngles_;
  transform.localScale_ = previous->localScale_;
  GetService<ObjectHeap>().DestroyNow(previous);
  // Delays the hooks of changed rectangles until all children are arranged.
  const RectangleChanges::Scope scope;
  transform.ArrangeChildren();
}

void SceneObject::Attach(SceneObject* parent) {
  Detach();
  parent_ = parent;
  if (parent_ != nullptr) {
    SetSceneOfTree(parent_->scene_);
  }
  if (std::vector<SceneObject*>* siblings = GetSiblings()) {
    siblings->push_back(this);
  }
  transform_->Invalidate();
  transform_->Arrange();
}

void SceneObject::Detach() {
  if (std::vector<SceneObject*>* siblings = GetSiblings()) {
    RemovePart(*siblings, this);
  }
  parent_ = nullptr;
}

void SceneObject::SetSceneOfTree(Scene* scene) {
  // All objects of a tree are in the same scene.
  if (scene_ == scene) {
    return;
  }
  scene_ = scene;
  for (SceneObject* child : children_) {
    child->SetSceneOfTree(scene);
  }
}

void SceneObject::ThrowIfDestroyed() const {
  if (IsDestroyed()) {
    throw InvalidOperationError("\"" + GetName() + "\" has been destroyed.");
  }
}

std::vector<SceneObject*>* SceneObject::GetSiblings() const {
  if (parent_ != nullptr) {
    return &parent_->children_;
  }
  if (scene_ != nullptr) {
    return &scene_->roots_;
  }
  return nullptr;
}

void SceneObject::PrepareForDestruction() {
  // Deactivate the whole tree first, so that all OnDisabled hooks run before the first component is
  // destroyed.
  SetActive(false);
  DestroyParts(components_);
  DestroyParts(children_);
  const Ref<SceneObject> parent = GetParent();
  Detach();
  scene_ = nullptr;
  NotifyChildrenChanged(parent);
}

}  // namespace engine
