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

// How a finger or a stylus meets the screen. Positions are pixels from the lower left corner.
struct TouchContact {
  glm::vec2 position{0, 0};
  float pressure = 1;
  float maximumPossiblePressure = 1;
  float radius = 0;
  float radiusVariance = 0;
  // Of a stylus, in radians; upright unless it says otherwise.
  float altitudeAngle = 1.5707964f;
  float azimuthAngle = 0;
  int tapCount = 1;
  TouchType type = TouchType::Direct;
};

// One finger in one frame.
struct Touch : TouchContact {
  int fingerId = 0;
  TouchPhase phase = TouchPhase::Began;
  glm::vec2 rawPosition{0, 0};
  // Since the finger's last frame.
  glm::vec2 deltaPosition{0, 0};
  float deltaTime = 0;
};

// A finger is lifted or lost where it last was: only the first two actions look at the contact.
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

// The wheel; steps to the right and up are positive.
struct MouseScrollEvent {
  glm::vec2 steps{0, 0};
};

using InputEvent = std::variant<TouchEvent, ButtonEvent, MouseMoveEvent, MouseScrollEvent>;

// What the player does, as the frame sees it: nothing changes between two samples. A service; main
// thread only. A window feeds it as things happen, a script ahead of time.
//
// No change is ever skipped: a finger or a button that goes down and up between two samples is down
// in one frame and up in the next. The first finger also moves the mouse and holds its left button.
class Input {
 public:
  // The delay counts seconds of sampled time. Events that are due together happen in the order in
  // which they were queued.
  void Queue(InputEvent event, double delaySeconds = 0);

  // Once per frame, with the frame's unscaled length.
  void Sample(float frameSeconds);

  // Fingers keep their order while they stay down; a new one comes last.
  const std::vector<Touch>& GetTouches() const { return touches_; }
  glm::vec2 GetMousePosition() const { return mousePosition_; }
  // Since the last sample.
  glm::vec2 GetMouseScroll() const { return mouseScroll_; }

  bool IsHeld(InputButton button) const { return Get(button).held; }
  bool WentDown(InputButton button) const { return Get(button).held && !Get(button).wasHeld; }
  bool WentUp(InputButton button) const { return !Get(button).held && Get(button).wasHeld; }

  // Whether the screen measures how hard it is touched.
  bool touchPressureSupported = false;

 private:
  struct QueuedEvent {
    double time;
    InputEvent event;
  };
  struct ButtonState {
    // As the events say, and as the frame sees it.
    bool pressed = false;
    bool held = false;
    bool wasHeld = false;
    bool changed = false;
  };

  const ButtonState& Get(InputButton button) const {
    return buttons_[static_cast<std::size_t>(button)];
  }

  // False when the event has to wait for the next frame.
  bool Apply(const TouchEvent& event);
  bool Apply(const ButtonEvent& event);
  bool Apply(const MouseMoveEvent& event);
  bool Apply(const MouseScrollEvent& event);

  double time_ = 0;
  std::vector<QueuedEvent> events_;
  std::vector<Touch> touches_;
  glm::vec2 mousePosition_{0, 0};
  glm::vec2 mouseScroll_{0, 0};
  std::array<ButtonState, 3> buttons_;
};

}  // namespace engine
