#pragma once

#include <string>

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"

namespace Brumbold::Ui {

class UiDataStorageNodeLocalisationValue;
class UiDataStorageNodeRawText;

// A button that has the player type a text, and shows it in a text node of its own.
class UiDataStorageNodeTextEntryButton : public UiDataStorageNodeInteractable {
 public:
  // A secret text is shown by stars.
  enum class Secrecy { Open, Secret };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeTextEntryButton>& type);

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void RemapReferences(const ReferenceMap& referenceMap) override;

  // For the populators.
  virtual void OnPressed(engine::PointerEventData* /*data*/) {}
  virtual void OnChanged(const std::string& text, Secrecy secrecy);

  // Empty without the node for it.
  std::string GetUnsetText() const;

  // In the order in which they are called.
  engine::Event<>& ChangedAction() { return changedAction_; }
  engine::Event<const engine::Ref<UiDataStorageNodeTextEntryButton>&>& ChangedActionShared() {
    return changedActionShared_;
  }
  engine::Event<const std::string&>& ChangedActionWithValue() { return changedActionWithValue_; }

  // Stands in for an empty text.
  engine::Ref<UiDataStorageNodeLocalisationValue> unsetText;
  engine::Ref<UiDataStorageNodeRawText> displayText;

 private:
  void ShowText(const std::string& text) const;

  engine::EventSource<> changedAction_;
  engine::EventSource<const engine::Ref<UiDataStorageNodeTextEntryButton>&> changedActionShared_;
  engine::EventSource<const std::string&> changedActionWithValue_;
};

}  // namespace Brumbold::Ui
