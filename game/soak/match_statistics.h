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
  struct Counts {
    int runs = 0;
    int hits = 0;
    int homeRuns = 0;
    int walks = 0;
    int strikeOuts = 0;
    int flyOuts = 0;
    int baseOuts = 0;
    int fouls = 0;
    int pitches = 0;
  };

  void Begin(const engine::Ref<FieldManager>& field);
  // After each frame.
  void Watch();

  // Of the present match: the home side's, then the opponent's.
  const std::array<int, 2>& GetRuns() const { return runs_; }
  const Counts& GetCounts() const { return counts_; }
  void StartMatch();
  // The means of so many matches.
  std::string Describe(int matches) const;

 private:
  struct Seen {
    BatterPosition position{};
    bool hasHit = false;
    bool isOut = false;
    bool hasReachedBase = false;
    bool hasWalked = false;
  };

  engine::Ref<FieldManager> field_;
  // By the players' instance numbers.
  std::map<std::int32_t, Seen> seen_;
  std::array<int, 2> runs_{};
  Counts counts_;
  bool wasFouled_ = false;
  engine::Subscription pitches_;
};

}  // namespace Game::Soak
