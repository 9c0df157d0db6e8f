/*
 * Passes the opening and closing of a panel on from the scene's component to the container of its
 * nodes, and registers the components with the engine.
 */
#include "framework/ui/data/ui_data_storage.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

ENGINE_REGISTER_TYPE(UiDataStorage);

const engine::Type& UiDataStorage::GetAssetType() const {
  return engine::TypeOf<UiDataStorageAsset>();
}

void UiDataStorage::Initialise(const engine::Ref<UiManagerServices>& manager) {
  // Unlike Shutdown, this doesn't test for a missing container, so one must be assigned before.
  GetUiAsset()->Initialise(manager);
}

void UiDataStorage::Shutdown() {
  if (const engine::Ref<UiDataStorageAsset> container = GetUiAsset()) {
    container->Shutdown();
  }
}

void UiDataStorageLoader::Describe(engine::TypeBuilder<UiDataStorageLoader>& type) {
  type.Base<EngineBehaviour>();
  type.Member("asset", &UiDataStorageLoader::asset_).Private();
}

ENGINE_REGISTER_TYPE(UiDataStorageLoader);

}  // namespace Brumbold::Ui
