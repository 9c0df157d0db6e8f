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
//         { "name": "Stadium", "world": "stadium", "unlockCost": 0 },
//         { "world": "arena", "unlockCost": 1e6 } ] } ]
//
// The "name" is optional. Other rows use it to refer to the row: "#Stadium" in the same asset, or
// "Worlds#Stadium" in another file if this asset is called "Worlds".
class DataStorageNodeMap final : public InsertionOrderedMap<DataStorageNode::List> {
 public:
  explicit DataStorageNodeMap(DataStorageAsset& owner) : owner_(owner) {}

  // Creates all rows and sets their names. Read fills in the other members.
  void CreateRows(const engine::Json& json, engine::JsonContext& context);
  // Returns the row with this name whose class is `wanted` or derived from it, or an empty
  // reference if there is none. Throws FormatError if there are several.
  engine::Ref<DataStorageNode> FindRow(std::string_view name, const engine::Type& wanted) const;

  // Copies the references to the rows, not the rows themselves.
  DataStorageNodeMap& operator=(const DataStorageNodeMap& source);

  // Leaves out groups without rows.
  engine::Json Write(engine::JsonContext& context) const;
  void Read(const engine::Json& json, engine::JsonContext& context);

 private:
  void ReadName(const engine::Ref<DataStorageNode>& node, const engine::Json& row);

  DataStorageAsset& owner_;
  std::unordered_multimap<std::string, engine::Ref<DataStorageNode>> rowsByName_;
  // True between CreateRows and Read, which fills in the members of the rows.
  bool created_ = false;
};

}  // namespace Brumbold::DataManagement

template <>
struct engine::ValueTraits<Brumbold::DataManagement::DataStorageNodeMap> {
  using Map = Brumbold::DataManagement::DataStorageNodeMap;

  static Json Write(const Map& value, JsonContext& context);
  static void Read(Map& value, const Json& json, JsonContext& context);
};
