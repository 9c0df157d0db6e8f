#pragma once

#include <string>

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"

namespace Brumbold::Ui {

class UiDataStorageNodeLocalisationValue;

// A link that shows a web address and can open it.
class UiDataStorageNodeUrlButton : public UiDataStorageNodeInteractable {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeUrlButton>& type);

  // Makes a cloned button refer to the clone of displayText. The titleText node is still shared
  // with the original button.
  void RemapReferences(const ReferenceMap& referenceMap) override;

  // Called by UiUrlButtonPopulator when the player clicks the button.
  virtual void OnPressed(engine::PointerEventData* data);

  // Returns the title, or the web address if there is no title.
  std::string GetTitle() const;
  // Returns the display text with its "{url}" and "{title}" tokens replaced. If there is no display
  // text, returns the web address.
  std::string GetFormattedText() const;

  // A press raises these three events in this order. The last one passes the web address.
  engine::Event<>& PressedAction() { return pressedAction_; }
  engine::Event<const engine::Ref<UiDataStorageNodeUrlButton>&>& PressedActionShared() {
    return pressedActionShared_;
  }
  engine::Event<const std::string&>& PressedActionWithData() { return pressedActionWithData_; }

  engine::Ref<UiDataStorageNodeLocalisationValue> displayText;
  engine::Ref<UiDataStorageNodeLocalisationValue> titleText;
  bool openUrl = false;
  std::string url;

 private:
  // Replaces the tokens "{url}" and "{title}".
  std::string ReplaceTokens(const std::string& text) const;

  engine::EventSource<> pressedAction_;
  engine::EventSource<const engine::Ref<UiDataStorageNodeUrlButton>&> pressedActionShared_;
  engine::EventSource<const std::string&> pressedActionWithData_;
};

}  // namespace Brumbold::Ui
