#pragma once

#include <functional>
#include <string>

#include "engine/scene/component.h"

namespace engine {
class Button;
class TextGraphic;
}  // namespace engine

namespace Template {

// What is shown in place of something that does not exist here. Keys of the game's texts are
// translated.
struct StandInContent {
  std::string title;
  std::string text;
  // Below the text, as it is: an address, say.
  std::string detail;
  std::string closeText = "Close";
  // After that many real seconds it closes by itself; 0 for never.
  double secondsOpen = 0;
};

// Covers the game until the player closes it. Lives through changes of scenes.
class StandInScreen final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<StandInScreen>& type);

  void Open(const StandInContent& content, std::function<void()> onClosed);
  void Close();

  const StandInContent& GetContent() const { return content_; }

  void OnFrame() override;

 private:
  // Each may be missing.
  engine::Ref<engine::TextGraphic> title_;
  engine::Ref<engine::TextGraphic> text_;
  engine::Ref<engine::TextGraphic> closeText_;
  engine::Ref<engine::Button> closeButton_;

  StandInContent content_;
  std::function<void()> onClosed_;
  double secondsLeft_ = 0;
};

// Where the local stand-ins of outside services show their screens. A service: replace it to show
// them as panels of the game.
class StandInScreens {
 public:
  virtual ~StandInScreens() = default;

  // Calls the action once, when the player has closed the screen, and never from inside this call.
  // The result may be empty.
  virtual engine::Ref<StandInScreen> Show(const StandInContent& content,
                                          std::function<void()> onClosed);
};

}  // namespace Template
