/*
 * Clones table assets into the scene and keeps the storage component of each clone for later
 * lookups. The load methods share CloneAsset and differ in where its callback puts the component:
 * in a map by file name, or in one of two localisation slots. OnRegister must run before a load,
 * because it fetches the asset manager, and OnShutdown destroys the stored clones.
 */
#include "framework/persistence/tables/base_data_manager.h"

#include "engine/base/object_heap.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"

namespace Brumbold::DataManagement {

namespace {

// Throws instead of returning null, so that CloneAsset destroys the clone and no null storage
// reaches a map or slot.
template <typename TStorage>
engine::Ref<TStorage> GetStorage(const engine::Ref<engine::SceneObject>& object,
                                 const std::string& fileName) {
  const engine::Ref<TStorage> storage = object->GetComponent<TStorage>();
  if (!storage) {
    throw engine::InvalidCastError("The asset '" + fileName + "' has no " +
                                   engine::TypeOf<TStorage>().GetShortName() + ".");
  }
  return storage;
}

}  // namespace

std::string BaseDataManager::Translate(const std::string& key) const {
  // One table serves the whole lookup. Once localisationDataStorage_ is set, a key that only the
  // local table has is not looked up there.
  const engine::Ref<LocalisationDataStorage>& storage =
      localisationDataStorage_ ? localisationDataStorage_ : localLocalisationDataStorage_;
  return storage->Translate(key);
}

void BaseDataManager::OnRegister() {
  Manager::OnRegister();
  assetManager_ = GetInitialiser()->AcquireManager<AssetManagement::AssetManager>();
  debugManager_ = GetInitialiser()->AcquireManager<DebugManager>();
}

void BaseDataManager::OnShutdown() {
  Unload(metaDataByFileName_);
  Unload(applicationDataByFileName_);
  // These tables only lose their clones, while Unload also unloads the assets of the others. A
  // slot is null if its table was never loaded.
  for (const auto& storage : {localisationDataStorage_, localLocalisationDataStorage_}) {
    if (storage) {
      engine::Destroy(storage->GetSceneObject());
    }
  }
  Manager::OnShutdown();
}

BaseDataManager::AssetHandle BaseDataManager::LoadMetaDataStorage(const AssetHandle& parentHandle,
                                                                  const std::string& fileName) {
  return Load(metaDataByFileName_, parentHandle, fileName);
}

BaseDataManager::AssetHandle BaseDataManager::LoadApplicationDataStorage(
    const AssetHandle& parentHandle, const std::string& fileName) {
  return Load(applicationDataByFileName_, parentHandle, fileName);
}

BaseDataManager::AssetHandle BaseDataManager::LoadLocalisationStorage(
    const AssetHandle& parentHandle, const std::string& fileName) {
  return Load(localisationDataStorage_, parentHandle, fileName);
}

BaseDataManager::AssetHandle BaseDataManager::LoadLocalLocalisationStorage(
    const AssetHandle& parentHandle, const std::string& fileName) {
  return Load(localLocalisationDataStorage_, parentHandle, fileName);
}

template <typename TStorage>
BaseDataManager::AssetHandle BaseDataManager::CloneAsset(
    const std::string& fileName, std::function<void(const engine::Ref<TStorage>&)> cloneCallback,
    const AssetHandle& parentHandle) {
  // When the scene ends, the load is cancelled before this manager is shut down.
  const auto onCloned = [self = engine::Ref<BaseDataManager>(this), fileName,
                         cloneCallback](const engine::Ref<engine::SceneObject>& clone) {
    try {
      // Store the clone before it joins the manager. If a file is loaded twice into the same map,
      // Add throws for the second clone, which is destroyed, and the first stays in the map.
      cloneCallback(GetStorage<TStorage>(clone, fileName));
    } catch (...) {
      // Don't leave a table in the scene that nobody can use.
      engine::Destroy(clone);
      throw;
    }
    clone->SetParent(self->GetSceneObject());
  };
  return assetManager_->CloneAsset<engine::SceneObject>(fileName, onCloned, parentHandle);
}

template <typename TStorage>
BaseDataManager::AssetHandle BaseDataManager::Load(StorageMap<TStorage>& storages,
                                                   const AssetHandle& parentHandle,
                                                   const std::string& fileName) {
  return CloneAsset<TStorage>(
      fileName,
      // `storages` is a member of this manager, which outlives the load.
      [&storages, fileName](const engine::Ref<TStorage>& clone) { storages.Add(fileName, clone); },
      parentHandle);
}

// The slot changes only when the clone arrives, so Translate keeps using the earlier table while a
// new one is loading.
BaseDataManager::AssetHandle BaseDataManager::Load(engine::Ref<LocalisationDataStorage>& storage,
                                                   const AssetHandle& parentHandle,
                                                   const std::string& fileName) {
  return CloneAsset<LocalisationDataStorage>(
      fileName, [&storage](const engine::Ref<LocalisationDataStorage>& clone) { storage = clone; },
      parentHandle);
}

template <typename TStorage>
void BaseDataManager::Unload(StorageMap<TStorage>& storages) {
  for (const auto& [fileName, storage] : storages) {
    storage->Unload();
    // Unloading the asset destroys templates that belong to no scene, but not this clone, which is
    // in the scene.
    engine::Destroy(storage->GetSceneObject());
  }
  storages.Clear();
}

}  // namespace Brumbold::DataManagement
