/*
 * Shows the loading and version texts, and switches to an error panel when BootError is called.
 * Each text is picked by language from a table in the component's own data, with a fallback if no
 * entry matches. References to scene objects may be empty, and the steps that need them are then
 * skipped.
 */
#include "template/game/logo_splash.h"

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/pointer/standalone_input_module.h"
#include "engine/ui/text_graphic.h"
#include "framework/base/locale.h"

namespace Template {

void LogoSplash::Translation::Describe(engine::TypeBuilder<Translation>& type) {
  ENGINE_MEMBERS(Translation, language, text);
}

void LogoSplash::Describe(engine::TypeBuilder<LogoSplash>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(LogoSplash, loadingText_, versionText_, loadingTextLocalisation_, bootError_,
                 bootErrorButton_, bootErrorText_, bootErrorButtonText_, bootErrorLocalisation_,
                 bootErrorButtonLocalisation_, addressLocalisation_);
}
ENGINE_REGISTER_TYPE(LogoSplash);

std::string LogoSplash::Translate(const Translations& translations, const std::string& fallback) {
  const std::string language = Brumbold::Locale::GetLanguage();
  for (const Translation& translation : translations) {
    // Only the table's side is converted to lower case, so "EN" matches the language "en". The
    // first match wins, even if its text is empty.
    if (engine::ToLower(translation.language) == language) {
      return translation.text;
    }
  }
  return fallback;
}

void LogoSplash::Localise(const engine::Ref<engine::TextGraphic>& text,
                          const Translations& translations) {
  if (text) {
    text->SetText(Translate(translations, text->GetText()));
  }
}

void LogoSplash::OnCreated() {
  Localise(loadingText_, loadingTextLocalisation_);
  if (bootError_) {
    bootError_->SetActive(false);
  }
}

void LogoSplash::SetVersionText(const std::string& text) {
  if (versionText_) {
    versionText_->SetText(text);
  }
}

void LogoSplash::BootError(std::function<void()> onButtonPressed) {
  if (bootError_) {
    bootError_->SetActive(true);
  }
  // Call BootError before ShowSupportAddress, because a translated error message would replace the
  // address here.
  Localise(bootErrorText_, bootErrorLocalisation_);
  Localise(bootErrorButtonText_, bootErrorButtonLocalisation_);
  if (bootErrorButton_) {
    // Without a button, the action is dropped and never runs.
    buttonPressed_ = bootErrorButton_->Clicked().Subscribe(std::move(onButtonPressed));
  }
  // The button needs an event system, and the game may have failed before it created one.
  if (!engine::EventSystem::GetCurrent()) {
    GetSceneObject()->AddComponent<engine::EventSystem>();
    GetSceneObject()->AddComponent<engine::StandaloneInputModule>();
  }
}

void LogoSplash::ShowSupportAddress(const std::string& address) {
  if (bootErrorText_) {
    // Without a translation, the fallback "{0}" leaves just the address. With "Write to {0}", the
    // address takes the place of "{0}".
    bootErrorText_->SetText(
        engine::Replace(Translate(addressLocalisation_, "{0}"), "{0}", address));
  }
}

}  // namespace Template
