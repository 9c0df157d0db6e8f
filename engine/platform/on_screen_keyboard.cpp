#include "engine/platform/on_screen_keyboard.h"

#include <utility>

namespace engine {

namespace {

// A character may have several bytes in UTF-8. All bytes after the first have the form 10xxxxxx.
bool BeginsCharacter(char byte) {
  return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

void CutToLimit(std::string& text, int characterLimit) {
  if (characterLimit <= 0) {
    return;
  }
  int characters = 0;
  for (std::size_t index = 0; index < text.size(); ++index) {
    if (!BeginsCharacter(text[index])) {
      continue;
    }
    if (characters == characterLimit) {
      text.resize(index);
      return;
    }
    ++characters;
  }
}

std::string WithoutLastCharacter(std::string text) {
  while (!text.empty()) {
    const bool wasFirstByte = BeginsCharacter(text.back());
    text.pop_back();
    if (wasFirstByte) {
      break;
    }
  }
  return text;
}

}  // namespace

std::shared_ptr<const KeyboardEntry> OnScreenKeyboard::Open(KeyboardOptions options) {
  Cancel();
  entry_ = std::make_shared<KeyboardEntry>();
  entry_->text = options.text;
  // A single line, such as a name, is usually replaced as a whole.
  entry_->isSelected = !options.multiline && !options.text.empty();
  entry_->options = std::move(options);
  return entry_;
}

void OnScreenKeyboard::SetText(std::string text) {
  if (entry_ != nullptr) {
    entry_->text = std::move(text);
    entry_->isSelected = false;
    CutToLimit(entry_->text, entry_->options.characterLimit);
  }
}

void OnScreenKeyboard::Type(std::string_view text) {
  if (entry_ != nullptr) {
    SetText((entry_->isSelected ? std::string() : entry_->text) + std::string(text));
  }
}

void OnScreenKeyboard::Erase() {
  if (entry_ != nullptr) {
    SetText(entry_->isSelected ? std::string() : WithoutLastCharacter(entry_->text));
  }
}

void OnScreenKeyboard::SelectAll() {
  if (entry_ != nullptr) {
    entry_->isSelected = !entry_->text.empty();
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
