#pragma once

#include <cstdint>
#include <string>

#include "engine/base/event.h"
#include "game/economy/world_value.h"

namespace Game {

class AreaValues;
class EconomyHost;
class IdleKeys;
class Worlds;

// The points that pay for skills. The training area makes one after the other, up to its room, also
// while the game is closed. Never negative.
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

  // Whole seconds for a point.
  int SkillPointFrequency() const;
  // How many the training area holds.
  int MaxSkillPoints() const;

  void LogSkillPointSource(const std::string& type, const std::string& id, double amount);
  void LogSkillPointSink(const std::string& type, const std::string& id, double cost);

  // In seconds since 1970: when the last point came, or the wait for the next began. Now, when
  // nothing is stored.
  std::int64_t GetTimeOfLastSkillPoint() const;
  void SetTimeOfLastSkillPoint(std::int64_t seconds);

  struct Progress {
    int points = 0;
    std::int64_t timeOfLastPoint = 0;
  };
  // What an absence makes of it. Points above the capacity stay, but none are added to them.
  static Progress CatchUp(Progress before, std::int64_t now, int secondsAway, int frequency,
                          int capacity);
  // The seconds as measured, not only those that are paid.
  void CatchUpSkillPoints(int secondsAway);

 private:
  EconomyHost& host_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  const AreaValues& values_;
  mutable WorldValue<int> points_;
  engine::EventSource<int, int> skillPointsHasChanged_;
};

}  // namespace Game
