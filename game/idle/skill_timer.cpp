#include "game/idle/skill_timer.h"

#include <algorithm>
#include <cstdint>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/scene/frame_time.h"
#include "engine/text/numbers.h"
#include "game/club/skill_points.h"
#include "game/idle/boosts.h"
#include "game/idle/match_hud.h"

namespace Game {

namespace {

double GetSkillTimerNow() {
  return engine::GetService<engine::Clock>().GetUtcNow().ToUnixSeconds();
}

}  // namespace

void SkillTimer::Load() {
  const double timeSinceLastPoint =
      GetSkillTimerNow() - static_cast<double>(points_.GetTimeOfLastSkillPoint());
  // The time is negative if the player has set the clock back.
  time_ = static_cast<float>(std::max(timeSinceLastPoint, 0.0));
}

void SkillTimer::Save() const {
  // Load calculates `time_` from the saved start time. Boosts make `time_` run faster than the
  // clock, so save the start time that leads to the current `time_`, not the real one.
  points_.SetTimeOfLastSkillPoint(engine::SaturatingCast<std::int64_t>(GetSkillTimerNow()) -
                                  static_cast<int>(time_));
}

void SkillTimer::Run() {
  const int secondsPerPoint = points_.SkillPointFrequency();
  if (points_.GetSkillPoints() >= points_.MaxSkillPoints()) {
    // The next skill point only begins when the player has spent one.
    hud_.SetSkillsTimer(secondsPerPoint);
    time_ = 0;
    return;
  }
  if (time_ >= static_cast<float>(secondsPerPoint)) {
    points_.SetSkillPoints(points_.GetSkillPoints() + 1);
    time_ = 0;
  }
  // Save the start time, so that the player keeps their progress if the game is killed.
  const bool hasJustStarted = time_ == 0;
  if (hasJustStarted) {
    Save();
  }
  time_ += engine::GetService<engine::FrameTime>().deltaTime * boosts_.GetSkillTimeMultiplier();
  hud_.SetSkillsTimer(std::max(secondsPerPoint - static_cast<int>(time_), 0));
}

}  // namespace Game
