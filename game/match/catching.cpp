#include "game/match/catching.h"

#include "engine/animation/animator.h"
#include "game/match/ball.h"
#include "game/match/base_play.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"

namespace Game {

void Catching::Update() {
  const FieldManager& field = player_.GetField();
  BallHandling& hands = player_.hands;
  Crouch();
  if (field.IsPaused()) {
    hands.ReturnBall();
    return;
  }
  const bool isBusy = hands.IsBusy() || hands.HasJustThrown();
  if (!hands.HasBall() && !hands.HasJustThrown() && !hands.IsThrowing() && hands.IsBallAtGlove()) {
    if (hands.CatchBall()) {
      HandleCaughtBall();
      player_.GetBall().SetBeenPitched(false);
    }
  } else if (hands.HasBall() && !isBusy) {
    ReturnBall();
  } else if (!CoverHome()) {
    ReturnToPosition();
  }
  TakePassedBall();
}

void Catching::Crouch() {
  const bool crouches = player_.IsInPosition() && !player_.hands.HasBall() &&
                        player_.GetBall().GetTravellingTo() != engine::Ref<Player>(&player_) &&
                        !player_.movement.IsWalking();
  player_.GetAnimator().SetBool(PlayerParameter::catcher, crouches);
  if (crouches) {
    player_.movement.LookAt(player_.GetField().GetFieldPosition(FieldPosition::Pitcher));
  }
}

void Catching::HandleCaughtBall() {
  FieldManager& field = player_.GetField();
  if (CheckForBatterToBase(field, FieldPosition::Catcher, Purpose::Tag)) {
    if (player_.IsTouchingBase()) {
      TagRunner();
    } else {
      player_.GetAnimator().SetBool(PlayerParameter::catcher, false);
      player_.movement.SetDestination(player_.GetBasePosition());
    }
    return;
  }
  const Ball& ball = player_.GetBall();
  const engine::Ref<Player> batter = field.GetCurrentBatter();
  if (!batter || !ball.HasBeenPitched() || ball.HasBeenHit()) {
    return;
  }
  if (!player_.GetTeam().GetPlayer(FieldPosition::Pitcher)->pitching.MissesStrikeZone()) {
    batter->batting.Strike();
  } else if (field.FoulThrow()) {
    batter->running.Walk();
  }
}

bool Catching::TagRunner() {
  if (!player_.IsTouchingBase() || !CheckForOut(player_.GetField(), FieldPosition::Catcher)) {
    return false;
  }
  if (player_.IsHomeTeam()) {
    player_.GetAnimator().SetTrigger(PlayerParameter::coinExplosion);
    player_.GetField().ProcessCatchOutBonus();
  }
  return true;
}

void Catching::ReturnBall() {
  FieldManager& field = player_.GetField();
  TagRunner();
  const bool wasHit = player_.GetBall().HasBeenHit();
  if (wasHit && CheckForBatterToBase(field, FieldPosition::FirstBase, Purpose::Throw)) {
    player_.hands.ThrowTo(FieldPosition::FirstBase);
    return;
  }
  player_.hands.ThrowTo(FieldPosition::Pitcher);
  if (!wasHit && player_.hands.IsThrowing()) {
    field.SetBallInPlay(false);
    field.UpdateFieldScoreboard();
  }
}

void Catching::ReturnToPosition() {
  const FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  const bool isGoingForBall = player_.InZone(ball.GetPosition()) && !ball.IsHeld() &&
                              ball.HasBeenHit() && !field.IsReplacingFoulBall();
  if (!isGoingForBall && !player_.AtFieldPosition() && !player_.hands.IsBusy() &&
      !player_.GetAnimator().GetBool(PlayerParameter::catchReady)) {
    player_.GetAnimator().SetBool(PlayerParameter::catcher, false);
    player_.movement.SetDestination(player_.GetBasePosition());
  }
}

bool Catching::CoverHome() {
  const FieldManager& field = player_.GetField();
  engine::Animator& animator = player_.GetAnimator();
  if (!field.IsBallInPlay() || !player_.GetBall().HasBeenHit() ||
      !CheckForBatterToBase(field, FieldPosition::Catcher, Purpose::Throw) ||
      animator.GetBool(PlayerParameter::catchReady) || player_.hands.IsBusy()) {
    return false;
  }
  animator.SetBool(PlayerParameter::catcher, false);
  player_.movement.SetDestination(field.GetPlateCoverPosition());
  return true;
}

void Catching::TakePassedBall() {
  Ball& ball = player_.GetBall();
  if (ball.IsOnFloor() && !ball.IsHeld() && !player_.hands.IsThrowing() &&
      !player_.InZone(ball.GetPosition()) &&
      player_.GetField().GetDistanceBehindCatcher(ball.GetPosition()) > 0) {
    player_.GetAnimator().SetBool(PlayerParameter::catcher, false);
    player_.hands.GiveBall();
    ball.SetBeenPitched(false);
  }
}

}  // namespace Game
