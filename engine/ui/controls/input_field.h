#pragma once

#include <memory>
#include <string>

#include "engine/base/event.h"
#include "engine/platform/on_screen_keyboard.h"
#include "engine/ui/controls/selectable.h"

namespace engine {

class TextGraphic;

// The kind of text that the player can enter.
enum class InputContentType {
  Standard = 0,
  Autocorrected = 1,
  IntegerNumber = 2,
  DecimalNumber = 3,
  Alphanumeric = 4,
  Name = 5,
  EmailAddress = 6,
  // Password and Pin show asterisks instead of the text.
  Password = 7,
  Pin = 8,
  Custom = 9
};
ENGINE_ENUMERATION(InputContentType, Standard, Autocorrected, IntegerNumber, DecimalNumber,
                   Alphanumeric, Name, EmailAddress, Password, Pin, Custom);

// A text that the player can edit. Pressing the field opens the on-screen keyboard. If the field
// has a single line, this also selects the whole text, so that typing replaces it.
class InputField : public Selectable, public IPointerClickHandler {
 public:
  static void Describe(TypeBuilder<InputField>& type);

  const std::string& GetText() const { return text_; }
  // Drops the characters that the field does not accept.
  void SetText(const std::string& text);

  InputContentType GetContentType() const { return contentType_; }
  void SetContentType(InputContentType type);
  // The maximum number of characters and lines, or 0 for no limit. A new limit does not change the
  // present text.
  int GetCharacterLimit() const { return characterLimit_; }
  void SetCharacterLimit(int limit) { characterLimit_ = limit; }
  int GetLineLimit() const { return lineLimit_; }
  void SetLineLimit(int limit) { lineLimit_ = limit; }
  // Whether the on-screen keyboard should hide its own text line, because the player sees the text
  // in this field. Has no effect in this build, because its keyboard has no text line.
  bool HidesInput() const { return hideInput_; }
  void SetHidesInput(bool hides) { hideInput_ = hides; }

  bool IsEditing() const { return keyboard_ != nullptr; }
  // Selects the field and opens the keyboard.
  void Select() override;

  // Raised for every change, both by the player and by code.
  Event<const std::string&>& ValueChanged() { return valueChanged_; }
  // Raised when the player stops editing, with the final text. If they cancelled, this is the text
  // from before the editing.
  Event<const std::string&>& EditEnded() { return editEnded_; }

  void OnCreated() override;
  void OnDisabled() override;
  void OnDeselect() override;
  void OnPointerClick(PointerEventData& data) override;

 private:
  enum class TypedText { Keep, Discard };

  std::string RemoveForbiddenCharacters(const std::string& text) const;
  void StartEditing();
  void EndEditing(TypedText typedText);
  // Copies the keyboard's text to the field until the keyboard is closed.
  Routine Edit();
  // Updates the graphics that show the text, the placeholder and the selection.
  void Show(bool showsCaret = false) const;
  void ShowSelection() const;

  Ref<TextGraphic> textGraphic_;
  // Shown while the text is empty.
  Ref<Graphic> placeholder_;
  // The highlight behind the selected text. The field only changes its width, so it must begin at
  // the left edge of the text.
  Ref<Graphic> selection_;
  std::string text_;
  InputContentType contentType_ = InputContentType::Standard;
  bool multiline_ = false;
  int characterLimit_ = 0;
  int lineLimit_ = 0;
  bool hideInput_ = false;

  // Empty while the player isn't editing.
  std::shared_ptr<const KeyboardEntry> keyboard_;
  // The text from before the editing, in case the player cancels.
  std::string originalText_;
  RoutineHandle editing_;
  EventSource<const std::string&> valueChanged_;
  EventSource<const std::string&> editEnded_;
};

}  // namespace engine
