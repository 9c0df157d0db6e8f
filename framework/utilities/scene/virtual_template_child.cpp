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

void VirtualTemplateChild::SetObjectAsChild(const SceneObjectReference& go) {
  const engine::Ref<engine::Transform> transform = go->GetTransform();
  // The object's present scale in the world becomes its local scale.
  const glm::vec3 scale = transform->GetScale();
  go->SetParent(GetSceneObject(), engine::KeepPose::Local);
  transform->SetLocalPosition(glm::vec3(0));
  transform->SetLocalRotation(engine::noRotation);
  transform->SetLocalScale(scale);
  instantiatedObject_ = go;
}

void VirtualTemplateChild::DestroyInstantiatedObject() {
  const SceneObjectReference object = instantiatedObject_;
  instantiatedObject_ = nullptr;
  engine::GetService<engine::ObjectHeap>().DestroyNow(object);
}

}  // namespace Brumbold::VirtualTemplateManagement
