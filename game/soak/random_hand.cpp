/*
 * Makes random touch gestures and keeps a short written history of them. TouchAtRandom draws the
 * kind of gesture, picks a target where one is needed, hands the gesture to the fingers and
 * returns how many seconds it takes. Tap, Drag and PressBack make one chosen gesture instead. Both
 * ways end in AddToHistory, which stamps the line with the time and drops the oldest line when the
 * list is full. DescribeHistory joins the lines, oldest first.
 */
#include "game/soak/random_hand.h"

#include <cmath>
#include <cstdio>

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_time.h"
#include "game/program/touch_targets.h"

namespace Game::Soak {

namespace {

constexpr std::size_t maxHistory = 60;
constexpr double tapSeconds = 0.05;

// snprintf cuts text that doesn't fit the buffer instead of writing past its end.
std::string FormatShort(double value) {
  char text[32];
  std::snprintf(text, sizeof(text), "%.2f", value);
  return text;
}

std::string FormatPixels(float value) {
  return std::to_string(std::lround(value));
}

}  // namespace

double RandomHand::TouchAtRandom() {
  // Of 100 gestures, 6 press the back key, 10 drag, 4 pinch, 8 hold and 72 tap.
  const int choice = random_.Range(0, 100);
  // The back key needs no place on the screen, so it is handled before the search for a target.
  if (choice < 6) {
    PressBack();
    return tapSeconds;
  }
  const Target target = PickTarget();
  // The limits are cumulative, so their order matters: 6 to 15 drags, 16 to 19 pinches, 20 to 27
  // holds, and the rest taps.
  if (choice < 16) {
    return DragAtRandom(target);
  }
  if (choice < 20) {
    return PinchAtRandom(target);
  }
  if (choice < 28) {
    return HoldAtRandom(target);
  }
  Tap(target.object, target.position);
  return tapSeconds;
}

// Starts at the target but ends at any position on the screen. The history gives the offset, not
// the end: from 100,200 to 160,500 it is written as +60,-300, because upward is negative there.
double RandomHand::DragAtRandom(const Target& target) {
  const double duration = random_.Range(0.1f, 0.6f);
  const glm::vec2 to = GetRandomPosition();
  fingers_.Drag(target.position, to, duration);
  const glm::vec2 way = to - target.position;
  // In the history, y counts from the top of the screen.
  AddGestureToHistory(
      "drag", target.position,
      " +" + FormatPixels(way.x) + "," + FormatPixels(-way.y) + " " + FormatShort(duration),
      target.object);
  return duration;
}

double RandomHand::PinchAtRandom(const Target& target) {
  const double duration = random_.Range(0.1f, 0.6f);
  // The distances between the two fingers.
  const float start = random_.Range(50.0f, 900.0f);
  const float end = random_.Range(50.0f, 900.0f);
  fingers_.Pinch(target.position, start, end, duration);
  AddGestureToHistory(
      "pinch", target.position,
      " " + FormatPixels(start) + " " + FormatPixels(end) + " " + FormatShort(duration));
  return duration;
}

double RandomHand::HoldAtRandom(const Target& target) {
  const double duration = random_.Range(0.3f, 2.5f);
  fingers_.Press(target.position, duration);
  AddGestureToHistory("hold", target.position, " " + FormatShort(duration), target.object);
  return duration;
}

void RandomHand::Tap(const engine::Ref<engine::SceneObject>& object, const glm::vec2& position) {
  fingers_.Press(position, tapSeconds);
  AddGestureToHistory("tap", position, "", object);
}

// The history line holds only the x of the end, followed by the whole starting position.
void RandomHand::Drag(const glm::vec2& from, const glm::vec2& to) {
  fingers_.Drag(from, to, 0.3);
  AddGestureToHistory("drag to " + FormatPixels(to.x), from, "");
}

void RandomHand::PressBack() {
  Fingers::PressBack(tapSeconds);
  AddToHistory("back");
}

RandomHand::Target RandomHand::PickTarget() {
  // One in eight touches goes to a random position.
  const bool wantsObject = random_.Range(0, 8) > 0;
  if (wantsObject) {
    // With no touch handlers the loop doesn't run, so no index is drawn from an empty list.
    const auto touchHandlers = FindTouchHandlers();
    // Try several objects, because most of them are covered or off the screen.
    for (std::size_t attempt = 0; attempt < touchHandlers.size(); ++attempt) {
      // The draws may repeat an object, so all attempts can fail even if one could be touched. The
      // gesture then goes to a random position, without an object.
      const auto& object = touchHandlers[random_.Range(0, static_cast<int>(touchHandlers.size()))];
      if (const std::optional<glm::vec2> middle = FindTouchableMiddle(*object)) {
        return {object, *middle};
      }
    }
  }
  return {nullptr, GetRandomPosition()};
}

glm::vec2 RandomHand::GetRandomPosition() {
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  return {random_.Range(0, screen.width), random_.Range(0, screen.height)};
}

void RandomHand::AddGestureToHistory(const std::string& gesture, const glm::vec2& place,
                                     const std::string& details,
                                     const engine::Ref<engine::SceneObject>& object) {
  // Like touch scripts, count from the upper left corner instead of the lower left one.
  const float y = static_cast<float>(engine::GetService<engine::Screen>().height) - place.y;
  std::string text = gesture + " " + FormatPixels(place.x) + "," + FormatPixels(y) + details;
  if (object) {
    // The parent's name helps to tell apart objects that share a name. An object without a parent
    // is written alone.
    const engine::Ref<engine::SceneObject> parent = object->GetParent();
    text += "  " + (parent ? parent->GetName() + "/" : "") + object->GetName();
  }
  AddToHistory(text);
}

void RandomHand::AddToHistory(const std::string& text) {
  history_.push_back(FormatShort(engine::GetService<engine::FrameTime>().preciseUnscaledTime) +
                     " s  " + text);
  // Each call adds one line, so removing one is enough to keep the limit.
  if (history_.size() > maxHistory) {
    history_.pop_front();
  }
}

std::string RandomHand::DescribeHistory() const {
  std::string text;
  for (const std::string& line : history_) {
    text += "  " + line + "\n";
  }
  return text;
}

}  // namespace Game::Soak
