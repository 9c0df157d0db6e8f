#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/object.h"
#include "engine/base/ref.h"
#include "engine/scene/component.h"
#include "engine/type/type.h"

namespace engine {

class Scene;
class Transform;

enum class KeepPose { World, Local };

// An object in a scene. It has a name, components, and a place in the tree of objects. Create it
// with Scenes::CreateObject or Instantiate, or by loading a scene.
//
// An object template (prefab) is a scene object that belongs to no scene. It can only be read and
// copied, and its hooks never run.
class SceneObject final : public Object {
 public:
  ENGINE_BASES(SceneObject, Object);

  explicit SceneObject(std::string name);
  ~SceneObject() override;

  const std::string& GetTag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  int GetLayer() const { return layer_; }
  void SetLayer(int layer) { layer_ = layer; }

  // Null for an object template.
  Scene* GetScene() const { return scene_; }

  bool IsActiveSelf() const { return active_; }
  bool IsActiveInHierarchy() const;
  void SetActive(bool active);

  const Ref<Transform>& GetTransform() const { return transform_; }

  Ref<SceneObject> GetParent() const { return Ref<SceneObject>(parent_); }
  // Moves the object below the parent, and to the parent's scene. Without a parent, the object
  // becomes a root object of its current scene. Hooks such as OnParentChanged run inside this call.
  void SetParent(const Ref<SceneObject>& parent, KeepPose keep = KeepPose::World);

  std::size_t GetChildCount() const { return children_.size(); }
  Ref<SceneObject> GetChild(std::size_t index) const;
  std::size_t GetSiblingIndex() const;
  // If the index is too high, the object becomes the last sibling.
  void SetSiblingIndex(std::size_t index);

  template <typename Class>
  Ref<Class> AddComponent() {
    return AddComponent(TypeOf<Class>()).template As<Class>();
  }
  // If `type` is Transform or RectTransform, the new component replaces the object's transform. If
  // that transform already has this type, it is returned instead.
  Ref<Component> AddComponent(const Type& type);

  const std::vector<Component*>& GetComponents() const { return components_; }
  // Whether any of the object's components overrides the hook.
  bool HasHook(Component::Hooks hook) const { return (hooks_ & hook) != 0; }

  // These functions search by class, base class or interface, in the order in which the components
  // were added. GetComponentInChildren and GetComponentsInChildren search the object itself first,
  // and then its descendants.
  template <typename Class>
  Ref<Class> GetComponent() const;
  Ref<Component> GetComponent(const Type& type) const;
  template <typename Class>
  Ref<Class> GetComponentInChildren(Inactive inactive = Inactive::Exclude) const;
  template <typename Class>
  std::vector<Ref<Class>> GetComponentsInChildren(Inactive inactive = Inactive::Exclude) const;
  // Searches the object itself first, then its ancestors.
  template <typename Class>
  Ref<Class> GetComponentInParent() const;

  // Calls the named method on every component that has it.
  void SendMessage(std::string_view method, const std::string& text) const;

  // Calls the function for this object and its descendants, until one call returns true. The
  // function must not change the tree.
  template <typename Function>
  bool VisitTree(Inactive inactive, const Function& function) const;

 protected:
  void PrepareForDestruction() override;

 private:
  friend class Component;
  friend class ComponentLife;
  friend class ObjectCopier;
  friend class Scene;
  friend class SceneReader;
  friend class Scenes;
  friend class Transform;

  // Creates an object that isn't in any scene yet, and gives it a transform.
  static Ref<SceneObject> CreateDetached(std::string name, const Type& transformType);
  // Adds a new component without running a hook.
  Component& AttachComponent(const Type& type);
  void ReplaceTransform(Transform& transform);
  // Moves the object to the parent, or to the root objects of the scene, without running a hook.
  void Attach(SceneObject* parent);
  // Does the same as Attach, but can also keep the object's pose in the world. Calls
  // OnRectTransformChanged if rectangles have changed, but no other hook.
  void Move(SceneObject* parent, KeepPose keep);
  // Tells the parent, if there is one, that its children have changed.
  static void NotifyChildrenChanged(const Ref<SceneObject>& parent);
  // Removes the object from its parent, or from the root objects of the scene.
  void Detach();
  void SetSceneOfTree(Scene* scene);
  void ThrowIfDestroyed() const;
  void ThrowIfParentIsInvalid(const Ref<SceneObject>& parent) const;
  // Returns the list that contains this object: the children of its parent, or the root objects of
  // its scene. Returns nullptr if the object has neither.
  std::vector<SceneObject*>* GetSiblings() const;

  std::string tag_;
  int layer_ = 0;
  bool active_ = true;
  // Bits of Component::Hooks: all hooks that the object's components override.
  unsigned hooks_ = 0;
  Scene* scene_ = nullptr;
  SceneObject* parent_ = nullptr;
  std::vector<SceneObject*> children_;
  std::vector<Component*> components_;
  Ref<Transform> transform_;
};

template <typename Class>
Ref<Class> SceneObject::GetComponent() const {
  for (Component* component : components_) {
    if (Class* found = dynamic_cast<Class*>(component)) {
      return Ref<Class>(found);
    }
  }
  return {};
}

template <typename Function>
bool SceneObject::VisitTree(Inactive inactive, const Function& function) const {
  if (function(*this)) {
    return true;
  }
  for (const SceneObject* child : children_) {
    const bool isVisited = inactive == Inactive::Include || child->active_;
    if (isVisited && child->VisitTree(inactive, function)) {
      return true;
    }
  }
  return false;
}

template <typename Class>
Ref<Class> SceneObject::GetComponentInChildren(Inactive inactive) const {
  if (inactive == Inactive::Exclude && !IsActiveInHierarchy()) {
    return {};
  }
  Ref<Class> found;
  VisitTree(inactive, [&found](const SceneObject& object) {
    found = object.GetComponent<Class>();
    return static_cast<bool>(found);  // Stop at the first match.
  });
  return found;
}

template <typename Class>
std::vector<Ref<Class>> SceneObject::GetComponentsInChildren(Inactive inactive) const {
  if (inactive == Inactive::Exclude && !IsActiveInHierarchy()) {
    return {};
  }
  std::vector<Ref<Class>> found;
  VisitTree(inactive, [&found](const SceneObject& object) {
    for (Component* component : object.components_) {
      if (Class* match = dynamic_cast<Class*>(component)) {
        found.push_back(Ref<Class>(match));
      }
    }
    return false;  // Continue with the next object.
  });
  return found;
}

template <typename Class>
Ref<Class> SceneObject::GetComponentInParent() const {
  for (const SceneObject* object = this; object != nullptr; object = object->parent_) {
    if (Ref<Class> found = object->GetComponent<Class>()) {
      return found;
    }
  }
  return {};
}

template <typename Class>
Ref<Class> Component::GetComponent() const {
  return sceneObject_->GetComponent<Class>();
}

}  // namespace engine
