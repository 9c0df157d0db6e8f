/*
 * Keeps the data node that a prefab's component was given, and answers questions about the
 * manager, the time and text formatting through it. Initialise has to come first, because each of
 * these calls goes through the stored node.
 */
#include "framework/ui/binding/lists/ui_prefab_instance.h"

#include "framework/kernel/base_manager.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

ENGINE_REGISTER_TYPE(UiPrefabInstance);

void UiPrefabInstance::Initialise(const engine::Ref<UiDataStorageNodePrefab>& prefabData) {
  data_ = prefabData;
  OnInitialise();
}

engine::Ref<UiManagerServices> UiPrefabInstance::GetManager() const {
  return data_->GetManager();
}

double UiPrefabInstance::GetRealEpochSeconds() const {
  return GetManager().As<BaseManager>()->GetRealEpochSeconds();
}

std::string UiPrefabInstance::Format(const std::string& originalText) const {
  return data_->Format(originalText);
}

}  // namespace Brumbold::Ui
