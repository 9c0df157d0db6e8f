#pragma once

#include <memory>
#include <string>

#include "engine/platform/on_screen_keyboard.h"
#include "framework/ui/binding/controls/ui_data_storage_node_text_entry_button.h"
#include "framework/ui/binding/controls/ui_interactable_populator.h"

namespace Brumbold::Ui {

// Opens the on-screen keyboard when the player clicks the button, even if the button is disabled.
// If the player cancels the input, the text stays unchanged.
class UiTextEntryButtonPopulatorBase : public ClickPopulator<UiDataStorageNodeTextEntryButton> {
 public:
  static void Describe(engine::TypeBuilder<UiTextEntryButtonPopulatorBase>& type);

  void OnPointerClick(engine::PointerEventData& data) override;

 protected:
  virtual bool GetAutocorrection() const = 0;
  virtual bool GetMultiline() const = 0;
  virtual int GetCharacterLimit() const = 0;
  virtual engine::KeyboardType GetKeyboardType() const = 0;
  const std::string& GetCurrentText() const { return currentText_; }
  virtual void SetCurrentText(std::string text) { currentText_ = std::move(text); }

  void Refresh() override;
  void Shutdown() override;

 private:
  // Whether the keyboard hides the typed text.
  bool secure_ = false;
  bool alert_ = false;

  // What the player is typing. Empty unless this button has opened the keyboard.
  std::shared_ptr<const engine::KeyboardEntry> keyboard_;
  std::string currentText_;
};

class UiTextEntryButtonPopulator final : public UiTextEntryButtonPopulatorBase {
 public:
  static void Describe(engine::TypeBuilder<UiTextEntryButtonPopulator>& type);

 protected:
  bool GetAutocorrection() const override { return autocorrection_; }
  bool GetMultiline() const override { return multiline_; }
  int GetCharacterLimit() const override { return characterLimit_; }
  engine::KeyboardType GetKeyboardType() const override { return keyboardType_; }

 private:
  bool autocorrection_ = false;
  bool multiline_ = false;
  int characterLimit_ = 0;
  engine::KeyboardType keyboardType_ = engine::KeyboardType::Default;
};

// Asks for an email address. Shows alertImage_ after the player has entered an invalid address.
class UiEmailEntryButtonPopulator final : public UiTextEntryButtonPopulatorBase {
 public:
  static void Describe(engine::TypeBuilder<UiEmailEntryButtonPopulator>& type);

 protected:
  bool Setup() override;
  bool GetAutocorrection() const override { return false; }
  bool GetMultiline() const override { return false; }
  int GetCharacterLimit() const override { return 254; }
  engine::KeyboardType GetKeyboardType() const override {
    return engine::KeyboardType::EmailAddress;
  }
  void SetCurrentText(std::string text) override;

 private:
  void ShowAlert(bool isShown) const;

  engine::Ref<BrumboldImage> alertImage_;
};

}  // namespace Brumbold::Ui
