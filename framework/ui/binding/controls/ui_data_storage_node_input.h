#pragma once

#include <string>
#include <utility>

#include "engine/ui/controls/input_field.h"
#include "framework/kernel/notification.h"
#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// A text field. Only the events report what the player types: stringValue keeps the text that the
// game has set.
class UiDataStorageNodeInput final : public UiDataStorageNode {
 public:
  using ContentType = engine::InputContentType;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeInput>& type);

  // Requests the keyboard, which the field opens at its next refresh.
  void Select() { selected_ = true; }
  // Whether the keyboard was requested since the last call.
  bool AcquireSelected() { return std::exchange(selected_, false); }

  // Called by the populator.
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
