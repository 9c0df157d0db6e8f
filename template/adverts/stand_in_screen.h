#pragma once

#include <functional>
#include <string>

#include "engine/scene/component.h"

namespace engine {
class Button;
class TextGraphic;
}  // namespace engine

namespace Template {

// What to show in place of something that does not exist here. Texts that start with "loc_" are
// translated.
struct StandInContent {
  std::string title;
  std::string text;
  // Shown below the text without translation, for example a web address.
  std::string detail;
  std::string closeText = "Close";
  // The screen closes by itself after this time, in seconds of real time. If it is 0, it stays
  // open.
  double secondsOpen = 0;
};

// Covers the game until it is closed, even if the scene changes.
class StandInScreen final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<StandInScreen>& type);

  void Open(const StandInContent& content, std::function<void()> onClosed);
  void Close();

  const StandInContent& GetContent() const { return content_; }

  void OnFrame() override;

 private:
  // Any of these may be missing.
  engine::Ref<engine::TextGraphic> title_;
  engine::Ref<engine::TextGraphic> text_;
  engine::Ref<engine::TextGraphic> closeText_;
  engine::Ref<engine::Button> closeButton_;

  StandInContent content_;
  std::function<void()> onClosed_;
  double secondsLeft_ = 0;
};

// Shows the screens of the local stand-ins for outside services. Replace this service to show them
// as panels of the game.
class StandInScreens {
 public:
  virtual ~StandInScreens() = default;

  // Calls `onClosed` once, when the screen has been closed, and never during this call. May return
  // an empty reference.
  virtual engine::Ref<StandInScreen> Show(const StandInContent& content,
                                          std::function<void()> onClosed);
};

}  // namespace Template
