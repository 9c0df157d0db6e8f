#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/binding/lists/ui_prefab_event_handler.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

class IUiDataStorageTextSubstitution;
class UiDataStorageNodeButton;
class UiDataStorageNodeCount;
class UiDataStorageNodeEnable;
class UiDataStorageNodeProgress;
class UiDataStorageNodeSelectorIndex;
class UiDataStorageNodeTextCommon;
class UiPrefabInstance;

// Selects a prefab to show in a panel. Also lists data nodes for parts of the prefab, such as texts
// and buttons. The `id` of each entry names the part that shows the node.
class UiDataStorageNodePrefab : public UiDataStorageNode {
 public:
  template <typename TNode>
  struct Part {
    static void Describe(engine::TypeBuilder<Part>& type);

    std::string id;
    engine::Ref<TNode> data;
  };
  using Progress = Part<UiDataStorageNodeProgress>;
  using Index = Part<UiDataStorageNodeSelectorIndex>;
  using Count = Part<UiDataStorageNodeCount>;
  using Button = Part<UiDataStorageNodeButton>;
  using Enable = Part<UiDataStorageNodeEnable>;
  using Text = Part<UiDataStorageNodeTextCommon>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodePrefab>& type);

  // Looks up the translation for the key `originalText`. Then replaces tokens in the translation,
  // such as "{name}", by the texts of the nodes in substitutionList.
  std::string Format(const std::string& originalText) const;

  void RemapReferences(const ReferenceMap& referenceMap) override;

  // Called by the components that show the prefab, to raise the events below.
  void OnPrefabChanged(const std::string& id) { prefabHasChanged_.Raise(id); }
  void OnAnimationEvent(const std::string& text) { animationEventHasTriggered_.Raise(text); }
  void OnEvent(UiPrefabEventHandler::Event event) { eventHasTriggered_.Raise(event); }
  void OnInstanceAdded(const engine::Ref<UiPrefabInstance>& instance) {
    instanceWasAdded_.Raise(instance);
  }
  void OnInstanceRemoved(const engine::Ref<UiPrefabInstance>& instance) {
    instanceWasRemoved_.Raise(instance);
  }

  // Raised when a UiBasePrefabPopulator shows a new prefab or removes the old one. Passes the
  // populator's id.
  engine::Event<const std::string&>& PrefabHasChanged() { return prefabHasChanged_; }
  // Raised by events in the prefab's animations. Passes the text of the event.
  engine::Event<const std::string&>& AnimationEventHasTriggered() {
    return animationEventHasTriggered_;
  }
  engine::Event<UiPrefabEventHandler::Event>& EventHasTriggered() { return eventHasTriggered_; }
  // Raised for each new copy of the prefab, but only if the copy has a UiPrefabInstance component.
  // That component's GetData can't be used yet.
  engine::Event<const engine::Ref<UiPrefabInstance>&>& InstanceWasAdded() {
    return instanceWasAdded_;
  }
  // Raised before a copy of the prefab is destroyed because the prefab has changed. Passes an empty
  // reference if the copy has no UiPrefabInstance component.
  engine::Event<const engine::Ref<UiPrefabInstance>&>& InstanceWasRemoved() {
    return instanceWasRemoved_;
  }

  PrefabValue prefab;
  RectTransformChildValue parent;
  // The nodes whose texts replace tokens such as "{name}" when Format is called. Each is an
  // IUiDataStorageTextSubstitution.
  std::vector<engine::Ref<UiDataStorageNode>> substitutionList;
  std::vector<Progress> progressList;
  std::vector<Index> indexList;
  std::vector<Count> countList;
  std::vector<Button> buttonList;
  std::vector<Enable> enableList;
  std::vector<Text> textList;

 private:
  // Replaces the tokens of `original` in `result`, which is a copy of `original` at first. If this
  // throws an exception, `result` keeps the replacements that were made before.
  void ReplaceTokens(const std::string& original, std::string& result) const;
  // Returns the first node in substitutionList with this identifier, or null if there is none.
  // Throws an exception if there is an empty entry before it.
  const IUiDataStorageTextSubstitution* FindTokenSource(std::string_view identifier) const;

  engine::EventSource<const std::string&> prefabHasChanged_;
  engine::EventSource<const std::string&> animationEventHasTriggered_;
  engine::EventSource<UiPrefabEventHandler::Event> eventHasTriggered_;
  engine::EventSource<const engine::Ref<UiPrefabInstance>&> instanceWasAdded_;
  engine::EventSource<const engine::Ref<UiPrefabInstance>&> instanceWasRemoved_;
};

}  // namespace Brumbold::Ui
