#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <utility>
#include <vector>

#include "engine/display/window.h"
#include "engine/platform/input.h"

union SDL_Event;

namespace engine {

// Turns what happens to the window into what a phone would tell: the mouse is a finger, Escape the
// back key, and the keyboard types into the text entry that is open.
class WindowInput {
 public:
  explicit WindowInput(const Window& window) : window_(window) {}

  // Once before each frame; also takes over the window's size, and its display's dpi, as the
  // Screen's.
  void Read();
  // Waits until something happens or the time is over, then reads. For a game that is paused or
  // stands still.
  void WaitAndRead(int milliseconds);
  // One of the window's events; Read hands over those that wait.
  void Handle(const SDL_Event& event);

  // Nobody can see the window. Another one in front of it does not count.
  bool IsInBackground() const { return inBackground_; }
  // Whether the window has lost its picture since the last call.
  bool TakeNeedsPicture() { return std::exchange(needsPicture_, false); }
  // Whether the player has closed the window since the last call. It stays until it is destroyed.
  bool TakeIsClosed() { return std::exchange(isClosed_, false); }

 private:
  static void TurnTypingOnOrOff();
  void HandleKey(const SDL_Event& event);
  // The contact is the device's own number of the finger. Of one that is not down, only its press
  // counts.
  void TouchWith(std::int64_t contact, TouchAction action, const glm::vec2& position);
  // All that are down, the mouse's too: nobody may tell when they are lifted.
  void LoseTouches();
  // From the window's points, which count from the top.
  glm::vec2 ToPixels(const glm::vec2& points) const;

  const Window& window_;
  bool inBackground_ = false;
  bool needsPicture_ = true;
  bool isClosed_ = false;

  // Fingers are counted from 0, and the next one takes the first number that is free. At the place
  // of each its contact; 0 for none.
  std::vector<std::int64_t> contacts_;
};

}  // namespace engine
