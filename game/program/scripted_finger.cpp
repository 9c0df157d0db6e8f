#include "game/program/scripted_finger.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/platform/screen.h"
#include "game/program/touch_targets.h"

namespace Game {

using engine::GetService;

namespace {

constexpr double timeTolerance = 1e-6;
// Between two places that a moving finger reports. Also how long the coming frame is.
constexpr double touchFrameSeconds = 1.0 / 60;

glm::vec2 FlipUpright(const glm::vec2& point) {
  return {point.x, static_cast<float>(GetService<engine::Screen>().height) - point.y};
}

TouchTarget Locate(const TouchPlace& place) {
  return place.object.empty() ? TouchTarget{FlipUpright(place.point), {}}
                              : FindTouchTarget(place.object);
}

void Print(double time, const TouchStep& step, const std::string& remark) {
  std::printf("%6.2f s  %s%s\n", time, step.text.c_str(), remark.c_str());
}

std::string DescribePlace(const TouchTarget& target) {
  const glm::vec2 point = FlipUpright(target.position);
  return ": " + std::to_string(std::lround(point.x)) + "," + std::to_string(std::lround(point.y)) +
         target.remark;
}

}  // namespace

void ScriptedFinger::Play(double time) {
  time_ = time;
  while (next_ < steps_.size() && steps_[next_].time <= time + timeTolerance) {
    const TouchStep& step = steps_[next_++];
    engine::Guard(nullptr, [&] {
      try {
        Play(step);
      } catch (const engine::KeyNotFoundError& error) {
        throw engine::KeyNotFoundError("\"" + step.text + "\" touched nothing. " + error.what());
      }
    });
  }
}

void ScriptedFinger::Play(const TouchStep& step) {
  if (step.gesture == TouchGesture::Back) {
    engine::Input& input = GetService<engine::Input>();
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, false},
                touchFrameSeconds + step.duration);
    Print(time_, step, "");
    return;
  }
  if (step.gesture == TouchGesture::List) {
    Print(time_, step, ":\n" + ListTouchTargets());
    return;
  }
  const TouchTarget from = Locate(step.from);
  std::string places = DescribePlace(from);
  if (step.gesture == TouchGesture::Pinch) {
    PlayPinch(step, from.position);
  } else if (step.gesture == TouchGesture::Press) {
    Move(from.position, from.position, step.duration);
  } else {
    // Pictures count downwards, the screen upwards.
    const TouchTarget to =
        step.to.isRelative
            ? TouchTarget{from.position + glm::vec2(step.to.point.x, -step.to.point.y), {}}
            : Locate(step.to);
    Move(from.position, to.position, step.duration);
    places += " to" + DescribePlace(to).substr(1);
  }
  Print(time_, step, places);
}

void ScriptedFinger::PlayPinch(const TouchStep& step, const glm::vec2& centre) {
  const glm::vec2 start(step.startSpread / 2, 0);
  const glm::vec2 end(step.endSpread / 2, 0);
  Move(centre - start, centre - end, step.duration);
  Move(centre + start, centre + end, step.duration);
}

void ScriptedFinger::Move(const glm::vec2& from, const glm::vec2& to, double duration) {
  engine::Input& input = GetService<engine::Input>();
  engine::TouchEvent event{TakeFinger(duration), engine::TouchAction::Down, {}};
  event.contact.position = from;
  input.Queue(event);
  if (from != to) {
    event.action = engine::TouchAction::Move;
    const int moves = std::max(1, static_cast<int>(std::lround(duration / touchFrameSeconds)));
    for (int move = 1; move <= moves; ++move) {
      const double fraction = static_cast<double>(move) / moves;
      event.contact.position = engine::LerpUnclamped(from, to, static_cast<float>(fraction));
      input.Queue(event, touchFrameSeconds + duration * fraction);
    }
  }
  event.action = engine::TouchAction::Up;
  input.Queue(event, touchFrameSeconds + duration);
}

int ScriptedFinger::TakeFinger(double duration) {
  // A finger that is lifted now is still seen in this frame.
  auto finger = std::find_if(busyFingers_.begin(), busyFingers_.end(),
                             [this](double until) { return until < time_ - timeTolerance; });
  if (finger == busyFingers_.end()) {
    finger = busyFingers_.insert(finger, 0);
  }
  *finger = time_ + duration;
  return static_cast<int>(finger - busyFingers_.begin());
}

}  // namespace Game
