#pragma once

#include <memory>
#include <string>

#include "engine/base/event.h"
#include "engine/platform/on_screen_keyboard.h"
#include "engine/ui/controls/selectable.h"

namespace engine {

class TextGraphic;

// What a text field takes.
enum class InputContentType {
  Standard = 0,
  Autocorrected = 1,
  IntegerNumber = 2,
  DecimalNumber = 3,
  Alphanumeric = 4,
  Name = 5,
  EmailAddress = 6,
  // These two show no character of the text.
  Password = 7,
  Pin = 8,
  Custom = 9
};
ENGINE_ENUMERATION(InputContentType, Standard, Autocorrected, IntegerNumber, DecimalNumber,
                   Alphanumeric, Name, EmailAddress, Password, Pin, Custom);

// A text that the player types on the on-screen keyboard, which opens when the field is pressed.
// The text begins selected, so that a new one takes its place; then a caret stands at its end.
class InputField : public Selectable, public IPointerClickHandler {
 public:
  static void Describe(TypeBuilder<InputField>& type);

  const std::string& GetText() const { return text_; }
  // Leaves out what the field does not take.
  void SetText(const std::string& text);

  InputContentType GetContentType() const { return contentType_; }
  void SetContentType(InputContentType type);
  // In characters and in lines, 0 for no limit. They hold for what is entered from then on.
  int GetCharacterLimit() const { return characterLimit_; }
  void SetCharacterLimit(int limit) { characterLimit_ = limit; }
  int GetLineLimit() const { return lineLimit_; }
  void SetLineLimit(int limit) { lineLimit_ = limit; }
  // Whether the keyboard goes without a line of its own for the text.
  bool HidesInput() const { return hideInput_; }
  void SetHidesInput(bool hides) { hideInput_ = hides; }

  bool IsEditing() const { return keyboard_ != nullptr; }
  // Opens the keyboard too.
  void Select() override;

  // Raised for every change, whoever makes it.
  Event<const std::string&>& ValueChanged() { return valueChanged_; }
  // With the text as it stays. One that was given up is as it was before.
  Event<const std::string&>& EditEnded() { return editEnded_; }

  void OnCreated() override;
  void OnDisabled() override;
  void OnDeselect() override;
  void OnPointerClick(PointerEventData& data) override;

 private:
  std::string KeepAllowed(const std::string& text) const;
  void StartEditing();
  void EndEditing(bool keepsText);
  Routine Edit();
  void Show(bool showsCaret = false) const;
  void ShowSelection() const;

  Ref<TextGraphic> textGraphic_;
  // Seen while there is no text.
  Ref<Graphic> placeholder_;
  // After the selected text, from the left edge on.
  Ref<Graphic> selection_;
  std::string text_;
  InputContentType contentType_ = InputContentType::Standard;
  bool multiline_ = false;
  int characterLimit_ = 0;
  int lineLimit_ = 0;
  bool hideInput_ = false;

  std::shared_ptr<const KeyboardEntry> keyboard_;
  std::string textBefore_;
  RoutineHandle editing_;
  EventSource<const std::string&> valueChanged_;
  EventSource<const std::string&> editEnded_;
};

}  // namespace engine
