#include "engine/ui/controls/input_field.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <string_view>
#include <utility>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/text_graphic.h"

namespace engine {

namespace {

// In seconds. The caret is visible in the first half of each period.
constexpr double caretPeriod = 1;

// Replaces the on-screen keyboard's text, unless this entry's keyboard has been closed.
void SetKeyboardText(const KeyboardEntry& entry, const std::string& text) {
  OnScreenKeyboard& service = GetService<OnScreenKeyboard>();
  if (entry.text != text && service.GetOpenEntry() == &entry) {
    service.SetText(text);
  }
}

constexpr bool IsCharacterStart(char byte) {
  return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

// Returns all bytes of the first UTF-8 character. The text must not be empty.
std::string_view GetFirstCharacter(std::string_view text) {
  std::size_t length = 1;
  while (length < text.size() && !IsCharacterStart(text[length])) {
    ++length;
  }
  return text.substr(0, length);
}

std::size_t CountCharacters(std::string_view text) {
  return static_cast<std::size_t>(std::count_if(text.begin(), text.end(), IsCharacterStart));
}

bool IsSecret(InputContentType type) {
  return type == InputContentType::Password || type == InputContentType::Pin;
}

// Whether the character may be added to the end of the text. InputContentType::Name allows all
// non-ASCII characters, because their first UTF-8 byte (`character`) doesn't show whether they are
// letters.
bool IsCharacterAllowed(InputContentType type, std::string_view text, char character) {
  const auto byte = static_cast<unsigned char>(character);
  const bool isAscii = byte < 0x80;
  switch (type) {
    case InputContentType::DecimalNumber:
      if (character == '.' && text.find('.') == std::string_view::npos) {
        return true;
      }
      // Apart from the decimal point, the same characters are allowed as in whole numbers.
      [[fallthrough]];
    case InputContentType::IntegerNumber:
      return IsDigit(character) || (character == '-' && text.empty());
    case InputContentType::Pin:
      return IsDigit(character);
    case InputContentType::Alphanumeric:
      return isAscii && std::isalnum(byte) != 0;
    case InputContentType::Name:
      return !isAscii || std::isalpha(byte) != 0 || character == ' ' || character == '\'' ||
             character == '-';
    case InputContentType::EmailAddress:
      return isAscii && byte > ' ' &&
             (character != '@' || text.find('@') == std::string_view::npos);
    default:
      return true;
  }
}

KeyboardType GetKeyboardType(InputContentType type) {
  switch (type) {
    case InputContentType::IntegerNumber:
    case InputContentType::Pin:
      return KeyboardType::NumberPad;
    case InputContentType::DecimalNumber:
      return KeyboardType::NumbersAndPunctuation;
    case InputContentType::Alphanumeric:
      return KeyboardType::Ascii;
    case InputContentType::EmailAddress:
      return KeyboardType::EmailAddress;
    default:
      return KeyboardType::Default;
  }
}

}  // namespace

void InputField::Describe(TypeBuilder<InputField>& type) {
  type.Base<Selectable>();
  ENGINE_MEMBERS(InputField, textGraphic_, placeholder_, selection_, text_, contentType_,
                 multiline_, characterLimit_, lineLimit_, hideInput_);
}
ENGINE_REGISTER_TYPE(InputField);

void InputField::SetText(const std::string& text) {
  std::string allowed = RemoveForbiddenCharacters(text);
  if (text_ != allowed) {
    text_ = std::move(allowed);
    const bool showsCaret = IsEditing();
    Show(showsCaret);
    valueChanged_.Raise(text_);
  }
}

void InputField::SetContentType(InputContentType type) {
  if (contentType_ != type) {
    contentType_ = type;
    const bool showsCaret = IsEditing();
    Show(showsCaret);
  }
}

void InputField::Select() {
  Selectable::Select();
  StartEditing();
}

void InputField::OnCreated() {
  Selectable::OnCreated();
  if (textGraphic_) {
    // Switch off markup, so that the player sees exactly the characters that they type.
    textGraphic_->SetRichText(false);
  }
  Show();
}

void InputField::OnDisabled() {
  EndEditing(TypedText::Keep);
  Selectable::OnDisabled();
}

void InputField::OnDeselect() {
  Selectable::OnDeselect();
  EndEditing(TypedText::Keep);
}

void InputField::OnPointerClick(PointerEventData&) {
  StartEditing();
}

std::string InputField::RemoveForbiddenCharacters(const std::string& text) const {
  if (!IsValidUtf8(text)) {
    // Such text can't be divided into characters.
    return "";
  }
  std::string kept;
  int characters = 0;
  int lines = 1;
  std::string_view rest = text;
  while (!rest.empty()) {
    const std::string_view character = GetFirstCharacter(rest);
    rest.remove_prefix(character.size());
    if (characterLimit_ > 0 && characters == characterLimit_) {
      break;
    }
    if (character == "\n") {
      const bool isLastLine = !multiline_ || (lineLimit_ > 0 && lines == lineLimit_);
      if (isLastLine) {
        continue;
      }
      ++lines;
    } else {
      const bool isControlCharacter = static_cast<unsigned char>(character[0]) < ' ';
      if (isControlCharacter || !IsCharacterAllowed(contentType_, kept, character[0])) {
        continue;
      }
    }
    kept += character;
    ++characters;
  }
  return kept;
}

void InputField::StartEditing() {
  if (IsEditing() || !IsActiveAndEnabled() || !IsInteractable()) {
    return;
  }
  originalText_ = text_;
  keyboard_ = GetService<OnScreenKeyboard>().Open(
      {.text = text_,
       .type = GetKeyboardType(contentType_),
       .autocorrection = contentType_ == InputContentType::Autocorrected,
       .multiline = multiline_,
       .secure = IsSecret(contentType_),
       .characterLimit = characterLimit_});
  editing_ = StartRoutine(Edit());
}

void InputField::EndEditing(TypedText typedText) {
  if (!IsEditing()) {
    return;
  }
  // Clear the members first, because a handler may call this again.
  const std::shared_ptr<const KeyboardEntry> entry = std::exchange(keyboard_, nullptr);
  const RoutineHandle routine = std::exchange(editing_, nullptr);
  // The keyboard is still open if the player has tapped elsewhere instead of closing it.
  OnScreenKeyboard& service = GetService<OnScreenKeyboard>();
  if (service.GetOpenEntry() == entry.get()) {
    service.Confirm();
  }
  StopRoutine(routine);
  SetText(typedText == TypedText::Keep ? entry->text : originalText_);
  Show();
  editEnded_.Raise(text_);
}

Routine InputField::Edit() {
  // Keep the entry, because a handler may end the editing in the meantime, which clears
  // `keyboard_`.
  const std::shared_ptr<const KeyboardEntry> keyboard = keyboard_;
  const double start = GetService<FrameTime>().preciseUnscaledTime;
  std::string lastTyped = keyboard->text;
  bool showsSelection = keyboard->isSelected;
  bool showsCaret = !showsSelection;
  Show(showsCaret);
  while (keyboard->status == KeyboardStatus::Visible) {
    co_await NextFrame();
    // Only take over the keyboard's text if the player has typed something, because other code may
    // have set the field's text.
    if (lastTyped != keyboard->text) {
      SetText(keyboard->text);
    }
    // Remove rejected characters from the on-screen keyboard's text, too. Otherwise, the next
    // backspace would delete one of them instead of a visible character.
    SetKeyboardText(*keyboard, text_);
    lastTyped = keyboard->text;

    // The caret blinks, and is hidden while the text is selected.
    const double time = GetService<FrameTime>().preciseUnscaledTime - start;
    const bool isSelected = keyboard->isSelected;
    const bool isCaretVisible = !isSelected && std::fmod(time, caretPeriod) < caretPeriod / 2;
    if (IsEditing() && (showsCaret != isCaretVisible || showsSelection != isSelected)) {
      showsCaret = isCaretVisible;
      showsSelection = isSelected;
      Show(showsCaret);
    }
  }
  EndEditing(keyboard->status == KeyboardStatus::Cancelled ? TypedText::Discard : TypedText::Keep);
}

void InputField::Show(bool showsCaret) const {
  if (textGraphic_) {
    std::string shown = IsSecret(contentType_) ? std::string(CountCharacters(text_), '*') : text_;
    if (showsCaret) {
      shown += "|";
    }
    textGraphic_->SetText(std::move(shown));
  }
  if (placeholder_) {
    placeholder_->SetEnabled(text_.empty());
  }
  if (selection_) {
    ShowSelection();
  }
}

void InputField::ShowSelection() const {
  const bool isSelected = IsEditing() && keyboard_->isSelected;
  selection_->SetEnabled(isSelected);
  if (isSelected && textGraphic_) {
    // Don't make the highlight wider than the text's element, because auto-sizing shrinks longer
    // texts to fit.
    const auto element = selection_->GetTransform().As<RectTransform>();
    const float room = textGraphic_->GetTransform().As<RectTransform>()->GetRectangle().width;
    element->SetSizeDelta(
        {std::min(textGraphic_->GetPreferredWidth(), room), element->GetSizeDelta().y});
  }
}

}  // namespace engine
