#include "engine/platform/on_screen_keyboard.h"

#include <utility>

namespace engine {

namespace {

void CutToLimit(std::string& text, int characterLimit) {
  if (characterLimit <= 0) {
    return;
  }
  int characters = 0;
  for (std::size_t index = 0; index < text.size(); ++index) {
    const bool beginsCharacter = (static_cast<unsigned char>(text[index]) & 0xC0) != 0x80;
    if (beginsCharacter && ++characters > characterLimit) {
      text.resize(index);
    }
  }
}

}  // namespace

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
    CutToLimit(entry_->text, entry_->options.characterLimit);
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
