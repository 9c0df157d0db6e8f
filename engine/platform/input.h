#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <variant>
#include <vector>

#include "engine/type/enumeration.h"

namespace engine {

enum class TouchPhase { Began = 0, Moved = 1, Stationary = 2, Ended = 3, Cancelled = 4 };
ENGINE_ENUMERATION(TouchPhase, Began, Moved, Stationary, Ended, Cancelled);

enum class TouchType { Direct = 0, Indirect = 1, Stylus = 2 };

// How a finger or a stylus touches the screen. Positions are in pixels from the lower left corner.
struct TouchContact {
  glm::vec2 position{0, 0};
  float pressure = 1;
  float maximumPossiblePressure = 1;
  float radius = 0;
  float radiusVariance = 0;
  // The angles of a stylus, in radians. By default, it is upright.
  float altitudeAngle = 1.5707964f;
  float azimuthAngle = 0;
  int tapCount = 1;
  TouchType type = TouchType::Direct;
};

// The state of one finger in one frame.
struct Touch : TouchContact {
  int fingerId = 0;
  TouchPhase phase = TouchPhase::Began;
  glm::vec2 rawPosition{0, 0};
  // The changes since the last frame.
  glm::vec2 deltaPosition{0, 0};
  float deltaTime = 0;
};

// With Up and Cancel, the event's `contact` is ignored, and the finger stays at its last position.
enum class TouchAction { Down, Move, Up, Cancel };

struct TouchEvent {
  int fingerId = 0;
  TouchAction action = TouchAction::Down;
  TouchContact contact;
};

enum class InputButton { MouseLeft, Back, A };

struct ButtonEvent {
  InputButton button = InputButton::MouseLeft;
  bool down = false;
};

struct MouseMoveEvent {
  glm::vec2 position{0, 0};
};

// Steps of the mouse wheel. Right and up are positive.
struct MouseScrollEvent {
  glm::vec2 steps{0, 0};
};

using InputEvent = std::variant<TouchEvent, ButtonEvent, MouseMoveEvent, MouseScrollEvent>;

// The player's input. It only changes when Sample is called, so it stays the same during a whole
// frame. Get it with GetService<Input>(), only on the main thread.
//
// The first finger also moves the mouse. While any finger is down, the left mouse button counts as
// held.
class Input {
 public:
  // Queues an event that takes effect `delaySeconds` after the last call of Sample. Events that are
  // due at the same time happen in the order in which they were queued.
  void Queue(InputEvent event, double delaySeconds = 0);

  // Call this once per frame, with the frame's unscaled length. If a finger or a button has gone
  // down and up since the last call, it is down in this frame and up in the next, so that the game
  // notices both.
  void Sample(float frameSeconds);

  // Returns the fingers in the order in which they touched the screen.
  const std::vector<Touch>& GetTouches() const { return touches_; }
  glm::vec2 GetMousePosition() const { return mousePosition_; }
  // How far the mouse wheel has turned since the last frame, in steps.
  glm::vec2 GetMouseScroll() const { return mouseScroll_; }

  bool IsHeld(InputButton button) const { return Get(button).held; }
  bool WentDown(InputButton button) const { return Get(button).held && !Get(button).wasHeld; }
  bool WentUp(InputButton button) const { return !Get(button).held && Get(button).wasHeld; }

  bool touchPressureSupported = false;

 private:
  struct QueuedEvent {
    double time;
    InputEvent event;
  };
  struct ButtonState {
    // `pressed` follows the button's own events. `held` is what the game sees: for the left mouse
    // button, it is also true while a finger is down.
    bool pressed = false;
    bool held = false;
    // The value of `held` in the previous frame.
    bool wasHeld = false;
    // Whether `pressed` has changed in this frame.
    bool changed = false;
  };

  const ButtonState& Get(InputButton button) const {
    return buttons_[static_cast<std::size_t>(button)];
  }

  void ApplyDueEvents();
  // These return false if the event must wait for the next frame.
  bool Apply(const TouchEvent& event);
  bool Apply(const ButtonEvent& event);
  bool Apply(const MouseMoveEvent& event);
  bool Apply(const MouseScrollEvent& event);

  // The sum of all frames' lengths, in seconds.
  double time_ = 0;
  // The events that haven't taken effect yet, sorted by time.
  std::vector<QueuedEvent> events_;
  std::vector<Touch> touches_;
  glm::vec2 mousePosition_{0, 0};
  glm::vec2 mouseScroll_{0, 0};
  std::array<ButtonState, 3> buttons_;
};

}  // namespace engine
