#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/persistence/tables/data_storage.h"
#include "framework/persistence/tables/localisation_data_storage.h"
#include "framework/persistence/values/insertion_ordered_map.h"

namespace Brumbold::DataManagement {

// Base class of the manager that loads a game's data tables. Each loaded table becomes a child of
// the manager's scene object.
class BaseDataManager : public Manager {
 public:
  ENGINE_BASES(BaseDataManager, Manager);

  const engine::Ref<DebugManager>& GetDebugManager() const { return debugManager_; }

  template <typename TNode>
  engine::Ref<TNode> GetSingleApplicationDataStorage() const {
    return GetSingleNode(GetApplicationDataStorage<TNode>());
  }

  // Returns the text for the key in the player's language. First load a table with
  // LoadLocalisationStorage or LoadLocalLocalisationStorage.
  std::string Translate(const std::string& key) const;

  virtual void LoadRemoteData(std::function<void()> onCompleteCallback) = 0;

  void OnRegister() override;
  void OnShutdown() override;

 protected:
  using AssetHandle = AssetManagement::AssetManager::Handle;

  // Don't load a table of metadata or application data twice, because the second load fails with a
  // DuplicateKeyError. LoadLocalisationStorage replaces the old table.
  AssetHandle LoadMetaDataStorage(const AssetHandle& parentHandle, const std::string& fileName);
  AssetHandle LoadApplicationDataStorage(const AssetHandle& parentHandle,
                                         const std::string& fileName);
  AssetHandle LoadLocalisationStorage(const AssetHandle& parentHandle, const std::string& fileName);
  // Loads the texts that Translate uses until LoadLocalisationStorage has loaded its table.
  AssetHandle LoadLocalLocalisationStorage(const AssetHandle& parentHandle,
                                           const std::string& fileName);

  // Returns the rows of class TNode from the first table that has such rows. Throws ArgumentError
  // if no table has any.
  template <typename TNode>
  std::vector<engine::Ref<TNode>> GetMetaDataStorage() const {
    return FindRows<TNode>(metaDataByFileName_, "meta");
  }
  template <typename TNode>
  std::vector<engine::Ref<TNode>> GetApplicationDataStorage() const {
    return FindRows<TNode>(applicationDataByFileName_, "application");
  }

  const engine::Ref<AssetManagement::AssetManager>& GetAssetManager() const {
    return assetManager_;
  }

 private:
  template <typename TStorage>
  using StorageMap = InsertionOrderedMap<engine::Ref<TStorage>>;

  template <typename TNode, typename TStorage>
  static std::vector<engine::Ref<TNode>> FindRows(const StorageMap<TStorage>& storages,
                                                  const std::string& kind);
  template <typename TStorage>
  AssetHandle CloneAsset(const std::string& fileName,
                         std::function<void(const engine::Ref<TStorage>&)> cloneCallback,
                         const AssetHandle& parentHandle);
  template <typename TStorage>
  AssetHandle Load(StorageMap<TStorage>& storages, const AssetHandle& parentHandle,
                   const std::string& fileName);
  AssetHandle Load(engine::Ref<LocalisationDataStorage>& storage, const AssetHandle& parentHandle,
                   const std::string& fileName);
  template <typename TStorage>
  static void Unload(StorageMap<TStorage>& storages);

  engine::Ref<AssetManagement::AssetManager> assetManager_;
  StorageMap<ApplicationDataStorage> applicationDataByFileName_;
  StorageMap<MetaDataStorage> metaDataByFileName_;
  engine::Ref<LocalisationDataStorage> localisationDataStorage_;
  engine::Ref<LocalisationDataStorage> localLocalisationDataStorage_;
  engine::Ref<DebugManager> debugManager_;
};

template <typename TNode, typename TStorage>
std::vector<engine::Ref<TNode>> BaseDataManager::FindRows(const StorageMap<TStorage>& storages,
                                                          const std::string& kind) {
  for (const auto& [fileName, storage] : storages) {
    std::vector<engine::Ref<TNode>> rows = storage->template GetDataStorage<TNode>();
    if (!rows.empty()) {
      return rows;
    }
  }
  throw engine::ArgumentError("The data type you are looking for was not found in any of the " +
                              kind + " data sheets: " + engine::TypeOf<TNode>().GetShortName());
}

}  // namespace Brumbold::DataManagement
