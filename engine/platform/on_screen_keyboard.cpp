#include "engine/platform/on_screen_keyboard.h"

#include <utility>

namespace engine {

std::shared_ptr<const KeyboardEntry> OnScreenKeyboard::Open(KeyboardOptions options) {
  Cancel();
  entry_ = std::make_shared<KeyboardEntry>();
  entry_->text = options.text;
  entry_->options = std::move(options);
  return entry_;
}

void OnScreenKeyboard::SetText(std::string text) {
  if (entry_ != nullptr) {
    entry_->text = std::move(text);
  }
}

void OnScreenKeyboard::LoseFocus() {
  if (entry_ != nullptr) {
    entry_->status = KeyboardStatus::LostFocus;
  }
}

void OnScreenKeyboard::End(KeyboardStatus status) {
  if (entry_ != nullptr) {
    entry_->status = status;
    entry_.reset();
  }
}

}  // namespace engine
