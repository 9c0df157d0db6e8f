#include "game/soak/match_statistics.h"

#include <algorithm>

#include "engine/text/culture.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/match_rules.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"

namespace Game::Soak {

namespace {

// The approximate width of a team member, and the distance from which they bend down for the ball.
constexpr float playerWidth = 0.6f;
constexpr float reach = 1.2f;

}  // namespace

void MatchStatistics::Begin(const engine::Ref<FieldManager>& field) {
  field_ = field;
  pitches_ = field->GetBall()->BallPitched().Subscribe([this] {
    Count(Event::Pitch);
    wasRunnerOut_ = false;
  });
}

void MatchStatistics::StartMatch() {
  runs_ = {};
  counts_ = {};
  previousStates_.clear();
}

void MatchStatistics::FinishMatch() {
  ++matches_;
  for (std::size_t event = 0; event < counts_.size(); ++event) {
    finishedCounts_[event] += counts_[event];
  }
}

void MatchStatistics::Update() {
  for (const engine::Ref<Player>& player : field_->GetBattingTeam().GetPlayers()) {
    PlayerState& before = previousStates_[player->GetInstanceId()];
    const PlayerState now = GetState(*player, before);
    if (field_->IsInGame()) {
      CountChanges(player, before, now);
    }
    before = now;
  }
  const bool isFoul = field_->IsReplacingFoulBall();
  if (isFoul && !wasFouled_) {
    Count(Event::Foul);
  }
  wasFouled_ = isFoul;
  const bool fieldersOverlap = DoFieldersOverlap();
  if (fieldersOverlap && !didFieldersOverlap_) {
    Count(Event::FieldersOverlap);
  }
  didFieldersOverlap_ = fieldersOverlap;
}

MatchStatistics::PlayerState MatchStatistics::GetState(const Player& player,
                                                       const PlayerState& before) {
  const BaseRunning& running = player.running;
  // A batter is safe once they touch first base. Later, they may leave it again.
  const bool isBeyondFirstBase = running.GetPosition() > Base::first;
  const bool isOnBase = player.IsTouchingBase() && player.IsInPosition();
  return {
      .position = running.GetPosition(),
      .hasHit = running.HasHitBall(),
      .isOut = running.IsOut(),
      .hasReachedBase =
          running.IsRunner() && (before.hasReachedBase || isBeyondFirstBase || isOnBase),
      .hasWalked = running.HasHitBall() && (before.hasWalked || running.IsOnWalk()),
  };
}

void MatchStatistics::CountChanges(const engine::Ref<Player>& player, const PlayerState& before,
                                   const PlayerState& now) {
  if (HasScored(before, now)) {
    ++runs_[player->IsHomeTeam() ? 0 : 1];
    Count(Event::Run);
    // It is a home run if the batter scores before the next one comes up.
    if (field_->GetLastBatter() == player && !field_->GetCurrentBatter()) {
      Count(Event::HomeRun);
    }
  }
  const bool hasJustReachedBase = !before.hasReachedBase && now.hasReachedBase;
  if (hasJustReachedBase && !before.hasWalked) {
    // It is not a hit if the batter is only safe because another runner was put out instead.
    Count(wasRunnerOut_ ? Event::FieldersChoice : Event::Hit);
  }
  const bool hasStartedToRun = !before.hasHit && now.hasHit;
  if (hasStartedToRun && player->running.IsOnWalk()) {
    Count(Event::Walk);
  }
  if (!before.isOut && now.isOut) {
    const Event out = GetKindOfOut(player, before, now);
    Count(out);
    wasRunnerOut_ = wasRunnerOut_ || out == Event::BaseOut;
  }
}

bool MatchStatistics::HasScored(const PlayerState& before, const PlayerState& now) const {
  const bool hasFinishedRun = before.hasHit && !now.hasHit && !now.isOut;
  if (!hasFinishedRun || before.position != Base::home) {
    return false;
  }
  // When the match is paused, runners leave the field without scoring. The pause after the last out
  // is an exception: a runner may have scored in the frame in which the pause began.
  return !field_->IsPaused() || field_->GetBattingTeam().GetOuted() == outsForChange;
}

MatchStatistics::Event MatchStatistics::GetKindOfOut(const engine::Ref<Player>& player,
                                                     const PlayerState& before,
                                                     const PlayerState& now) const {
  if (!before.hasHit && !now.hasHit) {
    return Event::StrikeOut;
  }
  const bool wasCaught = !field_->GetBall()->HasBounced() && field_->GetLastBatter() == player;
  return wasCaught ? Event::FlyOut : Event::BaseOut;
}

bool MatchStatistics::DoFieldersOverlap() const {
  const Ball& ball = *field_->GetBall();
  if (!field_->IsBallInPlay() || !ball.HasBeenHit() || ball.IsHeld()) {
    return false;
  }
  std::vector<glm::vec3> fieldersNearBall;
  for (const engine::Ref<Player>& player : field_->GetFieldingTeam().GetPlayers()) {
    const glm::vec3 position = player->GetPosition();
    if (!ball.InRange(position, reach)) {
      continue;
    }
    for (const glm::vec3& other : fieldersNearBall) {
      if (glm::distance(position, other) < playerWidth) {
        return true;
      }
    }
    fieldersNearBall.push_back(position);
  }
  return false;
}

std::string MatchStatistics::Describe() const {
  // In the order of Event.
  static constexpr std::array<const char*, std::tuple_size_v<Counts>> names{
      "runs",  "hits",        "home runs",       "fielder's choices",
      "walks", "strike-outs", "fly-outs",        "outs at bases",
      "fouls", "pitches",     "fielder overlaps"};
  std::string text;
  for (std::size_t event = 0; event < names.size(); ++event) {
    const double mean = static_cast<double>(finishedCounts_[event]) / matches_;
    text += std::string("  ") + names[event] + " " +
            engine::Culture::GetInvariant().FormatNumber(mean, "0.00");
  }
  return text;
}

}  // namespace Game::Soak
