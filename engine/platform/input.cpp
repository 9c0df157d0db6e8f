#include "engine/platform/input.h"

#include <algorithm>
#include <cstddef>

namespace engine {

namespace {

// In seconds. Events take effect this much earlier, because a rounding error in the sum of the
// frames' lengths could otherwise delay them by a frame.
constexpr double timeTolerance = 1e-6;

bool IsDown(const Touch& touch) {
  return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled;
}

// Whether the finger went down or up in this frame. If so, its further events wait for the next
// frame, so that the game notices every change.
bool HasBegunOrEnded(const Touch& touch) {
  return touch.phase != TouchPhase::Moved && touch.phase != TouchPhase::Stationary;
}

void MoveTo(Touch& touch, const TouchContact& contact) {
  touch.deltaPosition += contact.position - touch.position;
  static_cast<TouchContact&>(touch) = contact;
  touch.rawPosition = contact.position;
  touch.phase = touch.deltaPosition == glm::vec2(0, 0) ? TouchPhase::Stationary : TouchPhase::Moved;
}

}  // namespace

void Input::Queue(InputEvent event, double delaySeconds) {
  const double time = time_ + std::max(0.0, delaySeconds);
  const auto place =
      std::upper_bound(events_.begin(), events_.end(), time,
                       [](double left, const QueuedEvent& right) { return left < right.time; });
  events_.insert(place, {time, std::move(event)});
}

void Input::Sample(float frameSeconds) {
  time_ += frameSeconds;
  mouseScroll_ = {0, 0};

  std::erase_if(touches_, [](const Touch& touch) { return !IsDown(touch); });
  for (Touch& touch : touches_) {
    touch.phase = TouchPhase::Stationary;
    touch.deltaPosition = {0, 0};
    touch.deltaTime = frameSeconds;
  }
  for (ButtonState& button : buttons_) {
    button.wasHeld = button.held;
    button.changed = false;
  }

  ApplyDueEvents();

  for (ButtonState& button : buttons_) {
    button.held = button.pressed;
  }
  // The first finger also moves the mouse, and any finger holds its left button.
  if (!touches_.empty()) {
    mousePosition_ = touches_.front().position;
    ButtonState& mouse = buttons_[static_cast<std::size_t>(InputButton::MouseLeft)];
    mouse.held = mouse.held || std::any_of(touches_.begin(), touches_.end(), IsDown);
  }
}

void Input::ApplyDueEvents() {
  const auto dueEnd = std::find_if(
      events_.begin(), events_.end(),
      [this](const QueuedEvent& queued) { return queued.time > time_ + timeTolerance; });
  // Apply returns false for events that must wait for the next frame. They stay in the queue.
  const auto waitingEnd =
      std::remove_if(events_.begin(), dueEnd, [this](const QueuedEvent& queued) {
        return std::visit([this](const auto& event) { return Apply(event); }, queued.event);
      });
  events_.erase(waitingEnd, dueEnd);
}

bool Input::Apply(const TouchEvent& event) {
  const auto touch = std::find_if(touches_.begin(), touches_.end(), [&event](const Touch& other) {
    return other.fingerId == event.fingerId;
  });
  if (touch == touches_.end()) {
    if (event.action == TouchAction::Down) {
      Touch begun{event.contact};
      begun.fingerId = event.fingerId;
      begun.rawPosition = event.contact.position;
      touches_.push_back(begun);
    }
    // Other events of a finger that isn't down are ignored.
    return true;
  }
  if (HasBegunOrEnded(*touch)) {
    // Apply this event in the next frame, so that the game notices each change.
    return false;
  }
  switch (event.action) {
    case TouchAction::Down:
    case TouchAction::Move:
      MoveTo(*touch, event.contact);
      break;
    case TouchAction::Up:
      touch->phase = TouchPhase::Ended;
      break;
    case TouchAction::Cancel:
      touch->phase = TouchPhase::Cancelled;
      break;
  }
  return true;
}

bool Input::Apply(const ButtonEvent& event) {
  ButtonState& button = buttons_[static_cast<std::size_t>(event.button)];
  if (button.changed) {
    // Apply this event in the next frame, so that the game notices each change.
    return false;
  }
  button.changed = button.pressed != event.down;
  button.pressed = event.down;
  return true;
}

bool Input::Apply(const MouseMoveEvent& event) {
  // If the mouse button has just changed, move the mouse in the next frame, because the click must
  // happen where the button went down.
  if (Get(InputButton::MouseLeft).changed) {
    return false;
  }
  mousePosition_ = event.position;
  return true;
}

bool Input::Apply(const MouseScrollEvent& event) {
  mouseScroll_ += event.steps;
  return true;
}

}  // namespace engine
