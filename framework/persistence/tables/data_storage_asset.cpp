/*
 * Keeps the rows of a table in groups and ties their lifetime to that of the asset. CreateParts
 * builds the rows from JSON, the lookups find them by name or class, and OnDestroyed destroys
 * those that the asset owns. Unload removes the asset together with the templates that refer to
 * it.
 */
#include "framework/persistence/tables/data_storage_asset.h"

#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/tables/data_storage.h"

namespace Brumbold::DataManagement {

namespace {

// Describe and CreateParts share this key, so that the member is described under the name from
// which its rows are read.
constexpr const char* rowsMember = "mapEntryList";

}  // namespace

void DataStorageAsset::Describe(engine::TypeBuilder<DataStorageAsset>& type) {
  type.Base<EngineDataAsset>();
  type.Member("filterBitFieldMask", &DataStorageAsset::filterBitFieldMask_).Private();
  type.Member("dataStorageTypeList", &DataStorageAsset::dataStorageTypeList_).Private();
  type.Member(rowsMember, &DataStorageAsset::nodeMap_).AuthoredOnly();
}

const engine::Type& DataStorageAsset::GetBaseNodeType() const {
  return engine::TypeOf<DataStorageNode>();
}

// Copies the groups into one list, so that OnDestroyed doesn't iterate over nodeMap_ while it
// destroys rows. Groups of 2 and 3 rows give a list of 5.
DataStorageNode::List DataStorageAsset::GetDataStorage() const {
  DataStorageNode::List all;
  for (const auto& [key, nodes] : nodeMap_) {
    all.insert(all.end(), nodes.begin(), nodes.end());
  }
  return all;
}

void DataStorageAsset::Unload() {
  const engine::Ref<DataStorageAsset> self(this);
  // Templates go first, because they are found by comparing their asset with this one while it
  // still exists.
  DataStorage::UnloadTemplates(self);
  engine::GetService<engine::ResourceLibrary>().Unload(self);
  // If the asset is a resource, Unload has already destroyed it, and this call does nothing.
  engine::GetService<engine::ObjectHeap>().DestroyNow(self);
}

void DataStorageAsset::OnEditorNodeChanged(const engine::Ref<DataStorageNode>& node) {
  editorNodeChanged_.Raise(node);
}

void DataStorageAsset::CreateParts(const engine::Json& json) {
  const auto rows = json.find(rowsMember);
  // Without this key, the asset gets no rows, and that is not an error.
  if (rows == json.end()) {
    return;
  }
  engine::JsonContext context;
  context.ReadPart(rowsMember, [&] { nodeMap_.CreateRows(*rows, context); });
}

engine::Ref<engine::Object> DataStorageAsset::FindPart(std::string_view name,
                                                       const engine::Type& wanted) const {
  return nodeMap_.FindRow(name, wanted);
}

void DataStorageAsset::OnDestroyed() {
  for (const engine::Ref<DataStorageNode>& node : GetDataStorage()) {
    // Don't destroy rows that belong to another asset. A copied asset shares the rows of the
    // original.
    if (node && node->GetAsset() == engine::Ref<DataStorageAsset>(this)) {
      engine::GetService<engine::ObjectHeap>().DestroyNow(node);
    }
  }
  EngineDataAsset::OnDestroyed();
}

// Returns only the group stored under the short name of this class, whereas
// DataStorage::GetDataStorage tests every row and so includes derived classes. The static empty
// list lets a miss return a reference too.
const DataStorageNode::List& DataStorageAsset::FindRows(const engine::Type& type) const {
  static const DataStorageNode::List none;
  const DataStorageNode::List* const nodes = nodeMap_.Find(type.GetShortName());
  return nodes != nullptr ? *nodes : none;
}

ENGINE_REGISTER_TYPE(ApplicationDataStorageAsset);

// ApplicationDataStorage::GetAssetType names this asset class, which in turn names its row class
// here. Configuration and metadata tables have the same chain.
const engine::Type& ApplicationDataStorageAsset::GetBaseNodeType() const {
  return engine::TypeOf<ApplicationDataStorageNode>();
}

void ConfigurationDataStorageAsset::Describe(
    engine::TypeBuilder<ConfigurationDataStorageAsset>& type) {
  type.Base<DataStorageAsset>();
}
ENGINE_REGISTER_TYPE(ConfigurationDataStorageAsset);

const engine::Type& ConfigurationDataStorageAsset::GetBaseNodeType() const {
  return engine::TypeOf<ConfigurationDataStorageNode>();
}

std::vector<std::string> ConfigurationDataStorageAsset::GetNamePrefixList() const {
  return {"DataStorage", "ConfigurationDataStorage"};
}

ENGINE_REGISTER_TYPE(MetaDataStorageAsset);

const engine::Type& MetaDataStorageAsset::GetBaseNodeType() const {
  return engine::TypeOf<MetaDataStorageNode>();
}

std::vector<std::string> MetaDataStorageAsset::GetNamePrefixList() const {
  return {"DataStorage", "MetaDataStorage"};
}

}  // namespace Brumbold::DataManagement
