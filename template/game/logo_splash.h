#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/component.h"

namespace engine {
class Button;
class TextGraphic;
}  // namespace engine

namespace Template {

// The splash screen, which covers the game until it is ready. If the game cannot start, shows an
// error with a button to report it.
class LogoSplash final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<LogoSplash>& type);

  // The splash screen has its own translations, because the game's translation tables are not
  // loaded yet.
  struct Translation {
    static void Describe(engine::TypeBuilder<Translation>& type);

    std::string language;
    std::string text;
  };
  using Translations = std::vector<Translation>;

  void SetVersionText(const std::string& text);
  void BootError(std::function<void()> onButtonPressed);
  // Shows the support email address instead of the error message, because not every device has an
  // email program.
  void ShowSupportAddress(const std::string& address);

  void OnCreated() override;

 private:
  static std::string Translate(const Translations& translations, const std::string& fallback);
  // Translates the text. If there is no translation, the text from the data file stays. Does
  // nothing if `text` is an empty reference.
  static void Localise(const engine::Ref<engine::TextGraphic>& text,
                       const Translations& translations);

  engine::Ref<engine::TextGraphic> loadingText_;
  engine::Ref<engine::TextGraphic> versionText_;
  Translations loadingTextLocalisation_;
  engine::Ref<engine::SceneObject> bootError_;
  engine::Ref<engine::Button> bootErrorButton_;
  engine::Ref<engine::TextGraphic> bootErrorText_;
  engine::Ref<engine::TextGraphic> bootErrorButtonText_;
  Translations bootErrorLocalisation_;
  Translations bootErrorButtonLocalisation_;
  // The translations of the text that ShowSupportAddress displays. They contain "{0}" in place of
  // the email address.
  Translations addressLocalisation_;
  engine::Subscription buttonPressed_;
};

}  // namespace Template
