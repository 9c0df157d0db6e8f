#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/type/enumeration.h"

namespace engine {

enum class KeyboardType {
  Default = 0,
  Ascii = 1,
  NumbersAndPunctuation = 2,
  Url = 3,
  NumberPad = 4,
  PhonePad = 5,
  NamePhonePad = 6,
  EmailAddress = 7
};
ENGINE_ENUMERATION(KeyboardType, Default, Ascii, NumbersAndPunctuation, Url, NumberPad, PhonePad,
                   NamePhonePad, EmailAddress);

enum class KeyboardStatus { Visible = 0, Done = 1, Cancelled = 2, LostFocus = 3 };

struct KeyboardOptions {
  std::string text;
  KeyboardType type = KeyboardType::Default;
  bool autocorrection = true;
  bool multiline = false;
  // Hides what is typed.
  bool secure = false;
  bool alert = false;
  // Shown while the text is empty.
  std::string placeholder;
  // 0 for no limit.
  int characterLimit = 0;
};

// A text that the player is asked to enter. The code that has opened the keyboard must check
// `status` in every frame.
struct KeyboardEntry {
  KeyboardOptions options;
  KeyboardStatus status = KeyboardStatus::Visible;
  std::string text;
  // Whether the whole text is selected, so that typing replaces it.
  bool isSelected = false;
};

// Simulates the keyboard that a phone shows on top of the game. The text comes from the computer's
// own keyboard. Get it with GetService<OnScreenKeyboard>(), only on the main thread.
class OnScreenKeyboard {
 public:
  // Cancels the open entry, if there is one, because there is only one keyboard. If the new entry
  // has a single line, its text is selected.
  std::shared_ptr<const KeyboardEntry> Open(KeyboardOptions options);

  // Null if no keyboard is shown.
  const KeyboardEntry* GetOpenEntry() const { return entry_.get(); }

  // The player's actions. They do nothing if no entry is open. Text beyond the entry's limit is cut
  // off.
  void SetText(std::string text);
  void Type(std::string_view text);
  // Deletes the last character, or the whole text if it is selected.
  void Erase();
  void SelectAll();
  void Confirm() { End(KeyboardStatus::Done); }
  void Cancel() { End(KeyboardStatus::Cancelled); }
  // The entry stays open, and can still be confirmed or cancelled.
  void LoseFocus();

 private:
  void End(KeyboardStatus status);

  std::shared_ptr<KeyboardEntry> entry_;
};

}  // namespace engine
