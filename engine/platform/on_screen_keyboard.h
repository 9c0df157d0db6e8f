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
  // Seen while nothing is typed.
  std::string placeholder;
  // 0 for no limit.
  int characterLimit = 0;
};

// One text entry. It is kept by whoever opened it, who looks at its status every frame.
struct KeyboardEntry {
  KeyboardOptions options;
  KeyboardStatus status = KeyboardStatus::Visible;
  std::string text;
  // What is typed next takes the place of the whole text.
  bool isSelected = false;
};

// The keyboard that the device lays over the game. A service; main thread only. Whoever stands for
// the player (the window, or a script) types into the entry that is open and then ends it.
class OnScreenKeyboard {
 public:
  // An entry that is still open is cancelled: there is room for one keyboard. The text of a single
  // line begins selected.
  std::shared_ptr<const KeyboardEntry> Open(KeyboardOptions options);

  // Nothing when no keyboard is shown.
  const KeyboardEntry* GetOpenEntry() const { return entry_.get(); }

  // The player's side. Without an open entry these do nothing. What goes beyond the entry's limit
  // is cut off.
  void SetText(std::string text);
  void Type(std::string_view text);
  // Takes away the last character, or what is selected.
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
