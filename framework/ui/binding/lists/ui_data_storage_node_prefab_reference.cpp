/*
 * Loads a prefab by name in the background and publishes it in the inherited `prefab`.
 * SetReference stores the name and starts a load. Its callbacks hold the load's number and apply
 * their result only while load_ still accepts it, so a slow earlier load can't overwrite a later
 * one. OnShutdown cancels the pending load.
 */
#include "framework/ui/binding/lists/ui_data_storage_node_prefab_reference.h"

#include "engine/type/type_builder.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiDataStorageNodePrefabReference::Describe(
    engine::TypeBuilder<UiDataStorageNodePrefabReference>& type) {
  type.Base<UiDataStorageNodePrefab>();
  ENGINE_MEMBERS(UiDataStorageNodePrefabReference, prefabReference);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodePrefabReference);

void UiDataStorageNodePrefabReference::SetReference(const std::string& assetName) {
  // The name is kept even if its load fails, so passing the same name again doesn't start another
  // attempt.
  if (prefabReference.IsAssigned() && prefabReference.GetValue() == assetName) {
    return;
  }
  prefabReference.SetValue(assetName);
  LoadPrefab(assetName);
}

void UiDataStorageNodePrefabReference::LoadPrefab(const std::string& assetName) {
  const int load = load_.Begin();
  const engine::Ref<UiDataStorageNodePrefabReference> self = this;
  // Ends this load. Returns false if it was cancelled or replaced by a newer one.
  const auto end = [self, load] { return self && self->load_.End(load); };
  DefaultAsynchronousOperation<engine::Ref<engine::SceneObject>> operation;
  // `prefab` is set before onLoaded_ is raised, so listeners already find the new prefab there.
  operation.completionAction.Add([self, end](const engine::Ref<engine::SceneObject>& loadedPrefab) {
    if (end()) {
      self->prefab.SetValue(loadedPrefab);
      self->onLoaded_.Raise(loadedPrefab);
    }
  });
  operation.failedAction.Add([self, end](const std::shared_ptr<Error::IError>& error) {
    if (end()) {
      error->Log();
      self->prefab.Unset();
    }
  });
  operation.exceptionAction.Add([self, end](const std::exception_ptr&) {
    if (end()) {
      self->prefab.Unset();
    }
  });
  operation.cancelAction.Add([end] { end(); });

  load_.SetHandle(
      load, GetManager()->GetAssetManager()->LoadAsset<engine::SceneObject>(assetName, operation));
}

void UiDataStorageNodePrefabReference::OnShutdown() {
  // Listeners are removed before the cancellation, so it can't reach them.
  onLoaded_.Clear();
  load_.Cancel();
  UiDataStorageNodePrefab::OnShutdown();
}

}  // namespace Brumbold::Ui
