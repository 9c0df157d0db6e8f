#include "framework/persistence/tables/data_storage_node_map.h"

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/assets/authored_reader.h"
#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/tables/data_storage_asset.h"

namespace Brumbold::DataManagement {

namespace {

using engine::Json;

// Converts the members of rows to JSON and back. A reference to a named row of the same asset
// becomes "#" and the name. All other references are left to `document`, the context of the whole
// file.
class NodeContext final : public engine::JsonContext {
 public:
  NodeContext(const DataStorageAsset& asset, JsonContext& document)
      : asset_(asset), document_(document) {}

  // Sets the asset that owns the rows being written. If asset_ is a copy, this is the original
  // asset, because a copy shares the rows of the original.
  void SetRowOwner(const engine::Ref<DataStorageAsset>& owner) { rowOwner_ = owner; }

  Json WriteReference(const engine::Ref<engine::Object>& reference,
                      const engine::Type& declared) override {
    const auto node = reference.As<DataStorageNode>();
    const bool isNamedRow = node && !node->GetName().empty() && node->GetAsset() == rowOwner_;
    if (isNamedRow) {
      return "#" + node->GetName();
    }
    return document_.WriteReference(reference, declared);
  }

  engine::Ref<engine::Object> ReadReference(const Json& json, const engine::Type& wanted) override {
    const std::string* const name = json.get_ptr<const std::string*>();
    if (name == nullptr || !name->starts_with('#')) {
      return document_.ReadReference(json, wanted);
    }
    const engine::Ref<engine::Object> row =
        asset_.FindPart(std::string_view(*name).substr(1), wanted);
    if (!row) {
      throw engine::FormatError("there is no " + wanted.GetShortName() + " \"" + *name + "\"");
    }
    return row;
  }

 protected:
  void OnUnknownMember(const engine::Type& type, const std::string& name) override {
    // DataStorageNodeMap::ReadName has already read the row's name.
    const bool isRowName =
        name == asset_.GetRowNameMember() && type.IsA(engine::TypeOf<DataStorageNode>());
    if (!isRowName) {
      engine::ThrowUnknownMember(*this, type, name);
    }
  }

 private:
  const DataStorageAsset& asset_;
  JsonContext& document_;
  engine::Ref<DataStorageAsset> rowOwner_;
};

const engine::Type& FindNodeType(const std::string& name, const engine::Type& base) {
  const engine::Type* const type = engine::Type::Find(name, base);
  if (type == nullptr || type->IsAbstract()) {
    throw engine::FormatError("there is no row class \"" + name + "\" below " +
                              base.GetShortName());
  }
  return *type;
}

// Returns the row class of one entry of the map.
const engine::Type& ReadNodeType(const Json& entry, const engine::Type& base) {
  const bool hasOnlyKeyAndValue =
      entry.is_object() && entry.size() == 2 && entry.contains("key") && entry.contains("value");
  if (!hasOnlyKeyAndValue || !entry["key"].is_string() || !entry["value"].is_array()) {
    throw engine::FormatError("expected \"key\", the name of a row class, and \"value\", its rows");
  }
  return FindNodeType(entry["key"].get_ref<const std::string&>(), base);
}

// Reads the members of rows that were created from the same JSON array.
void ReadRows(const DataStorageNode::List& nodes, const Json& rows, NodeContext& context) {
  for (std::size_t index = 0; index < nodes.size(); ++index) {
    DataStorageNode& node = *nodes[index];
    const auto readMembers = [&] { context.ReadMembers(node, rows[index]); };
    // Error messages contain the row's name or, if it has none, its index.
    if (node.GetName().empty()) {
      context.ReadPart(index, readMembers);
    } else {
      context.ReadPart("\"" + node.GetName() + "\"", readMembers);
    }
  }
}

}  // namespace

DataStorageNodeMap& DataStorageNodeMap::operator=(const DataStorageNodeMap& source) {
  if (this != &source) {
    Clear();
    for (const auto& [key, nodes] : source) {
      Add(key, nodes);
    }
    rowsByName_ = source.rowsByName_;
  }
  return *this;
}

Json DataStorageNodeMap::Write(engine::JsonContext& context) const {
  NodeContext nodeContext(owner_, context);
  const std::string nameMember(owner_.GetRowNameMember());
  Json entries = Json::array();
  for (const auto& [key, nodes] : *this) {
    if (nodes.empty()) {
      continue;
    }
    Json rows = Json::array();
    for (const engine::Ref<DataStorageNode>& node : nodes) {
      nodeContext.SetRowOwner(node->GetAsset());
      Json row = nodeContext.WriteMembers(*node);
      if (!node->GetName().empty() && !row.contains(nameMember)) {
        engine::AppendJsonMember(row, nameMember, node->GetName());
      }
      rows.push_back(std::move(row));
    }
    entries.push_back({{"key", key}, {"value", std::move(rows)}});
  }
  return entries;
}

void DataStorageNodeMap::CreateRows(const Json& json, engine::JsonContext& context) {
  Clear();
  rowsByName_.clear();
  engine::ReadElements(json, context, [&](const Json& entry) {
    const engine::Type& type = ReadNodeType(entry, owner_.GetBaseNodeType());
    const Json& rows = entry["value"];
    if (rows.empty()) {
      return;
    }
    DataStorageNode::List& nodes = Add(type.GetShortName(), {});
    nodes.reserve(rows.size());
    for (const Json& row : rows) {
      const auto node = type.CreateObject().As<DataStorageNode>();
      // Add the row before reading its name. If that fails, the asset destroys all rows in the
      // list.
      nodes.push_back(node);
      node->SetAsset(engine::Ref<DataStorageAsset>(&owner_));
      ReadName(node, row);
    }
  });
  created_ = true;
}

void DataStorageNodeMap::ReadName(const engine::Ref<DataStorageNode>& node, const Json& row) {
  const std::string nameMember(owner_.GetRowNameMember());
  const auto name = row.find(nameMember);
  if (name == row.end()) {
    return;
  }
  if (name->is_string()) {
    node->SetName(name->get<std::string>());
    rowsByName_.emplace(node->GetName(), node);
    return;
  }
  // The row's class may have its own member with this name, which needn't be a text.
  const bool isOwnMember = engine::TypeOfObject(*node).FindMember(nameMember) != nullptr;
  if (!isOwnMember) {
    throw engine::FormatError("the name of a row must be a text");
  }
}

engine::Ref<DataStorageNode> DataStorageNodeMap::FindRow(std::string_view name,
                                                         const engine::Type& wanted) const {
  // Rows of different classes may have the same name.
  engine::Ref<DataStorageNode> found;
  const auto [first, last] = rowsByName_.equal_range(std::string(name));
  for (auto row = first; row != last; ++row) {
    if (row->second && engine::TypeOfObject(*row->second).IsA(wanted)) {
      if (found) {
        throw engine::FormatError("several rows are called \"" + std::string(name) + "\"");
      }
      found = row->second;
    }
  }
  return found;
}

void DataStorageNodeMap::Read(const Json& json, engine::JsonContext& context) {
  // Usually, DataStorageAsset::CreateParts has already created the rows, so that other data can
  // refer to them while it is read.
  if (!created_) {
    CreateRows(json, context);
  }
  // The next Read gets new JSON, so it must create new rows.
  created_ = false;
  NodeContext nodeContext(owner_, context);
  for (const Json& entry : json) {
    const Json& rows = entry["value"];
    if (rows.empty()) {
      continue;
    }
    const engine::Type& type = ReadNodeType(entry, owner_.GetBaseNodeType());
    // CreateRows has added a list for each class that has rows.
    const DataStorageNode::List& nodes = *Find(type.GetShortName());
    nodeContext.ReadPart(type.GetShortName(), [&] { ReadRows(nodes, rows, nodeContext); });
  }
  for (const auto& [key, nodes] : *this) {
    for (const engine::Ref<DataStorageNode>& node : nodes) {
      node->OnAfterLoad();
      engine::CatchAndLog(node, [&node] { node->OnEnabled(); });
    }
  }
}

}  // namespace Brumbold::DataManagement

namespace engine {

using RowMap = Brumbold::DataManagement::DataStorageNodeMap;

Json ValueTraits<RowMap>::Write(const RowMap& value, JsonContext& context) {
  return value.Write(context);
}

void ValueTraits<RowMap>::Read(RowMap& value, const Json& json, JsonContext& context) {
  value.Read(json, context);
}

}  // namespace engine
