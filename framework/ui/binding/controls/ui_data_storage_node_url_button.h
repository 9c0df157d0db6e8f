#pragma once

#include <string>

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"

namespace Brumbold::Ui {

class UiDataStorageNodeLocalisationValue;

// A link: it shows where it leads to, and goes there.
class UiDataStorageNodeUrlButton : public UiDataStorageNodeInteractable {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeUrlButton>& type);

  // The title of a clone stays that of its template.
  void RemapReferences(const ReferenceMap& referenceMap) override;

  // For the populator.
  virtual void OnPressed(engine::PointerEventData* data);

  // The address when it has none.
  std::string GetTitle() const;
  // The display text with the address and the title for its tokens "{url}" and "{title}"; the bare
  // address without one.
  std::string GetFormattedText() const;

  // In the order in which a press calls them; the last one gets the address.
  engine::Event<>& PressedAction() { return pressedAction_; }
  engine::Event<const engine::Ref<UiDataStorageNodeUrlButton>&>& PressedActionShared() {
    return pressedActionShared_;
  }
  engine::Event<const std::string&>& PressedActionWithData() { return pressedActionWithData_; }

  engine::Ref<UiDataStorageNodeLocalisationValue> displayText;
  engine::Ref<UiDataStorageNodeLocalisationValue> titleText;
  // Whether a press opens the address, besides calling the handlers.
  bool openUrl = false;
  std::string url;

 private:
  engine::EventSource<> pressedAction_;
  engine::EventSource<const engine::Ref<UiDataStorageNodeUrlButton>&> pressedActionShared_;
  engine::EventSource<const std::string&> pressedActionWithData_;
};

}  // namespace Brumbold::Ui
