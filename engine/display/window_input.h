#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <utility>
#include <vector>

#include "engine/display/window.h"
#include "engine/platform/input.h"

union SDL_Event;

namespace engine {

// Turns the window's events into the events of a phone: the mouse is a finger, Escape is the back
// key, and the keyboard types into the open text entry.
class WindowInput {
 public:
  explicit WindowInput(const Window& window) : window_(window) {}

  // Handles all events that have arrived, and updates the size and the dpi of the Screen. Call this
  // once before each frame.
  void Read();
  // Waits for an event, but at most this long, then calls Read. Use this while the game is paused
  // or nothing on the screen changes.
  void WaitAndRead(int milliseconds);
  // Handles one event. Read calls this for each one that has arrived.
  void Handle(const SDL_Event& event);

  // Whether the window is minimised or hidden. Being covered by another window doesn't count.
  bool IsInBackground() const { return inBackground_; }
  // Whether the window may have lost its contents since the last call, and must be redrawn.
  bool TakeRedrawRequest() { return std::exchange(needsRedraw_, false); }
  // Whether the player has tried to close the window since the last call. The window stays open
  // until it is destroyed.
  bool TakeCloseRequest() { return std::exchange(isCloseRequested_, false); }

 private:
  static void UpdateTextInput();
  void HandleWindowEvent(const SDL_Event& event);
  void HandleMouseButton(const SDL_Event& event);
  static void HandleKey(const SDL_Event& event);
  static void HandleTextEntryKey(const SDL_Event& event);
  // `contact` is the finger's ID on the touch screen, or mouseContact for the mouse. If that finger
  // isn't down, only TouchAction::Down has an effect.
  void QueueTouch(std::int64_t contact, TouchAction action, const glm::vec2& position);
  // Cancels all touches, including the mouse's. Called when the window might not receive the event
  // that ends a touch.
  void CancelTouches();
  // Converts a position from SDL's coordinates (points, y down) to the game's (pixels, y up).
  glm::vec2 ToPixels(const glm::vec2& points) const;

  const Window& window_;
  bool inBackground_ = false;
  bool needsRedraw_ = true;
  bool isCloseRequested_ = false;

  // The fingers that are down, as IDs from the touch screen. The index is the finger's ID in the
  // game. An entry of 0 is free for a new finger.
  std::vector<std::int64_t> contacts_;
};

}  // namespace engine
