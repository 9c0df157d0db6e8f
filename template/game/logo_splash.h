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

// Covers the screen from the first frame until the game is ready. When the game cannot start, it
// says so and offers to report it.
//
// There are no translation tables yet at that time, so it brings its own texts.
class LogoSplash final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<LogoSplash>& type);

  struct Translation {
    static void Describe(engine::TypeBuilder<Translation>& type);

    std::string language;
    std::string text;
  };
  using Translations = std::vector<Translation>;

  void SetVersionText(const std::string& text);
  void BootError(std::function<void()> onButtonPressed);
  // In place of the error's message: not every device has a program for mail.
  void TellAddress(const std::string& address);

  void OnCreated() override;

 private:
  static std::string Translate(const Translations& translations, const std::string& otherwise);
  // Whatever is missing is skipped, and a missing translation leaves the authored text.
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
  // With a "{0}" for the address.
  Translations addressLocalisation_;
  engine::Subscription buttonPressed_;
};

}  // namespace Template
