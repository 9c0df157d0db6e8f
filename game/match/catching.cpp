/*
 * Runs the catcher's turn in each frame: first the pose, then the ball, then the feet. A catch
 * leads to a tag, a walk to the base or a call on the pitch, and a held ball is thrown on in a
 * later frame. The ball's pitched and hit flags, shared with the rest of the match, decide which
 * of these happens. While the field is paused, only the pose is updated.
 */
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
    return;
  }
  // HasJustThrown blocks both actions, so a ball that has just left the hand isn't caught again at
  // the glove.
  const bool canCatch = !hands.HasBall() && !hands.HasJustThrown() && !hands.IsThrowing();
  const bool canThrow = hands.HasBall() && !hands.HasJustThrown() && !hands.IsBusy();
  if (canCatch && hands.IsBallAtGlove()) {
    if (hands.CatchBall()) {
      HandleCaughtBall();
      // Only reset this now, because HandleCaughtBall has to know whether this was a pitch.
      player_.GetBall().SetBeenPitched(false);
    }
  } else if (canThrow) {
    PlayHeldBall();
  }
  if (MustCoverHome()) {
    CoverHome();
  } else {
    ReturnToPosition();
    TakePassedBall();
  }
}

void Catching::Crouch() {
  // The catcher also stands up for a ball that is on its way to them.
  const bool crouches = player_.IsInPosition() && !player_.hands.HasBall() &&
                        player_.GetBall().GetTravellingTo() != engine::Ref<Player>(&player_) &&
                        !player_.movement.IsWalking();
  player_.GetAnimator().SetBool(PlayerParameter::catcher, crouches);
  if (crouches) {
    player_.movement.LookAt(player_.GetField().GetFieldPosition(FieldPosition::Pitcher));
  }
}

void Catching::HandleCaughtBall() {
  const Ball& ball = player_.GetBall();
  if (CheckForBatterToBase(player_.GetField(), FieldPosition::Catcher, Purpose::Tag)) {
    if (player_.IsTouchingBase()) {
      TagRunner();
    } else {
      player_.GetAnimator().SetBool(PlayerParameter::catcher, false);
      player_.movement.SetDestination(player_.GetBasePosition());
    }
  } else if (ball.HasBeenPitched() && !ball.HasBeenHit()) {
    // Update clears the pitched flag after this, so one pitch can't be counted twice.
    CountPitch();
  }
}

void Catching::CountPitch() {
  FieldManager& field = player_.GetField();
  const engine::Ref<Player> batter = field.GetCurrentBatter();
  const engine::Ref<Player> pitcher = player_.GetTeam().GetPlayer(FieldPosition::Pitcher);
  if (!batter || !pitcher) {
    return;
  }
  if (!pitcher->pitching.MissesStrikeZone()) {
    batter->batting.Strike();
    return;
  }
  // FoulThrow raises the count itself, so call it once per pitch. It returns true when the count
  // reaches ballsForWalk, and then starts again from 0.
  const bool isWalk = field.FoulThrow();
  if (isWalk) {
    batter->running.Walk();
  }
}

void Catching::TagRunner() {
  // PlayHeldBall calls this without knowing where the catcher stands, so the base is checked here.
  if (!player_.IsTouchingBase() || !CheckForOut(player_.GetField(), FieldPosition::Catcher)) {
    return;
  }
  if (player_.IsHomeTeam()) {
    player_.GetAnimator().SetTrigger(PlayerParameter::coinExplosion);
    player_.GetField().ProcessCatchOutBonus();
  }
}

void Catching::PlayHeldBall() {
  FieldManager& field = player_.GetField();
  // Try the tag before either throw, while the catcher still has the ball.
  TagRunner();
  const bool wasHit = player_.GetBall().HasBeenHit();
  if (wasHit && CheckForBatterToBase(field, FieldPosition::FirstBase, Purpose::Throw)) {
    // Try to put out the hitter.
    player_.hands.ThrowTo(FieldPosition::FirstBase);
    return;
  }
  player_.hands.ThrowTo(FieldPosition::Pitcher);
  if (!wasHit) {
    // Without a hit, the play is over as soon as the catcher has the ball.
    field.SetBallInPlay(false);
    field.UpdateFieldScoreboard();
  }
}

void Catching::ReturnToPosition() {
  const FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  // Don't call the catcher back from a loose hit ball in their own zone, unless it is a foul ball
  // that is about to be replaced.
  const bool isGoingForBall = player_.InZone(ball.GetPosition()) && !ball.IsHeld() &&
                              ball.HasBeenHit() && !field.IsReplacingFoulBall();
  if (!isGoingForBall && !player_.AtFieldPosition() && !player_.hands.HasBall() &&
      !player_.hands.IsBusy() && !player_.GetAnimator().GetBool(PlayerParameter::catchReady)) {
    // Leave the crouch before walking. Crouch switches it on again when the catcher is back in
    // position and stands still.
    player_.GetAnimator().SetBool(PlayerParameter::catcher, false);
    player_.movement.SetDestination(player_.GetBasePosition());
  }
}

bool Catching::MustCoverHome() const {
  const FieldManager& field = player_.GetField();
  // The catcher can run while the ball glides into the glove, but must stand still to throw the
  // ball or to pick it up.
  const bool canRun = player_.hands.IsCatching() || !player_.hands.IsBusy();
  return canRun && field.IsBallInPlay() && player_.GetBall().HasBeenHit() &&
         CheckForBatterToBase(field, FieldPosition::Catcher, Purpose::Throw) &&
         !player_.GetAnimator().GetBool(PlayerParameter::catchReady);
}

void Catching::CoverHome() {
  player_.GetAnimator().SetBool(PlayerParameter::catcher, false);
  // Update skips ReturnToPosition in these frames, because it could replace this destination with
  // the usual place.
  player_.movement.SetDestination(player_.GetField().GetPlateCoverPosition());
}

void Catching::TakePassedBall() {
  Ball& ball = player_.GetBall();
  // The catcher walks to a ball in their own zone instead.
  if (ball.IsOnFloor() && !ball.IsHeld() && !player_.hands.IsThrowing() &&
      !player_.InZone(ball.GetPosition()) &&
      player_.GetField().GetDistanceBehindCatcher(ball.GetPosition()) > 0) {
    player_.GetAnimator().SetBool(PlayerParameter::catcher, false);
    // Give the ball to the catcher, wherever it lies.
    player_.hands.GiveBall();
    // GiveBall bypasses HandleCaughtBall, so CountPitch doesn't run for this ball. Without the
    // reset, a later catch could still count it as a pitch.
    ball.SetBeenPitched(false);
  }
}

}  // namespace Game
