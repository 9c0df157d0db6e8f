#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/type/json_declaration.h"
#include "engine/type/value_storage.h"
#include "framework/persistence/tables/data_storage_node.h"
#include "framework/persistence/values/insertion_ordered_map.h"

namespace Brumbold::DataManagement {

// The rows of one asset, grouped by the short name of their class. Groups and rows keep the order
// of the file:
//
//   "mapEntryList": [
//     { "key": "MetaDataStorageIdleWorld", "value": [
//         { "world": "stadium", "unlockCost": 0 },
//         { "world": "arena", "unlockCost": 1e6 } ] } ]
//
// A row with a "name" can be referred to: as "#name" in the same asset, as "Resource#name" from
// anywhere else. Rows may share a name when their classes tell them apart.
class DataStorageNodeMap final : public InsertionOrderedMap<DataStorageNode::List> {
 public:
  explicit DataStorageNodeMap(DataStorageAsset& owner) : owner_(owner) {}

  // All rows, with their names and without their other members, which Read fills in.
  void CreateRows(const engine::Json& json, engine::JsonContext& context);
  // The one row of this name that is of the wanted class; empty when there is none, a format error
  // when there are several. Rows that were added later have no such name.
  engine::Ref<DataStorageNode> FindRow(std::string_view name, const engine::Type& wanted) const;

  // Copies share the rows.
  DataStorageNodeMap& operator=(const DataStorageNodeMap& source);

  // Groups without rows are neither written nor read.
  engine::Json Write(engine::JsonContext& context) const;
  void Read(const engine::Json& json, engine::JsonContext& context);

 private:
  DataStorageAsset& owner_;
  std::unordered_multimap<std::string, engine::Ref<DataStorageNode>> rowsByName_;
  // The rows wait for their members.
  bool created_ = false;
};

}  // namespace Brumbold::DataManagement

template <>
struct engine::ValueTraits<Brumbold::DataManagement::DataStorageNodeMap> {
  using Map = Brumbold::DataManagement::DataStorageNodeMap;

  static Json Write(const Map& value, JsonContext& context);
  static void Read(Map& value, const Json& json, JsonContext& context);
};
