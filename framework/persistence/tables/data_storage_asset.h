#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/event.h"
#include "engine/type/type.h"
#include "framework/kernel/engine_data_asset.h"
#include "framework/persistence/tables/data_storage_node_map.h"
#include "framework/persistence/values/bit_field.h"

namespace Brumbold::DataManagement {

// The rows of one imported table. Each derived class accepts a different kind of row.
class DataStorageAsset : public EngineDataAsset {
 public:
  static void Describe(engine::TypeBuilder<DataStorageAsset>& type);

  static constexpr std::string_view logCategory = "Brumbold.DataManagement.DataStorageAsset";

  // The base class of all rows that the asset accepts.
  virtual const engine::Type& GetBaseNodeType() const;
  // The name of each row class begins with one of these prefixes. Only used by the spreadsheet
  // import, which creates the tables.
  virtual std::vector<std::string> GetNamePrefixList() const { return {"DataStorage"}; }

  // The JSON member that contains the name of a row. Other data refers to the row by this name.
  virtual std::string_view GetRowNameMember() const { return "name"; }

  const DataStorageNodeMap& GetNodeMap() const { return nodeMap_; }

  // Returns all rows, grouped by class.
  DataStorageNode::List GetDataStorage() const;
  // Returns all rows as TNode. Throws InvalidCastError if one of them isn't a TNode.
  template <typename TNode>
  std::vector<engine::Ref<TNode>> GetDataStorageList() const;
  // Returns the rows of class TNode, without derived classes. Doesn't copy the list.
  template <typename TNode>
  const DataStorageNode::List& GetSpecificDataStorage() const {
    return FindRows(engine::TypeOf<TNode>());
  }

  const std::vector<std::string>& GetDataStorageTypes() const { return dataStorageTypeList_; }

  // Destroys the asset, its rows and the object templates that refer to it. The next load reads
  // them again.
  void Unload();

  void OnEditorNodeChanged(const engine::Ref<DataStorageNode>& node);
  engine::Event<const engine::Ref<DataStorageNode>&>& EditorNodeChanged() {
    return editorNodeChanged_;
  }

  void CreateParts(const engine::Json& json) override;
  engine::Ref<engine::Object> FindPart(std::string_view name,
                                       const engine::Type& wanted) const override;
  void OnDestroyed() override;

 protected:
  DataStorageNodeMap nodeMap_{*this};

 private:
  const DataStorageNode::List& FindRows(const engine::Type& type) const;

  BitField filterBitFieldMask_;
  std::vector<std::string> dataStorageTypeList_;
  engine::EventSource<const engine::Ref<DataStorageNode>&> editorNodeChanged_;
};

class ApplicationDataStorageAsset : public DataStorageAsset {
 public:
  ENGINE_BASES(ApplicationDataStorageAsset, DataStorageAsset);

  const engine::Type& GetBaseNodeType() const override;
};

class ConfigurationDataStorageAsset : public DataStorageAsset {
 public:
  static void Describe(engine::TypeBuilder<ConfigurationDataStorageAsset>& type);

  const engine::Type& GetBaseNodeType() const override;
  std::vector<std::string> GetNamePrefixList() const override;

  template <typename TNode>
  std::vector<engine::Ref<TNode>> GetConfigurationDataStorageList() const;
};

class MetaDataStorageAsset : public DataStorageAsset {
 public:
  ENGINE_BASES(MetaDataStorageAsset, DataStorageAsset);

  const engine::Type& GetBaseNodeType() const override;
  std::vector<std::string> GetNamePrefixList() const override;
};

template <typename TNode>
std::vector<engine::Ref<TNode>> CastNodes(const DataStorageNode::List& nodes) {
  std::vector<engine::Ref<TNode>> list;
  list.reserve(nodes.size());
  for (const engine::Ref<DataStorageNode>& node : nodes) {
    list.push_back(node.As<TNode>());
    if (!list.back()) {
      throw engine::InvalidCastError("A " + node->GetStorageIdentifier() + " is no " +
                                     engine::TypeOf<TNode>().GetShortName() + ".");
    }
  }
  return list;
}

template <typename TNode>
std::vector<engine::Ref<TNode>> DataStorageAsset::GetDataStorageList() const {
  return CastNodes<TNode>(GetDataStorage());
}

template <typename TNode>
std::vector<engine::Ref<TNode>> ConfigurationDataStorageAsset::GetConfigurationDataStorageList()
    const {
  return CastNodes<TNode>(GetSpecificDataStorage<TNode>());
}

}  // namespace Brumbold::DataManagement
