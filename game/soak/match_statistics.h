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
class Player;
}  // namespace Game

namespace Game::Soak {

// Counts runs, hits, outs and more by watching the team members on the field. Doesn't use the
// match's own score, so that the two scores can be compared.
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
    FieldersOverlap,
  };

  void Begin(const engine::Ref<FieldManager>& field);
  // Call this after each frame.
  void Update();

  // The runs in the current match: those of the home team, then those of the opponent.
  const std::array<int, 2>& GetRuns() const { return runs_; }
  int GetCount(Event event) const { return counts_[static_cast<std::size_t>(event)]; }
  // Resets the counts of the current match. Describe only includes a match after FinishMatch.
  void StartMatch();
  void FinishMatch();
  // Returns the average numbers of runs, hits and other events per finished match, as text.
  std::string Describe() const;

 private:
  struct PlayerState {
    BatterPosition position{};
    bool hasHit = false;
    bool isOut = false;
    bool hasReachedBase = false;
    bool hasWalked = false;
  };

  static PlayerState GetState(const Player& player, const PlayerState& before);
  // Counts what has happened to a team member of the batting team since the last frame.
  void CountChanges(const engine::Ref<Player>& player, const PlayerState& before,
                    const PlayerState& now);
  bool HasScored(const PlayerState& before, const PlayerState& now) const;
  Event GetKindOfOut(const engine::Ref<Player>& player, const PlayerState& before,
                     const PlayerState& now) const;
  void Count(Event event) { ++counts_[static_cast<std::size_t>(event)]; }
  // Whether two fielders stand inside each other next to a loose ball.
  bool DoFieldersOverlap() const;

  engine::Ref<FieldManager> field_;
  // The key is the team member's instance ID.
  std::map<std::int32_t, PlayerState> previousStates_;
  std::array<int, 2> runs_{};
  using Counts = std::array<int, static_cast<std::size_t>(Event::FieldersOverlap) + 1>;
  Counts counts_{};
  Counts finishedCounts_{};
  int matches_ = 0;
  bool wasFouled_ = false;
  // Whether a runner has been put out since the last pitch.
  bool wasRunnerOut_ = false;
  bool didFieldersOverlap_ = false;
  engine::Subscription pitches_;
};

}  // namespace Game::Soak
