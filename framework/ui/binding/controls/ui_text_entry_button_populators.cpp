/*
 * Turns a click on a button into a session with the on-screen keyboard, and passes the result to
 * the data node. The click opens the keyboard with settings that come partly from virtual getters,
 * so the derived classes decide the keyboard type, the limit and so on. Nothing calls back when
 * the player finishes: Refresh polls the entry and picks up its text after it has closed. The
 * email version hooks into SetCurrentText to check the address on the way.
 */
#include "framework/ui/binding/controls/ui_text_entry_button_populators.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/device/email_helper.h"

namespace Brumbold::Ui {

using engine::KeyboardEntry;
using engine::KeyboardStatus;
using engine::OnScreenKeyboard;

void UiTextEntryButtonPopulatorBase::Describe(
    engine::TypeBuilder<UiTextEntryButtonPopulatorBase>& type) {
  type.Base<ClickPopulator<UiDataStorageNodeTextEntryButton>>();
  type.Member("buttonData", &UiTextEntryButtonPopulatorBase::node_);
  ENGINE_MEMBERS(UiTextEntryButtonPopulatorBase, secure_, alert_);
}

void UiTextEntryButtonPopulator::Describe(engine::TypeBuilder<UiTextEntryButtonPopulator>& type) {
  type.Base<UiTextEntryButtonPopulatorBase>();
  ENGINE_MEMBERS(UiTextEntryButtonPopulator, autocorrection_, multiline_, characterLimit_,
                 keyboardType_);
}
ENGINE_REGISTER_TYPE(UiTextEntryButtonPopulator);

void UiEmailEntryButtonPopulator::Describe(engine::TypeBuilder<UiEmailEntryButtonPopulator>& type) {
  type.Base<UiTextEntryButtonPopulatorBase>();
  ENGINE_MEMBERS(UiEmailEntryButtonPopulator, alertImage_);
}
ENGINE_REGISTER_TYPE(UiEmailEntryButtonPopulator);

void UiTextEntryButtonPopulatorBase::OnPointerClick(engine::PointerEventData& data) {
  ClickPopulator::OnPointerClick(data);
  OnScreenKeyboard& onScreenKeyboard = engine::GetService<OnScreenKeyboard>();
  const KeyboardEntry* const openEntry = onScreenKeyboard.GetOpenEntry();
  const bool isKeyboardVisible =
      openEntry != nullptr && openEntry->status == KeyboardStatus::Visible;
  // An entry that is visible may belong to another button, so leave it alone. keyboard_ is checked
  // as well, because it stays set after the keyboard has closed until Refresh has collected the
  // result. Opening again in between would lose that text.
  if (!node_ || keyboard_ != nullptr || isKeyboardVisible) {
    return;
  }
  keyboard_ = onScreenKeyboard.Open({.text = GetCurrentText(),
                                     .type = GetKeyboardType(),
                                     .autocorrection = GetAutocorrection(),
                                     .multiline = GetMultiline(),
                                     .secure = secure_,
                                     .alert = alert_,
                                     .placeholder = node_->GetUnsetText(),
                                     .characterLimit = GetCharacterLimit()});
}

void UiTextEntryButtonPopulatorBase::Refresh() {
  ClickPopulator::Refresh();
  // A status other than Visible means that the session is over, whether or not the player
  // confirmed the text.
  if (keyboard_ == nullptr || keyboard_->status == KeyboardStatus::Visible) {
    return;
  }
  // Clear keyboard_ before calling the handlers, because they may open the keyboard again.
  const std::shared_ptr<const KeyboardEntry> closedEntry = std::exchange(keyboard_, nullptr);
  // With a status other than Done, the entry is dropped here, and both currentText_ and the node
  // keep what they had.
  if (closedEntry->status == KeyboardStatus::Done) {
    using Secrecy = UiDataStorageNodeTextEntryButton::Secrecy;
    SetCurrentText(closedEntry->text);
    // SetCurrentText may have removed spaces, so report GetCurrentText instead of the entry's text.
    node_->OnChanged(GetCurrentText(), secure_ ? Secrecy::Secret : Secrecy::Open);
  }
}

void UiTextEntryButtonPopulatorBase::Shutdown() {
  OnScreenKeyboard& onScreenKeyboard = engine::GetService<OnScreenKeyboard>();
  // Compare with this button's own entry, so that shutting down doesn't cancel a keyboard that
  // another button has opened since.
  if (keyboard_ != nullptr && onScreenKeyboard.GetOpenEntry() == keyboard_.get()) {
    onScreenKeyboard.Cancel();
  }
  ClickPopulator::Shutdown();
}

bool UiEmailEntryButtonPopulator::Setup() {
  // Hidden before the base class runs, so the alert is off even if its Setup returns false. It
  // stays off until SetCurrentText has checked an address.
  ShowAlert(false);
  return UiTextEntryButtonPopulatorBase::Setup();
}

void UiEmailEntryButtonPopulator::SetCurrentText(std::string text) {
  // Also removes spaces from both ends of the text.
  const bool isValid = Helper::EmailHelper::ValidateAddress(text);
  ShowAlert(!isValid);
  // Invalid text is stored too, and Refresh still reports it to the node. The alert is the only
  // difference. Move the text last, because the validation above works on it.
  UiTextEntryButtonPopulatorBase::SetCurrentText(std::move(text));
}

void UiEmailEntryButtonPopulator::ShowAlert(bool isShown) const {
  if (alertImage_) {
    alertImage_->SetEnabled(isShown);
  }
}

}  // namespace Brumbold::Ui
