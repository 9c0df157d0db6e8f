#include "game/soak/match_statistics.h"

#include "engine/text/culture.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"

namespace Game::Soak {

namespace {

constexpr int outsOfHalf = 3;

}  // namespace

void MatchStatistics::Begin(const engine::Ref<FieldManager>& field) {
  field_ = field;
  pitches_ = field->GetBall()->BallPitched().Subscribe([this] { ++counts_.pitches; });
}

void MatchStatistics::StartMatch() {
  runs_ = {};
  seen_.clear();
}

void MatchStatistics::Watch() {
  const TeamManager& batting = field_->GetBattingTeam();
  for (const engine::Ref<Player>& player : batting.GetPlayers()) {
    Seen& before = seen_[player->GetInstanceId()];
    const BaseRunning& running = player->running;
    const Seen now{running.GetPosition(), running.HasHitBall(), running.IsOut(),
                   running.HasHitBall() && (before.hasReachedBase ||
                                            running.GetPosition() > BatterPosition::SecondBase ||
                                            (player->IsTouchingBase() && player->IsInPosition()))};
    if (field_->IsInGame()) {
      if (before.hasHit && !now.hasHit && !now.isOut &&
          before.position == BatterPosition::FirstBase &&
          // Held play sends everybody back without a run, but the last out may follow one at once.
          (!field_->IsPaused() || batting.GetOuted() == outsOfHalf)) {
        ++runs_[batting.IsHome() ? 0 : 1];
        ++counts_.runs;
        counts_.homeRuns +=
            field_->GetLastBatter() == player && !field_->GetCurrentBatter() ? 1 : 0;
      }
      if (!before.hasReachedBase && now.hasReachedBase && !before.hasWalked) {
        ++counts_.hits;
      }
      if (!before.hasHit && now.hasHit && running.IsOnWalk()) {
        ++counts_.walks;
      }
      if (!before.isOut && now.isOut) {
        if (!before.hasHit && !now.hasHit) {
          ++counts_.strikeOuts;
        } else if (!field_->GetBall()->HasBounced()) {
          ++counts_.flyOuts;
        } else {
          ++counts_.baseOuts;
        }
      }
    }
    const bool hasWalked = now.hasHit && (before.hasWalked || running.IsOnWalk());
    before = now;
    before.hasWalked = hasWalked;
  }
  if (field_->IsCurrentBallFouled() && !wasFouled_) {
    ++counts_.fouls;
  }
  wasFouled_ = field_->IsCurrentBallFouled();
}

std::string MatchStatistics::Describe(int matches) const {
  std::string text;
  const auto add = [&](const char* name, int count) {
    text +=
        std::string("  ") + name + " " +
        engine::Culture::GetInvariant().FormatNumber(static_cast<double>(count) / matches, "0.00");
  };
  add("runs", counts_.runs);
  add("hits", counts_.hits);
  add("home runs", counts_.homeRuns);
  add("walks", counts_.walks);
  add("strike-outs", counts_.strikeOuts);
  add("fly-outs", counts_.flyOuts);
  add("outs at bases", counts_.baseOuts);
  add("fouls", counts_.fouls);
  add("pitches", counts_.pitches);
  return text;
}

}  // namespace Game::Soak
