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

std::string FormatShort(double value) {
  char text[32];
  std::snprintf(text, sizeof(text), "%.2f", value);
  return text;
}

}  // namespace

double RandomHand::TouchAtRandom() {
  const int choice = random_.Range(0, 100);
  if (choice < 6) {
    PressBack();
    return tapSeconds;
  }
  const Target target = PickTarget();
  double duration = tapSeconds;
  if (choice < 16) {
    duration = random_.Range(0.1f, 0.6f);
    const glm::vec2 to = GetRandomPosition();
    fingers_.Drag(target.position, to, duration);
    const glm::vec2 way = to - target.position;
    AddToHistory("drag", target.position,
                 " +" + std::to_string(std::lround(way.x)) + "," +
                     std::to_string(std::lround(-way.y)) + " " + FormatShort(duration),
                 target.object);
  } else if (choice < 20) {
    duration = random_.Range(0.1f, 0.6f);
    const float start = random_.Range(50.0f, 900.0f);
    const float end = random_.Range(50.0f, 900.0f);
    fingers_.Pinch(target.position, start, end, duration);
    AddToHistory("pinch", target.position,
                 " " + std::to_string(std::lround(start)) + " " + std::to_string(std::lround(end)) +
                     " " + FormatShort(duration));
  } else if (choice < 28) {
    duration = random_.Range(0.3f, 2.5f);
    fingers_.Press(target.position, duration);
    AddToHistory("hold", target.position, " " + FormatShort(duration), target.object);
  } else {
    Tap(target.object, target.position);
  }
  return duration;
}

void RandomHand::Tap(const engine::Ref<engine::SceneObject>& object, const glm::vec2& position) {
  fingers_.Press(position, tapSeconds);
  AddToHistory("tap", position, "", object);
}

void RandomHand::Drag(const glm::vec2& from, const glm::vec2& to) {
  fingers_.Drag(from, to, 0.3);
  AddToHistory("drag to " + std::to_string(std::lround(to.x)), from, "");
}

void RandomHand::PressBack() {
  Fingers::PressBack(tapSeconds);
  AddToHistory("back");
}

RandomHand::Target RandomHand::PickTarget() {
  if (random_.Range(0, 8) > 0) {
    const auto touchHandlers = FindTouchHandlers();
    // Try several objects, because most of them are covered or off the screen.
    for (std::size_t attempt = 0; attempt < touchHandlers.size(); ++attempt) {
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

void RandomHand::AddToHistory(const std::string& gesture, const glm::vec2& place,
                              const std::string& rest,
                              const engine::Ref<engine::SceneObject>& object) {
  const int height = engine::GetService<engine::Screen>().height;
  AddToHistory(gesture + " " + std::to_string(std::lround(place.x)) + "," +
               std::to_string(std::lround(static_cast<float>(height) - place.y)) + rest +
               (object ? "  " + object->GetParent()->GetName() + "/" + object->GetName() : ""));
}

void RandomHand::AddToHistory(const std::string& text) {
  history_.push_back(FormatShort(engine::GetService<engine::FrameTime>().preciseUnscaledTime) +
                     " s  " + text);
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
