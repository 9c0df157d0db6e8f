/*
 * Turns each gesture into touch events that are queued at once, each with its own delay, so
 * nothing has to run per frame while the gesture plays. Drag does the work for Press and Pinch: it
 * reserves a finger, then queues one Down, the moves and one Up. The reservation holds the
 * gesture's end time, which keeps overlapping gestures on separate fingers and tells AreDown
 * whether one is still running.
 */
#include "game/program/fingers.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"

namespace Game {

using engine::GetService;

namespace {

constexpr double busyTolerance = 1e-6;
// The length of a frame, in seconds.
constexpr double touchFrameSeconds = 1.0 / 60;

double GetNow() {
  return GetService<engine::FrameTime>().preciseUnscaledTime;
}

}  // namespace

void Fingers::Drag(const glm::vec2& from, const glm::vec2& to, double duration) {
  engine::Input& input = GetService<engine::Input>();
  engine::TouchEvent event{ReserveFinger(duration), engine::TouchAction::Down, {}};
  event.contact.position = from;
  input.Queue(event);
  // The game only sees this event in the next frame, so the gesture starts one frame from now.
  constexpr double start = touchFrameSeconds;
  if (from != to) {
    event.action = engine::TouchAction::Move;
    // About one move per frame: 0.5 s gives 30. A duration of 0 still gives one, so that the
    // finger reaches its goal.
    const int moves = std::max(1, static_cast<int>(std::lround(duration / touchFrameSeconds)));
    for (int move = 1; move <= moves; ++move) {
      const double fraction = static_cast<double>(move) / moves;
      event.contact.position = engine::LerpUnclamped(from, to, static_cast<float>(fraction));
      input.Queue(event, start + duration * fraction);
    }
  }
  event.action = engine::TouchAction::Up;
  input.Queue(event, start + duration);
}

void Fingers::Pinch(const glm::vec2& centre, float startSpread, float endSpread, double duration) {
  const glm::vec2 start(startSpread / 2, 0);
  const glm::vec2 end(endSpread / 2, 0);
  // The first call keeps its finger reserved, so the second gets another one, even if the duration
  // is 0.
  Drag(centre - start, centre - end, duration);
  Drag(centre + start, centre + end, duration);
}

void Fingers::PressBack(double duration) {
  engine::Input& input = GetService<engine::Input>();
  input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
  input.Queue(engine::ButtonEvent{engine::InputButton::Back, false}, touchFrameSeconds + duration);
}

bool Fingers::AreDown() const {
  return std::any_of(busyUntil_.begin(), busyUntil_.end(),
                     [](double until) { return until >= GetNow(); });
}

int Fingers::ReserveFinger(double duration) {
  // Don't reuse a finger that is lifted in this frame, because the game still sees it.
  auto finger = std::find_if(busyUntil_.begin(), busyUntil_.end(),
                             [](double until) { return until < GetNow() - busyTolerance; });
  // The list grows but never shrinks, so an index stays the number of the same finger.
  if (finger == busyUntil_.end()) {
    finger = busyUntil_.insert(finger, 0);
  }
  *finger = GetNow() + duration;
  return static_cast<int>(finger - busyUntil_.begin());
}

}  // namespace Game
