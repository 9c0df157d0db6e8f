#pragma once

#include "engine/scene/scene_object.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::VirtualTemplateManagement {

// Puts a fresh copy of a template below its object whenever that is created, in place of whatever
// is there.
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
  // Takes over the object as it is, with its size in the world as its local scale.
  void SetObjectAsChild(const SceneObjectReference& go);
  // At once.
  void DestroyInstantiatedObject();

  void OnCreated() override;

 private:
  SceneObjectReference childTemplate_;
  SceneObjectReference instantiatedObject_;
};

}  // namespace Brumbold::VirtualTemplateManagement
