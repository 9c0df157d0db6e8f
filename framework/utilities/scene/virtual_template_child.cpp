/*
 * Fills an object with a copy of its template and names the object after that copy. OnCreated
 * starts this unless an instance is already set, and InstantiateVirtualChild can be called again
 * to build a new copy. SetObjectAsChild does the attaching and records the instance, which
 * DestroyInstantiatedObject later removes.
 */
#include "framework/utilities/scene/virtual_template_child.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/scene_nested_object.h"
#include "framework/utilities/scene/scene_object_extensions.h"

namespace Brumbold::VirtualTemplateManagement {

ENGINE_REGISTER_TYPE(VirtualTemplateChild);

void VirtualTemplateChild::Describe(engine::TypeBuilder<VirtualTemplateChild>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(VirtualTemplateChild, childTemplate_);
}

void VirtualTemplateChild::OnCreated() {
  EngineBehaviour::OnCreated();
  if (!HasInstantiatedObject()) {
    InstantiateVirtualChild();
  }
}

void VirtualTemplateChild::InstantiateVirtualChild() {
  constexpr const char* virtualPrefix = "Virtual_";

  // Must come before the new instance is attached, or that instance would be destroyed as well.
  ExtensionMethods::DestroyChildren(GetTransform());
  if (!HasReferenceToInstantiate()) {
    GetSceneObject()->SetName(std::string(virtualPrefix) + "NoChildAssigned");
    return;
  }
  const SceneObjectReference instance =
      engine::Instantiate(childTemplate_, glm::vec3(0), engine::noRotation);
  GetSceneObject()->SetName(virtualPrefix + instance->GetName());
  SetObjectAsChild(instance);
  instance->AddComponent<SceneNestedObject>();
}

void VirtualTemplateChild::SetObjectAsChild(const SceneObjectReference& child) {
  const engine::Ref<engine::Transform> transform = child->GetTransform();
  // The object's present scale in the world becomes its local scale.
  const glm::vec3 scale = transform->GetScale();
  // The scale is read before this call, while this object's scale doesn't affect it yet. A child
  // of scale 2 under an object of scale 3 keeps local scale 2 and appears at 6.
  child->SetParent(GetSceneObject(), engine::KeepPose::Local);
  transform->SetLocalPosition(glm::vec3(0));
  transform->SetLocalRotation(engine::noRotation);
  transform->SetLocalScale(scale);
  instantiatedObject_ = child;
}

void VirtualTemplateChild::DestroyInstantiatedObject() {
  const SceneObjectReference object = instantiatedObject_;
  // Cleared first, so HasInstantiatedObject already returns false while the object is being
  // destroyed.
  instantiatedObject_ = nullptr;
  engine::GetService<engine::ObjectHeap>().DestroyNow(object);
}

}  // namespace Brumbold::VirtualTemplateManagement
