#pragma once

#include <functional>
#include <string>

#include "engine/scene/component.h"

namespace engine {
class Button;
class TextGraphic;
}  // namespace engine

namespace Template {

// The content of a placeholder screen, which is shown instead of adverts, web pages and other
// things that this version only simulates. Texts that start with "loc_" are translated.
struct StandInContent {
  std::string title;
  std::string text;
  // Shown below `text`, but never translated. For example, a web address.
  std::string detail;
  std::string closeText = "Close";
  // The screen closes automatically after this time, in seconds of real time. If the time is 0, the
  // screen stays open.
  double secondsOpen = 0;
};

// A placeholder screen. It covers the game until it is closed, even if the scene changes.
class StandInScreen final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<StandInScreen>& type);

  // Calls `onClosed` once when the screen is closed, but never during the call of Show.
  static engine::Ref<StandInScreen> Show(const StandInContent& content,
                                         std::function<void()> onClosed);
  void Close();

  const StandInContent& GetContent() const { return content_; }

  void OnFrame() override;

 private:
  void Open(const StandInContent& content, std::function<void()> onClosed);

  // The data file may leave out any of these UI elements.
  engine::Ref<engine::TextGraphic> title_;
  engine::Ref<engine::TextGraphic> text_;
  engine::Ref<engine::TextGraphic> closeText_;
  engine::Ref<engine::Button> closeButton_;

  StandInContent content_;
  std::function<void()> onClosed_;
  double secondsLeft_ = 0;
};

}  // namespace Template
