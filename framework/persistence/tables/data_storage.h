#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "engine/type/type.h"
#include "framework/kernel/engine_behaviour.h"
#include "framework/persistence/tables/data_storage_asset.h"

namespace Brumbold::DataManagement {

// Throws InvalidOperationError, because a table should have exactly one row of this class.
[[noreturn]] void ThrowWrongRowCount(const engine::Type& type, std::size_t count);

template <typename TNode>
engine::Ref<TNode> GetSingleNode(const std::vector<engine::Ref<TNode>>& nodes) {
  if (nodes.size() != 1) {
    ThrowWrongRowCount(engine::TypeOf<TNode>(), nodes.size());
  }
  return nodes.front();
}

// The component that gives code access to the rows of a table.
class DataStorage : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<DataStorage>& type);

  DataStorage();
  ~DataStorage() override;

  // Returns the class of asset that this component needs.
  virtual const engine::Type& GetAssetType() const;

  // Returns the rows of class TNode, including derived classes. Searches the whole table, so keep
  // the result.
  template <typename TNode>
  std::vector<engine::Ref<TNode>> GetDataStorage() const;
  // Throws InvalidOperationError unless the table has exactly one row of class TNode.
  template <typename TNode>
  engine::Ref<TNode> GetSingleDataStorage() const {
    return GetSingleNode(GetDataStorage<TNode>());
  }
  template <typename TNode>
  bool HasDataStorage() const {
    return !GetDataStorage<TNode>().empty();
  }

  bool IsOwner(const engine::Ref<DataStorageAsset>& checkAsset) const {
    return checkAsset == asset_;
  }
  // Unloads the table's asset. Does nothing if the asset is already destroyed.
  void Unload();

  // Unloads the object templates (prefabs) that refer to the asset. Otherwise, they would still
  // refer to the old asset after it is loaded again.
  static void UnloadTemplates(const engine::Ref<DataStorageAsset>& asset);

 protected:
  engine::Ref<DataStorageAsset> asset_;
};

class ApplicationDataStorage : public DataStorage {
 public:
  ENGINE_BASES(ApplicationDataStorage, DataStorage);

  const engine::Type& GetAssetType() const override;
  engine::Ref<ApplicationDataStorageAsset> GetApplicationAsset() const {
    return asset_.As<ApplicationDataStorageAsset>();
  }
};

class ConfigurationDataStorage : public DataStorage {
 public:
  ENGINE_BASES(ConfigurationDataStorage, DataStorage);

  const engine::Type& GetAssetType() const override;
};

class MetaDataStorage : public DataStorage {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorage>& type);

  const engine::Type& GetAssetType() const override;
  // The spreadsheet import compares this hash to find out whether the table has changed.
  const std::string& GetHash() const { return assetHash_; }

 private:
  std::string assetHash_;
};

template <typename TNode>
std::vector<engine::Ref<TNode>> DataStorage::GetDataStorage() const {
  std::vector<engine::Ref<TNode>> found;
  for (const auto& [key, nodes] : asset_->GetNodeMap()) {
    for (const engine::Ref<DataStorageNode>& node : nodes) {
      if (engine::Ref<TNode> match = node.As<TNode>()) {
        found.push_back(match);
      }
    }
  }
  return found;
}

}  // namespace Brumbold::DataManagement
