#pragma once

#include <string>

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"

namespace Brumbold::Ui {

class UiDataStorageNodeLocalisationValue;
class UiDataStorageNodeRawText;

// A button that lets the player enter a text, and shows the text in displayText.
class UiDataStorageNodeTextEntryButton : public UiDataStorageNodeInteractable {
 public:
  // A secret text is shown as asterisks.
  enum class Secrecy { Open, Secret };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeTextEntryButton>& type);

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void RemapReferences(const ReferenceMap& referenceMap) override;

  // Called by UiTextEntryButtonPopulatorBase when the player clicks the button or has entered a
  // text.
  virtual void OnPressed(engine::PointerEventData* /*data*/) {}
  virtual void OnChanged(const std::string& text, Secrecy secrecy);

  // Returns the text that is shown while the player has entered nothing, or an empty string if
  // there is none.
  std::string GetUnsetText() const;

  // OnChanged raises these three events in this order. They only differ in their arguments.
  engine::Event<>& ChangedAction() { return changedAction_; }
  engine::Event<const engine::Ref<UiDataStorageNodeTextEntryButton>&>& ChangedActionShared() {
    return changedActionShared_;
  }
  engine::Event<const std::string&>& ChangedActionWithValue() { return changedActionWithValue_; }

  // Shown in displayText while the player has entered nothing.
  engine::Ref<UiDataStorageNodeLocalisationValue> unsetText;
  engine::Ref<UiDataStorageNodeRawText> displayText;

 private:
  void ShowText(const std::string& text) const;

  engine::EventSource<> changedAction_;
  engine::EventSource<const engine::Ref<UiDataStorageNodeTextEntryButton>&> changedActionShared_;
  engine::EventSource<const std::string&> changedActionWithValue_;
};

}  // namespace Brumbold::Ui
