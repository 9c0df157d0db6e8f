/*
 * Connects a node with its container, its panel's manager and the animations that affect it. The
 * manager isn't stored in the node but looked up through the container each time. OnInitialise
 * registers the node with its animations, and OnShutdown undoes this before it tells its
 * listeners.
 */
#include "framework/ui/data/ui_data_storage_node.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_data_storage_asset.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiDataStorageNode::Describe(engine::TypeBuilder<UiDataStorageNode>& type) {
  type.Base<DataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNode, identifier, animatorList);
}

std::string UiDataStorageNode::GetDisplayName(int /*index*/, const List& /*nodeList*/) const {
  // The clone of "#Title" with the custom identifier "3" is shown as "#Title[3]".
  return customIdentifier.empty() ? GetStorageIdentifier()
                                  : GetStorageIdentifier() + "[" + customIdentifier + "]";
}

bool UiDataStorageNode::AllowTemplateReferences() const {
  const engine::Ref<UiDataStorageAsset> container = GetDataStorageAsset();
  // A node outside of a container allows no template references.
  return container && container->AllowTemplateReferences();
}

engine::Ref<UiManagerServices> UiDataStorageNode::GetManager() const {
  const engine::Ref<UiDataStorageAsset> container = GetDataStorageAsset();
  return container ? container->GetManager() : engine::Ref<UiManagerServices>();
}

engine::Ref<UiDataStorageAsset> UiDataStorageNode::GetDataStorageAsset() const {
  return GetAsset().As<UiDataStorageAsset>();
}

const engine::Ref<Localisation::ILocalisationConverter>&
UiDataStorageNode::GetLocalisationConverter() const {
  // There is no test for an empty manager, as there is in GetManager for an empty container.
  return GetManager()->GetLocalisationConverter();
}

void UiDataStorageNode::OnInitialise(const engine::Ref<UiDataStorageNode>& /*original*/) {
  for (const engine::Ref<UiDataStorageNodeAnimate>& animator : animatorList) {
    if (animator) {
      animator->RegisterAffectedNode(this);
      // Remembers only the animations that were really registered, without the empty entries of
      // the list.
      registeredAnimators_.push_back(animator);
    }
  }
}

void UiDataStorageNode::OnShutdown() {
  for (const engine::Ref<UiDataStorageNodeAnimate>& animator : registeredAnimators_) {
    if (animator) {
      // If the animation is playing, this also takes it off the node's count of animators.
      animator->UnregisterAffectedNode(this);
    }
  }
  // Cleared before the event is raised, so handlers find the node already detached from its
  // animations, and a second shutdown has nothing to unregister.
  registeredAnimators_.clear();
  // Take the handlers out of the node first, so that another shutdown doesn't call them again.
  const engine::EventSource<> shutdownEvent = std::move(shutdownEvent_);
  shutdownEvent.Raise();
}

void UiDataStorageNode::RemapReferences(const ReferenceMap& referenceMap) {
  referenceMap.RemapAll(animatorList);
}

}  // namespace Brumbold::Ui
