#include "framework/persistence/tables/data_storage_node_map.h"

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/tables/data_storage_asset.h"

namespace Brumbold::DataManagement {

namespace {

using engine::Json;

constexpr const char* nameMember = "name";

// Reads and writes the members of the rows. References between rows are its own; all others are
// left to the document around it.
class NodeContext final : public engine::JsonContext {
 public:
  explicit NodeContext(JsonContext& document) : document_(document) {}

  void Add(const engine::Ref<DataStorageNode>& node) {
    if (!node->GetName().empty() && !nodesByName_.emplace(node->GetName(), node).second) {
      throw engine::FormatError("there are two rows called \"" + node->GetName() + "\"");
    }
  }

  Json WriteReference(const engine::Ref<engine::Object>& reference,
                      const engine::Type& declared) override {
    const auto found = nodesByName_.find(reference->GetName());
    return found != nodesByName_.end() && found->second == reference
               ? Json("#" + reference->GetName())
               : document_.WriteReference(reference, declared);
  }

  engine::Ref<engine::Object> ReadReference(const Json& json, const engine::Type& wanted) override {
    const std::string* const name = json.get_ptr<const std::string*>();
    if (name == nullptr || !name->starts_with('#')) {
      return document_.ReadReference(json, wanted);
    }
    const auto found = nodesByName_.find(name->substr(1));
    if (found == nodesByName_.end()) {
      throw engine::FormatError("there is no row \"" + *name + "\"");
    }
    return found->second;
  }

 protected:
  void OnUnknownMember(const engine::Type& type, const std::string& name) override {
    if (name != nameMember) {
      throw engine::FormatError(type.GetShortName() + " has no \"" + name + "\"");
    }
  }

 private:
  JsonContext& document_;
  std::unordered_map<std::string, engine::Ref<DataStorageNode>> nodesByName_;
};

struct Group {
  const engine::Type* type;
  const Json* rows;
  const DataStorageNode::List* nodes;
};

const engine::Type& FindNodeType(const std::string& name, const engine::Type& base) {
  const engine::Type* const type = engine::Type::Find(name, base);
  if (type == nullptr || type->IsAbstract()) {
    throw engine::FormatError("there is no row class \"" + name + "\" below " +
                              base.GetShortName());
  }
  return *type;
}

Group ReadGroup(const Json& entry, const engine::Type& base) {
  if (!entry.is_object() || entry.size() != 2 || !entry.contains("key") ||
      !entry["key"].is_string() || !entry.contains("value") || !entry["value"].is_array()) {
    throw engine::FormatError("expected \"key\", the name of a row class, and \"value\", its rows");
  }
  return {&FindNodeType(entry["key"].get_ref<const std::string&>(), base), &entry["value"],
          nullptr};
}

}  // namespace

DataStorageNodeMap& DataStorageNodeMap::operator=(const DataStorageNodeMap& source) {
  if (this != &source) {
    Clear();
    for (const auto& [key, nodes] : source) {
      Add(key, nodes);
    }
  }
  return *this;
}

Json DataStorageNodeMap::Write(engine::JsonContext& context) const {
  NodeContext nodeContext(context);
  for (const engine::Ref<DataStorageNode>& node : owner_.GetDataStorage()) {
    nodeContext.Add(node);
  }
  Json entries = Json::array();
  for (const auto& [key, nodes] : *this) {
    if (nodes.empty()) {
      continue;
    }
    Json rows = Json::array();
    for (const engine::Ref<DataStorageNode>& node : nodes) {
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

void DataStorageNodeMap::Read(const Json& json, engine::JsonContext& context) {
  Clear();
  NodeContext nodeContext(context);
  std::vector<Group> groups;
  // All rows exist before the first member is read, so that references may lead anywhere.
  engine::ReadElements(json, nodeContext, [&](const Json& entry) {
    Group group = ReadGroup(entry, owner_.GetBaseNodeType());
    if (group.rows->empty()) {
      return;
    }
    DataStorageNode::List& nodes = Add(group.type->GetShortName(), {});
    nodes.reserve(group.rows->size());
    // Unless it is a column of the table.
    const bool hasNames = group.type->FindMember(nameMember) == nullptr;
    for (const Json& row : *group.rows) {
      const auto node = group.type->CreateObject().As<DataStorageNode>();
      nodes.push_back(node);
      node->SetAsset(engine::Ref<DataStorageAsset>(&owner_));
      if (hasNames && row.contains(nameMember)) {
        node->SetName(engine::ReadValue<std::string>(row[nameMember], nodeContext));
        nodeContext.Add(node);
      }
    }
    group.nodes = &nodes;
    groups.push_back(group);
  });
  for (const Group& group : groups) {
    nodeContext.ReadPart(group.type->GetShortName(), [&] {
      std::size_t index = 0;
      engine::ReadElements(*group.rows, nodeContext, [&](const Json& row) {
        nodeContext.ReadMembers(*(*group.nodes)[index++], row);
      });
    });
  }
  for (const auto& [key, nodes] : *this) {
    for (const engine::Ref<DataStorageNode>& node : nodes) {
      node->OnAfterLoad();
      engine::Guard(node, [&node] { node->OnEnabled(); });
    }
  }
}

}  // namespace Brumbold::DataManagement
