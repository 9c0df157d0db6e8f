#pragma once

#include <string>
#include <vector>

#include "framework/persistence/tables/data_storage.h"

namespace Game {

// The tuning data: all numbers that balance the game. Each experiment (A/B test) may have its own
// storage. When the game starts, the initialiser copies the storage for the player's experiment.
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

// The base class of all rows in MetaDataStorageIdle.
class MetaDataStorageNodeIdle : public Brumbold::DataManagement::MetaDataStorageNode {
 public:
  ENGINE_BASES(MetaDataStorageNodeIdle, Brumbold::DataManagement::MetaDataStorageNode);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return GetStorageIdentifier();
  }
};

}  // namespace Game
