#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/persistence/tables/data_storage_asset.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// All nodes of a panel, clones included, grouped by their classes. References name a node by its
// identifier: "#Title".
class UiDataStorageAsset : public DataManagement::DataStorageAsset,
                           public ExtendedSerialisationBehaviour::ISerialisationControl {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageAsset>& type);

  const engine::Type& GetBaseNodeType() const override;
  std::vector<std::string> GetNamePrefixList() const override;
  std::string_view GetRowNameMember() const override { return "identifier"; }

  bool AllowTemplateReferences() const override { return globalData_; }
  bool AllowNodeReferences() const { return globalData_; }
  // Whether a shared container outlives the change of the scene.
  bool IsPersistent() const { return persistentData_; }

  // Begins and ends the lives of all nodes. What a node throws reaches the caller at once.
  virtual void Initialise(const engine::Ref<UiManagerServices>& ownerManager);
  virtual void Shutdown();
  // Empty in between.
  const engine::Ref<UiManagerServices>& GetManager() const { return uiManager_; }

  std::vector<engine::Ref<UiDataStorageNode>> GetUiDataStorage() const;

  // Makes a clone, which lives at once. It is kept with the nodes of the given class.
  engine::Ref<UiDataStorageNode> AddNode(ReferenceMap& referenceMap, const engine::Type& nodeType,
                                         const engine::Ref<UiDataStorageNode>& original,
                                         const std::string& customIdentifier);
  template <typename TNode>
  engine::Ref<TNode> AddNode(ReferenceMap& referenceMap, const engine::Ref<TNode>& original,
                             const std::string& customIdentifier) {
    return AddNode(referenceMap, engine::TypeOf<TNode>(), original, customIdentifier)
        .template As<TNode>();
  }
  // A key-not-found error when there is no node of the class.
  void RemoveNode(const engine::Type& nodeType, const engine::Ref<UiDataStorageNode>& node);

 private:
  bool globalData_ = false;
  bool persistentData_ = false;
  engine::Ref<UiManagerServices> uiManager_;
};

}  // namespace Brumbold::Ui
