#include "game/match/base_running.h"

#include <ranges>
#include <vector>

#include "engine/animation/animator.h"
#include "game/match/ball.h"
#include "game/match/base_play.h"
#include "game/match/batting_line_up.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"
#include "game/match/umpire.h"

namespace Game {

namespace {

constexpr float slideDistance = 5;

}  // namespace

void BaseRunning::Reset() {
  SetPosition(BatterPosition::Waiting);
  outed_ = false;
  caught_ = false;
  hitBall_ = false;
  onWalk_ = false;
}

void BaseRunning::SetPosition(BatterPosition position) {
  position_ = position;
  switch (position) {
    case Base::home:
      // The next batter is on the way to the plate. Runners who come home to score get here, too,
      // but ignore the pitches.
      player_.batting.ListenToPitches();
      break;
    case BatterPosition::Waiting:
      player_.batting.IgnorePitches();
      player_.batting.Reset();
      onWalk_ = false;
      break;
    default:
      player_.batting.IgnorePitches();
  }
}

void BaseRunning::RunTo(BatterPosition position) {
  SetPosition(position);
  player_.movement.SetDestination(player_.GetField().GetBase(position));
}

void BaseRunning::Update() {
  const FieldManager& field = player_.GetField();
  if (outed_) {
    if (player_.IsInPosition()) {
      SitOnBench();
    }
    return;
  }
  if (!player_.IsInPosition()) {
    if (!field.IsPaused()) {
      SlideWhenClose();
    }
    return;
  }
  if (player_.IsTouchingBase()) {
    onWalk_ = false;
    player_.GetAnimator().SetBool(PlayerParameter::slide, false);
  }
  if (player_.IsCurrentBatter()) {
    player_.batting.Update();
  } else if (position_ == BatterPosition::Waiting) {
    player_.GetTeam().GetLineUp().TurnPlayer(player_);
  } else if (!field.IsPaused()) {
    OnBaseReached();
  }
}

void BaseRunning::SitOnBench() {
  engine::Animator& animator = player_.GetAnimator();
  position_ = BatterPosition::Out;
  player_.GetTeam().GetLineUp().TurnPlayer(player_);
  animator.SetBool(PlayerParameter::sitting, true);
  animator.SetBool(PlayerParameter::slide, false);
}

void BaseRunning::GoToBench(int seat) {
  if (const engine::Ref<engine::Transform> bench =
          player_.GetTeam().GetLineUp().GetBenchSeat(seat)) {
    player_.movement.SetDestination(bench);
  }
}

void BaseRunning::OnBaseReached() {
  const bool hasComeHome = hitBall_ && position_ == Base::home;
  if (hasComeHome) {
    Score();
  } else if (player_.GetField().IsBallInPlay() && player_.GetBall().HasBeenHit()) {
    Advance();
  }
}

void BaseRunning::Score() {
  FieldManager& field = player_.GetField();
  const engine::Ref<Player> self(&player_);
  // Nobody has followed this hitter to the plate yet, so they have run around all bases at once.
  const bool isHomeRun = field.GetLastBatter() == self && !field.GetCurrentBatter();
  player_.GetTeam().AddScore();
  SetPosition(BatterPosition::Waiting);
  hitBall_ = false;
  player_.outfit.ShowBat(true);
  player_.GetAnimator().SetBool(PlayerParameter::slide, false);
  player_.GetTeam().GetLineUp().Enqueue(self);
  if (isHomeRun) {
    field.GetUmpire()->Announce(Umpire::Call::HomeRun, player_.IsHomeTeam());
  }
}

bool BaseRunning::CanHitBeCaught() const {
  const Ball& ball = player_.GetBall();
  return ball.IsHitInFlight() && ball.CanBeCaught() && !player_.GetField().IsHomeRun();
}

void BaseRunning::Advance() {
  if (CanHitBeCaught()) {
    // Wait, because the runner would have to go back if the ball is caught.
    return;
  }
  const TeamManager& team = player_.GetTeam();
  const engine::Ref<Player>& hitter = player_.GetField().GetLastBatter();
  const bool wasHitCaught = hitter && hitter->running.caught_;
  if (wasHitCaught && position_ != Base::third) {
    // The other runners needn't leave their bases. Only a runner on third base runs on, to score.
    return;
  }
  // If another runner is coming to this base, this runner has to leave it, however risky that is.
  const bool mustLeaveBase = team.IsPlayerOnPreviousBaseRunning(player_);
  if (!mustLeaveBase && (!team.SpaceAhead(player_) ||
                         IsFieldersBetweenNextBaseHasBall(player_.GetField(), position_))) {
    return;
  }
  RunTo(FieldPlaces::GetNextPosition(position_));
}

void BaseRunning::SlideWhenClose() {
  const FieldManager& field = player_.GetField();
  const bool isRunningToBase =
      field.IsBallInPlay() && player_.GetBall().HasBeenHit() && !player_.IsTouchingBase();
  // Fielders who can bring the ball to the base after this one can also bring it to this one.
  if (isRunningToBase && player_.movement.GetRemainingDistance() <= field.Scale(slideDistance) &&
      IsFieldersBetweenNextBaseHasBall(field, position_)) {
    player_.GetAnimator().ResetTrigger(PlayerParameter::idle);
    player_.GetAnimator().SetBool(PlayerParameter::slide, true);
  }
}

void BaseRunning::SetOut() {
  if (outed_) {
    return;
  }
  FieldManager& field = player_.GetField();
  engine::Animator& animator = player_.GetAnimator();
  outed_ = true;
  animator.SetBool(PlayerParameter::slide, false);
  if (player_.IsCurrentBatter()) {
    field.SetCurrentBatter(nullptr);
    field.SetLastBatter(nullptr);
    animator.SetBool(PlayerParameter::batting, false);
  }
  SetPosition(BatterPosition::Out);
  const int freeSeat = player_.GetTeam().GetOuted();
  GoToBench(freeSeat);
  player_.GetTeam().AddOuted();
}

void BaseRunning::Walk() {
  FieldManager& field = player_.GetField();
  // Runners can only score if this is set, even if they were walked.
  hitBall_ = true;
  onWalk_ = true;
  field.SetLastBatter(engine::Ref<Player>(&player_));
  field.SetCurrentBatter(nullptr);
  player_.outfit.ShowBat(false);
  MoveUpToWalk();
  RunTo(Base::first);
  player_.GetAnimator().SetBool(PlayerParameter::batting, false);
}

void BaseRunning::MoveUpToWalk() {
  std::vector<engine::Ref<Player>> runnersToMove;
  for (const BatterPosition base : {Base::first, Base::second, Base::third}) {
    const engine::Ref<Player> runner = player_.GetTeam().GetPlayer(base, TeamManager::Runner::Any);
    if (!runner) {
      // Runners beyond a free base can stay.
      break;
    }
    runnersToMove.push_back(runner);
  }
  // The runner who is closest to home goes first.
  for (const engine::Ref<Player>& runner : runnersToMove | std::views::reverse) {
    runner->running.RunTo(FieldPlaces::GetNextPosition(runner->running.GetPosition()));
  }
}

}  // namespace Game
