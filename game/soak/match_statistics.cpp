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
  const TeamManager& batting = field_->GetBattingTeam();
  for (const engine::Ref<Player>& player : batting.GetPlayers()) {
    PlayerState& before = previousStates_[player->GetInstanceId()];
    const BaseRunning& running = player->running;
    const PlayerState now{
        running.GetPosition(), running.HasHitBall(), running.IsOut(),
        running.IsRunner() &&
            (before.hasReachedBase || running.GetPosition() > BatterPosition::SecondBase ||
             (player->IsTouchingBase() && player->IsInPosition()))};
    if (field_->IsInGame()) {
      if (before.hasHit && !now.hasHit && !now.isOut &&
          before.position == BatterPosition::FirstBase &&
          // When the match is paused, runners leave the field without scoring. The pause after the
          // last out is an exception: a runner may have scored in the frame in which the pause
          // began.
          (!field_->IsPaused() || batting.GetOuted() == outsForChange)) {
        ++runs_[batting.IsHome() ? 0 : 1];
        Count(Event::Run);
        if (field_->GetLastBatter() == player && !field_->GetCurrentBatter()) {
          Count(Event::HomeRun);
        }
      }
      if (!before.hasReachedBase && now.hasReachedBase && !before.hasWalked) {
        // It is not a hit if the batter is only safe because another runner was put out instead.
        Count(wasRunnerOut_ ? Event::FieldersChoice : Event::Hit);
      }
      if (!before.hasHit && now.hasHit && running.IsOnWalk()) {
        Count(Event::Walk);
      }
      if (!before.isOut && now.isOut) {
        if (!before.hasHit && !now.hasHit) {
          Count(Event::StrikeOut);
        } else if (!field_->GetBall()->HasBounced() && field_->GetLastBatter() == player) {
          Count(Event::FlyOut);
        } else {
          Count(Event::BaseOut);
          wasRunnerOut_ = true;
        }
      }
    }
    const bool hasWalked = now.hasHit && (before.hasWalked || running.IsOnWalk());
    before = now;
    before.hasWalked = hasWalked;
  }
  if (field_->IsReplacingFoulBall() && !wasFouled_) {
    Count(Event::Foul);
  }
  wasFouled_ = field_->IsReplacingFoulBall();
  const bool fieldersOverlap = DoFieldersOverlap();
  if (fieldersOverlap && !didFieldersOverlap_) {
    Count(Event::FieldersOverlap);
  }
  didFieldersOverlap_ = fieldersOverlap;
}

bool MatchStatistics::DoFieldersOverlap() const {
  const Ball& ball = *field_->GetBall();
  if (!field_->IsBallInPlay() || !ball.HasBeenHit() || ball.IsHeld()) {
    return false;
  }
  std::vector<glm::vec3> near;
  for (const engine::Ref<Player>& player : field_->GetFieldingTeam().GetPlayers()) {
    const glm::vec3 position = player->GetPosition();
    if (!ball.InRange(position, reach)) {
      continue;
    }
    if (std::any_of(near.begin(), near.end(), [&position](const glm::vec3& other) {
          return glm::distance(position, other) < playerWidth;
        })) {
      return true;
    }
    near.push_back(position);
  }
  return false;
}

std::string MatchStatistics::Describe() const {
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
