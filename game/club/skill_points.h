#pragma once

#include <cstdint>
#include <string>

#include "engine/base/event.h"
#include "game/economy/cached_world_value.h"

namespace Game {

class AreaValues;
class EconomyHost;
class IdleKeys;
class Worlds;

// Skill points, which the player spends on better skills. The training area produces them over
// time, up to its capacity, even while the game is closed. The number of points is never negative.
class SkillPoints {
 public:
  SkillPoints(EconomyHost& host, const IdleKeys& keys, const Worlds& worlds,
              const AreaValues& values)
      : host_(host), keys_(keys), worlds_(worlds), values_(values) {}
  SkillPoints(const SkillPoints&) = delete;
  SkillPoints& operator=(const SkillPoints&) = delete;

  int GetSkillPoints() const;
  void SetSkillPoints(int points);
  engine::Event<int, int>& SkillPointsHasChanged() { return skillPointsHasChanged_; }
  int GetStartingSkillPoints(int /*world*/) const { return 0; }

  // How long it takes to produce a point, in whole seconds.
  int SkillPointFrequency() const;
  // How many points the training area can hold.
  int MaxSkillPoints() const;
  // The player's skill points and their maximum, such as "7/10". Without the maximum, players who
  // can't hold any more points would still wait for them.
  std::string GetSkillPointsText() const;

  void LogSkillPointSource(const std::string& type, const std::string& id, double amount);
  void LogSkillPointSink(const std::string& type, const std::string& id, double cost);

  // When the production of the current skill point began, in seconds since 1970. Returns the
  // current time if nothing is stored.
  std::int64_t GetTimeOfLastSkillPoint() const;
  void SetTimeOfLastSkillPoint(std::int64_t seconds);

  struct Progress {
    int points = 0;
    std::int64_t timeOfLastPoint = 0;
  };
  struct Production {
    int secondsPerPoint = 0;
    int capacity = 0;
  };
  // Returns the progress after an absence of `secondsAway` seconds. Only adds points up to the
  // capacity, but keeps all points that the player already has.
  static Progress CatchUp(Progress before, std::int64_t now, int secondsAway,
                          Production production);
  // Adds the skill points for an absence. Pass the full length of the absence, because the time
  // limit for offline earnings doesn't apply to skill points.
  void CatchUpSkillPoints(int secondsAway);

 private:
  EconomyHost& host_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  const AreaValues& values_;
  mutable CachedWorldValue<int> points_;
  engine::EventSource<int, int> skillPointsHasChanged_;
};

}  // namespace Game
