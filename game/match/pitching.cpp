#include "game/match/pitching.h"

#include "engine/animation/animator.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "game/club/idle_economy.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/match_switches.h"
#include "game/match/ball.h"
#include "game/match/base_play.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"

namespace Game {

namespace {

constexpr float timeBetweenPitches = 7;

}  // namespace

void Pitching::Update(float seconds) {
  FieldManager& field = player_.GetField();
  BallHandling& hands = player_.hands;
  if (field.IsPaused()) {
    if (player_.GetBall().GetTravellingTo() == engine::Ref<Player>(&player_) &&
        hands.IsBallAtGlove()) {
      hands.CatchBall();
    }
    return;
  }
  const bool hasBall = hands.HasBall();
  if (!field.IsBallInPlay() && hasBall) {
    PitchWhenReady();
  } else if (!hands.HasJustThrown() && !hands.IsThrowing() && hands.IsBallAtGlove()) {
    hands.CatchBall();
  } else if (hasBall && !hands.IsBusy()) {
    FinishPlay();
  } else {
    WaitForBall();
  }
  timeSinceLastPitch_ += seconds;
}

void Pitching::PitchWhenReady() {
  FieldManager& field = player_.GetField();
  if (!field.GetCurrentBatter() || player_.hands.IsThrowing() ||
      timeSinceLastPitch_ < timeBetweenPitches / player_.GetSwitches().GetGameSpeed()) {
    return;
  }
  if (!field.TeamsInPosition()) {
    player_.GetTeam().SendTeamToPosition();
  } else if (player_.IsHomeTeam() && field.GetHomeTeam()->HasPositionsToUpdate()) {
    field.GetHomeTeam()->UpdateFielderPositions();
  } else if (player_.IsInPosition() &&
             glm::distance(player_.GetPosition(), player_.GetBasePosition()->GetPosition()) <=
                 player_.hands.GetCatchRange()) {
    field.SetBallInPlay(true);
    Pitch();
    timeSinceLastPitch_ = 0;
  } else {
    player_.movement.SetDestination(player_.GetBasePosition());
  }
}

void Pitching::Pitch() {
  const MetaDataStorageIdleGameGlobals& globals = *player_.GetEconomy().tuning->GetGameGlobals();
  engine::Animator& animator = player_.GetAnimator();
  animator.ResetTrigger(PlayerParameter::releaseBall);
  animator.SetBool(PlayerParameter::catchReady, false);
  player_.GetBall().BeginPlay();
  player_.hands.WindUp(player_.GetTeam().GetPlayer(FieldPosition::Catcher));
  animator.SetTrigger(PlayerParameter::pitch);

  const float foul = globals.foulThrowBaseMultiplier;
  const float chance =
      player_.GetSwitches().IsUsingDebugBallChance()
          ? player_.GetSwitches().GetDebugBallChance()
          : foul / ((foul + globals.safeThrowBaseMultiplier) * player_.stats.GetPitching());
  foulThrow_ = engine::GetService<engine::Random>().GetValue() <= chance;
}

void Pitching::ThrowPitchEvent() {
  if (player_.hands.HasBall()) {
    player_.GetBall().ThrowPitchEvent();
  }
}

void Pitching::ReleasePitchedBall() {
  player_.hands.EndThrow();
  const engine::Ref<Player> catcher = player_.hands.GetReceiver();
  if (!player_.hands.HasBall() || !catcher) {
    return;
  }
  player_.GetBall().Pitch(player_.GetThrowHand()->GetPosition(),
                          catcher->GetGloveHand()->GetPosition(),
                          foulThrow_ ? Ball::PitchKind::Ball : Ball::PitchKind::Strike);
  player_.hands.MarkThrown();
  player_.GetAnimator().SetTrigger(PlayerParameter::releaseBall);
}

void Pitching::FinishPlay() {
  FieldManager& field = player_.GetField();
  TeamManager& team = player_.GetTeam();
  if (CheckForBatterToBase(field, FieldPosition::Catcher, Purpose::Throw)) {
    player_.hands.ThrowTo(FieldPosition::Catcher);
    return;
  }
  for (const FieldPosition base : {FieldPosition::SecondBase, FieldPosition::FirstBase}) {
    if (CheckForBatterToBase(field, base, Purpose::Throw) &&
        team.GetPlayer(base)->fielding.AtBase()) {
      player_.hands.ThrowTo(base);
      return;
    }
  }
  field.SetBallInPlay(false);
  field.UpdateFieldScoreboard();
  if (player_.IsHomeTeam() && field.GetHomeTeam()->HasPositionsToUpdate()) {
    field.GetHomeTeam()->UpdateFielderPositions();
  } else {
    team.SendTeamToPosition();
  }
}

void Pitching::WaitForBall() {
  const FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  const engine::Ref<Player> self(&player_);
  const engine::Ref<Player>& thrower = ball.GetHolder();
  // Whether somebody is throwing the ball to the pitcher, who must then stay in place.
  const bool isReceivingThrow =
      thrower ? thrower->hands.IsThrowing() && thrower->hands.GetReceiver() == self
              : ball.GetTravellingTo() == self && !ball.IsOnFloor();
  const bool isBusy = player_.hands.IsBusy() || isReceivingThrow;
  if (!player_.AtFieldPosition() && !isBusy && !player_.movement.IsWalking()) {
    player_.movement.SetDestination(player_.GetBasePosition());
  } else if (!field.IsBallInPlay() && !field.IsReplacingFoulBall() && field.TeamsInPosition() &&
             ball.IsOnFloor() && !ball.IsHeld() && !player_.GetTeam().IsPickingUpBall() &&
             !player_.InZone(ball.GetPosition())) {
    // Put the ball into the pitcher's hand, so that the next play can begin. Pitchers only fetch
    // balls from their own zone.
    player_.hands.GiveBall();
  } else if (field.IsBallInPlay() && ball.HasBeenHit() && !isBusy) {
    player_.movement.LookAt(ball.GetPosition());
  }
}

}  // namespace Game
