#pragma once

#include <string>
#include <vector>

#include "framework/persistence/tables/data_storage.h"

namespace Game {

// The numbers by which the game is balanced. Each experiment may have a storage of its own; the
// initialiser makes a copy of the one that the player belongs to.
class MetaDataStorageIdle final : public Brumbold::DataManagement::MetaDataStorage {
 public:
  ENGINE_BASES(MetaDataStorageIdle, Brumbold::DataManagement::MetaDataStorage);

  const engine::Type& GetAssetType() const override;
};

class MetaDataStorageIdleAsset final : public Brumbold::DataManagement::DataStorageAsset {
 public:
  ENGINE_BASES(MetaDataStorageIdleAsset, Brumbold::DataManagement::DataStorageAsset);

  const engine::Type& GetBaseNodeType() const override;
  std::vector<std::string> GetNamePrefixList() const override;
};

// The base of all its rows.
class MetaDataStorageNodeIdle : public Brumbold::DataManagement::MetaDataStorageNode {
 public:
  ENGINE_BASES(MetaDataStorageNodeIdle, Brumbold::DataManagement::MetaDataStorageNode);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return GetStorageIdentifier();
  }
};

}  // namespace Game
