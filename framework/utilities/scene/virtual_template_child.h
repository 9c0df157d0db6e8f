#pragma once

#include "engine/scene/scene_object.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::VirtualTemplateManagement {

// When created, replaces all children of its object with a new copy of a template.
class VirtualTemplateChild final : public EngineBehaviour {
 public:
  using SceneObjectReference = engine::Ref<engine::SceneObject>;

  static void Describe(engine::TypeBuilder<VirtualTemplateChild>& type);

  const SceneObjectReference& GetChildTemplate() const { return childTemplate_; }
  // Takes effect with the next InstantiateVirtualChild.
  void SetChildTemplate(const SceneObjectReference& virtualChildTemplate) {
    childTemplate_ = virtualChildTemplate;
  }
  bool HasReferenceToInstantiate() const { return static_cast<bool>(childTemplate_); }

  const SceneObjectReference& GetInstantiatedObject() const { return instantiatedObject_; }
  bool HasInstantiatedObject() const { return static_cast<bool>(instantiatedObject_); }

  void InstantiateVirtualChild();
  // Makes `child` a child of this object, with the same position and rotation, and multiplies its
  // size by this object's scale.
  void SetObjectAsChild(const SceneObjectReference& child);
  // Destroys the object immediately, not at the end of the frame.
  void DestroyInstantiatedObject();

  void OnCreated() override;

 private:
  SceneObjectReference childTemplate_;
  SceneObjectReference instantiatedObject_;
};

}  // namespace Brumbold::VirtualTemplateManagement
