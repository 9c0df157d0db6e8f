#include "game/club/skill_points.h"

#include <algorithm>

#include "engine/platform/clock.h"
#include "engine/text/numbers.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/time/unix_time.h"
#include "game/economy/area_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/negative_report.h"
#include "game/economy/worlds.h"

namespace Game {

using Brumbold::maxSavedCount;
using Brumbold::Timing::FromStoredSeconds;
using Brumbold::Timing::ToStoredSeconds;

namespace {

constexpr const char* currencyName = "SkillPoints";
constexpr std::string_view timeOfLastPointKey = "IdleGameManager_TimeOfLastSkillPointEarned";

std::int64_t GetNow() {
  return engine::SaturatingCast<std::int64_t>(
      engine::GetService<engine::Clock>().GetUtcNow().ToUnixSeconds());
}

}  // namespace

int SkillPoints::GetSkillPoints() const {
  const int world = worlds_.GetWorld();
  if (const int* const cached = points_.Find(world)) {
    return *cached;
  }
  constexpr int fewestPoints = 0;
  const int saved = ReadSavedInt(host_.GetSaveGameManager(), keys_.GetSkillPointsKey(world),
                                 GetStartingSkillPoints(world), fewestPoints, maxSavedCount);
  return points_.Set(world, saved);
}

void SkillPoints::SetSkillPoints(int points) {
  const int world = worlds_.GetWorld();
  const int* const cached = points_.Find(world);
  if (cached != nullptr && *cached == points) {
    return;
  }
  // If the old number hasn't been read yet, report the new one in its place.
  const int previous = cached != nullptr ? *cached : points;
  if (points < 0) {
    ReportNegativeBalance(host_, "Skillpoints", "Skillpoints", points, previous);
    points = 0;
  }
  points_.Set(world, points);
  host_.GetSaveGameManager().SetInt(keys_.GetSkillPointsKey(world), points);
  skillPointsHasChanged_.Raise(previous, points);
}

int SkillPoints::SkillPointFrequency() const {
  return engine::SaturatingCast<int>(values_.GetAreaProcessingRate(trainingArea));
}

int SkillPoints::MaxSkillPoints() const {
  return engine::SaturatingCast<int>(values_.GetAreaCapacity(trainingArea));
}

std::string SkillPoints::GetSkillPointsText() const {
  return std::to_string(GetSkillPoints()) + "/" + std::to_string(MaxSkillPoints());
}

void SkillPoints::LogSkillPointSource(const std::string& type, const std::string& id,
                                      double amount) {
  host_.LogResourceSource(type, id, amount, currencyName);
}

void SkillPoints::LogSkillPointSink(const std::string& type, const std::string& id, double cost) {
  host_.LogResourceSink(type, id, cost, currencyName);
}

std::int64_t SkillPoints::GetTimeOfLastSkillPoint() const {
  const std::int64_t now = GetNow();
  const int stored =
      ReadSavedInt(host_.GetSaveGameManager(), timeOfLastPointKey, ToStoredSeconds(now));
  // The saved game has only 32 bits for this time, so FromStoredSeconds finds the date closest to
  // now.
  const std::int64_t timeOfLastPoint = FromStoredSeconds(stored, now);
  // If the player has set the clock back, this time can be in the future. The clock can even show a
  // date before 1970, so that `now` is negative.
  const std::int64_t latest = std::max<std::int64_t>(now, 0);
  return std::clamp<std::int64_t>(timeOfLastPoint, 0, latest);
}

void SkillPoints::SetTimeOfLastSkillPoint(std::int64_t seconds) {
  host_.GetSaveGameManager().SetInt(timeOfLastPointKey, ToStoredSeconds(seconds));
}

SkillPoints::Progress SkillPoints::CatchUp(Progress before, std::int64_t now, int secondsAway,
                                           Production production) {
  const auto& [secondsPerPoint, capacity] = production;
  std::int64_t seconds = std::max(0, secondsAway);
  std::int64_t newPoints = 0;
  // Finish the skill point that was being produced when the player left. Its production may have
  // begun long before that. For simplicity, the point uses up `secondsPerPoint` seconds of the
  // absence, even if it was almost finished.
  const std::int64_t productionTime = now - before.timeOfLastPoint;
  if (productionTime >= secondsPerPoint) {
    newPoints = 1;
    seconds = std::max<std::int64_t>(0, seconds - secondsPerPoint);
  }
  // Produce further points in the rest of the absence. `secondsPerPoint` is only 0 if the tuning
  // data is wrong.
  if (secondsPerPoint > 0) {
    newPoints += seconds / secondsPerPoint;
    seconds %= secondsPerPoint;
  }
  // If the absence was too short to finish a skill point, keep the time at which its production
  // began.
  if (newPoints == 0) {
    return {before.points, std::min(before.timeOfLastPoint, now)};
  }
  // If the player already has more points than the area can hold, they keep them.
  const std::int64_t limit = std::max(capacity, before.points);
  const std::int64_t points = std::min(before.points + newPoints, limit);
  return {static_cast<int>(points), now - seconds};
}

void SkillPoints::CatchUpSkillPoints(int secondsAway) {
  const Progress after = CatchUp(
      {.points = GetSkillPoints(), .timeOfLastPoint = GetTimeOfLastSkillPoint()}, GetNow(),
      secondsAway, {.secondsPerPoint = SkillPointFrequency(), .capacity = MaxSkillPoints()});
  SetSkillPoints(after.points);
  SetTimeOfLastSkillPoint(after.timeOfLastPoint);
}

}  // namespace Game
