#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/display/window.h"
#include "engine/platform/input.h"

union SDL_Event;

namespace engine {

// Turns what happens to the window into what a phone would tell: the mouse is a finger, its wheel
// two fingers that pinch, Escape the back key, and the keyboard types into the text entry that is
// open.
class WindowInput {
 public:
  explicit WindowInput(const Window& window) : window_(window) {}

  // Once before each frame; also takes over the window's size as the Screen's.
  void Read();
  // Waits until something happens or the time is over, then reads. For a game that is paused.
  void WaitAndRead(int milliseconds);

  // The player has turned to another window.
  bool IsInBackground() const { return inBackground_; }

 private:
  void Handle(const SDL_Event& event);
  void HandleKey(const SDL_Event& event);
  void TouchWith(int finger, TouchAction action, const glm::vec2& position) const;
  void MovePinch();
  // From the window's points, which count from the top.
  glm::vec2 ToPixels(const glm::vec2& points) const;
  int GetFinger(std::int64_t device);

  const Window& window_;
  bool inBackground_ = false;
  bool mouseIsDown_ = false;
  glm::vec2 mouse_{0};

  // Half the distance between the fingers that pinch, and where it is going.
  float pinch_ = 0;
  float wantedPinch_ = 0;
  glm::vec2 pinchCentre_{0};
  // Since the wheel last turned; the fingers then let go.
  int quietFrames_ = 0;

  // The touch screen's own numbers, each at the place of its finger; 0 for a free one.
  std::vector<std::int64_t> touches_;
};

}  // namespace engine
