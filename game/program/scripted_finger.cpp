/*
 * Plays the steps of a touch script as game time passes. Play runs the steps that have come due,
 * PlayStep turns each into a gesture of the shared Fingers, and the text it returns is printed
 * behind the step. Places are looked up only when their step runs, so they fit what is on the
 * screen at that moment.
 */
#include "game/program/scripted_finger.h"

#include <cmath>
#include <cstdio>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "game/program/touch_targets.h"

namespace Game {

using engine::GetService;

namespace {

constexpr double timeTolerance = 1e-6;

// Converts in both directions: on a screen 1920 high, 500 becomes 1420, and 1420 becomes 500
// again.
glm::vec2 FlipY(const glm::vec2& point) {
  return {point.x, static_cast<float>(GetService<engine::Screen>().height) - point.y};
}

// Only points from the script need the flip. FindTouchTarget already returns a position that
// counts upwards.
TouchTarget Locate(const TouchPlace& place) {
  return place.object.empty() ? TouchTarget{FlipY(place.point), {}} : FindTouchTarget(place.object);
}

std::string DescribePlace(const TouchTarget& target) {
  const glm::vec2 point = FlipY(target.position);
  return std::to_string(std::lround(point.x)) + "," + std::to_string(std::lround(point.y)) +
         target.remark;
}

}  // namespace

void ScriptedFinger::Play(double time) {
  // Stops at the first step that isn't due, so the steps must be sorted by time, as
  // ReadTouchScript returns them.
  while (next_ < steps_.size() && steps_[next_].time <= time + timeTolerance) {
    const TouchStep& step = steps_[next_];
    // Move on before playing, so that a step that fails isn't played again in the next frame.
    ++next_;
    // If a step fails, log the error and go on with the next step.
    engine::CatchAndLog(nullptr, [&] {
      try {
        const std::string remark = PlayStep(step);
        std::printf("%6.2f s  %s%s\n", time, step.text.c_str(), remark.c_str());
      } catch (const engine::KeyNotFoundError& error) {
        throw engine::KeyNotFoundError("\"" + step.text + "\" touched nothing. " + error.what());
      }
    });
  }
}

std::string ScriptedFinger::PlayStep(const TouchStep& step) {
  switch (step.gesture) {
    case TouchGesture::Press: {
      const TouchTarget target = Locate(step.from);
      fingers_.Press(target.position, step.duration);
      return ": " + DescribePlace(target);
    }
    case TouchGesture::Drag:
      return Drag(step);
    case TouchGesture::Pinch: {
      const TouchTarget centre = Locate(step.from);
      fingers_.Pinch(centre.position, step.startSpread, step.endSpread, step.duration);
      return ": " + DescribePlace(centre);
    }
    case TouchGesture::Back:
      Fingers::PressBack(step.duration);
      return "";
    case TouchGesture::List:
      return ":\n" + ListTouchTargets();
  }
  return "";
}

std::string ScriptedFinger::Drag(const TouchStep& step) {
  const TouchTarget from = Locate(step.from);
  // In touch scripts and screenshots, y counts downwards. In the game's screen positions, it counts
  // upwards.
  const TouchTarget to =
      step.to.isRelative
          ? TouchTarget{from.position + glm::vec2(step.to.point.x, -step.to.point.y), {}}
          : Locate(step.to);
  fingers_.Drag(from.position, to.position, step.duration);
  return ": " + DescribePlace(from) + " to " + DescribePlace(to);
}

}  // namespace Game
