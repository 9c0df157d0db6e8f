#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/persistence/tables/data_storage_asset.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// Contains all nodes of a panel, including clones, grouped by class. References name a node by its
// identifier, such as "#Title".
class UiDataStorageAsset : public DataManagement::DataStorageAsset,
                           public ExtendedSerialisationBehaviour::ISerialisationControl {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageAsset>& type);

  const engine::Type& GetBaseNodeType() const override;
  std::vector<std::string> GetNamePrefixList() const override;
  std::string_view GetRowNameMember() const override { return "identifier"; }

  bool AllowTemplateReferences() const override { return globalData_; }
  bool AllowNodeReferences() const { return globalData_; }
  // Whether the nodes stay initialised when the scene changes. Only matters for nodes that several
  // panels share.
  bool IsPersistent() const { return persistentData_; }

  // Initialise or shut down all nodes. If a node throws, the remaining nodes are skipped.
  virtual void Initialise(const engine::Ref<UiManagerServices>& ownerManager);
  virtual void Shutdown();
  // Returns an empty reference before Initialise and after Shutdown.
  const engine::Ref<UiManagerServices>& GetManager() const { return uiManager_; }

  std::vector<engine::Ref<UiDataStorageNode>> GetUiDataStorage() const;

  // Clones the node `original` and initialises the clone. nodeType is the key under which the
  // container stores the clone, usually its class. Pass the same key to RemoveNode.
  engine::Ref<UiDataStorageNode> AddNode(ReferenceMap& referenceMap, const engine::Type& nodeType,
                                         const engine::Ref<UiDataStorageNode>& original,
                                         const std::string& customIdentifier);
  template <typename TNode>
  engine::Ref<TNode> AddNode(ReferenceMap& referenceMap, const engine::Ref<TNode>& original,
                             const std::string& customIdentifier) {
    return AddNode(referenceMap, engine::TypeOf<TNode>(), original, customIdentifier)
        .template As<TNode>();
  }
  // Throws a KeyNotFoundError if there are no nodes of this class.
  void RemoveNode(const engine::Type& nodeType, const engine::Ref<UiDataStorageNode>& node);

 private:
  bool globalData_ = false;
  bool persistentData_ = false;
  engine::Ref<UiManagerServices> uiManager_;
};

}  // namespace Brumbold::Ui
