#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/enums.h"

namespace Game {
class FieldManager;
}

namespace Game::Soak {

// Keeps the book of the matches by watching the players, apart from the score that the match keeps.
class MatchStatistics {
 public:
  enum class Event {
    Run,
    Hit,
    HomeRun,
    FieldersChoice,
    Walk,
    StrikeOut,
    FlyOut,
    BaseOut,
    Foul,
    Pitch,
    Crowd,
  };

  void Begin(const engine::Ref<FieldManager>& field);
  // After each frame.
  void Watch();

  // Of the present match: the home side's, then the opponent's.
  const std::array<int, 2>& GetRuns() const { return runs_; }
  int GetCount(Event event) const { return counts_[static_cast<std::size_t>(event)]; }
  // What has been counted since the last finished match is forgotten.
  void StartMatch();
  void FinishMatch();
  // The means of all finished matches.
  std::string Describe() const;

 private:
  struct Seen {
    BatterPosition position{};
    bool hasHit = false;
    bool isOut = false;
    bool hasReachedBase = false;
    bool hasWalked = false;
  };

  void Count(Event event) { ++counts_[static_cast<std::size_t>(event)]; }
  // Two fielders stand in each other at a ball that lies free.
  bool IsCrowded() const;

  engine::Ref<FieldManager> field_;
  // By the players' instance numbers.
  std::map<std::int32_t, Seen> seen_;
  std::array<int, 2> runs_{};
  using Counts = std::array<int, static_cast<std::size_t>(Event::Crowd) + 1>;
  Counts counts_{};
  Counts finished_{};
  int matches_ = 0;
  bool wasFouled_ = false;
  // Since the last pitch.
  bool wasRunnerOut_ = false;
  bool wasCrowded_ = false;
  engine::Subscription pitches_;
};

}  // namespace Game::Soak
