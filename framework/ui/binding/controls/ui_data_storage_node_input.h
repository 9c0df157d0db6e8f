#pragma once

#include <string>
#include <utility>

#include "engine/ui/controls/input_field.h"
#include "framework/kernel/notification.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// A text field. stringValue is the text that the game has set. It doesn't change when the player
// types; subscribe to the events to get the player's text.
class UiDataStorageNodeInput final : public UiDataStorageNode {
 public:
  using ContentType = engine::InputContentType;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeInput>& type);

  // Requests the keyboard for this text field. UiInputPopulator opens the keyboard at its next
  // refresh, which only happens when a setting of the field changes or the field is enabled.
  void Select() { selected_ = true; }
  // Returns whether Select was called since the last call of this function.
  bool AcquireSelected() { return std::exchange(selected_, false); }

  // Called by UiInputPopulator.
  void OnChanged(const std::string& text) { stringValueHasChanged_.Raise(text); }
  void OnComplete(const std::string& text) { inputHasCompleted_.Raise(text); }

  engine::Event<const std::string&>& StringValueHasChanged() { return stringValueHasChanged_; }
  engine::Event<const std::string&>& InputHasCompleted() { return inputHasCompleted_; }

  StringValue stringValue;
  InputContentTypeValue contentType;
  IntegerValue characterLimitValue;
  IntegerValue lineLimitValue;
  BooleanValue hideInputValue;
  BooleanValue canEdit;

 private:
  bool selected_ = false;
  engine::EventSource<const std::string&> stringValueHasChanged_;
  engine::EventSource<const std::string&> inputHasCompleted_;
};

class UiInputNotification final : public NotificationManagement::BaseNotification {
 public:
  explicit UiInputNotification(const engine::Ref<UiDataStorageNodeInput>& input) : data(input) {}

  const engine::Ref<UiDataStorageNodeInput> data;
};

}  // namespace Brumbold::Ui
