/*
 * Decides afresh in each frame what the pitcher does next. Update looks at who has the ball and
 * whether it is in play, and then picks one step: pitch, catch, finish the play or wait. Pitch
 * only starts the wind-up; the ball leaves the hand later, when the animation calls
 * ReleasePitchedBall. The field's ball-in-play flag links the steps: PitchWhenReady sets it, and
 * FinishPlay clears it once there is no throw to make, which leads back to the next pitch.
 */
#include "game/match/pitching.h"

#include "engine/animation/animator.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "game/club/idle_economy.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/idle_game.h"
#include "game/idle/match_switches.h"
#include "game/match/ball.h"
#include "game/match/base_play.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"

namespace Game {

namespace {

// In seconds, at normal game speed.
constexpr float timeBetweenPitches = 7;

}  // namespace

void Pitching::Update(float seconds) {
  FieldManager& field = player_.GetField();
  BallHandling& hands = player_.hands;
  if (field.IsPaused()) {
    return;
  }
  const bool hasBall = hands.HasBall();
  if (!field.IsBallInPlay() && hasBall) {
    PitchWhenReady();
  } else if (!hands.HasJustThrown() && !hands.IsThrowing() && hands.IsBallAtGlove()) {
    // HasJustThrown keeps the pitcher from catching a ball that is only just leaving their hand. A
    // ball caught here is used in a later frame, because hasBall was read before.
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
  // The timer isn't scaled, so the wait is divided by the game speed instead: at speed 2, the next
  // pitch may come after 7 / 2 = 3.5 seconds.
  if (!field.GetCurrentBatter() || player_.hands.IsThrowing() ||
      timeSinceLastPitch_ < timeBetweenPitches / player_.GetSwitches().GetGameSpeed()) {
    return;
  }
  if (!field.TeamsInPosition()) {
    player_.GetTeam().SendTeamToPosition();
    return;
  }
  // Pending changes of the home fielders go first. All checks then run again in a later frame,
  // since the fielders may have to walk.
  if (player_.IsHomeTeam() && field.GetHomeTeam()->HasPositionsToUpdate()) {
    field.GetHomeTeam()->UpdateFielderPositions();
    return;
  }
  const engine::Ref<engine::Transform>& mound = player_.GetBasePosition();
  // IsInPosition refers to the last destination, which may not be the mound, so the distance is
  // checked too.
  const bool isAtMound =
      player_.IsInPosition() &&
      glm::distance(player_.GetPosition(), mound->GetPosition()) <= player_.hands.GetCatchRange();
  if (!isAtMound) {
    player_.movement.SetDestination(mound);
    return;
  }
  field.SetBallInPlay(true);
  Pitch();
  timeSinceLastPitch_ = 0;
}

void Pitching::Pitch() {
  engine::Animator& animator = player_.GetAnimator();
  // A trigger stays set until a transition uses it, so one left from an earlier pitch could cut
  // this wind-up short.
  animator.ResetTrigger(PlayerParameter::releaseBall);
  animator.SetBool(PlayerParameter::catchReady, false);
  player_.GetBall().BeginPlay();
  player_.hands.WindUp(player_.GetTeam().GetPlayer(FieldPosition::Catcher));
  // The animation calls ThrowPitchEvent and ReleasePitchedBall.
  animator.SetTrigger(PlayerParameter::pitch);
  // Decided once per pitch and kept, so that the batter and ReleasePitchedBall get the same
  // answer.
  missesStrikeZone_ = engine::GetService<engine::Random>().GetValue() <= GetMissChance();
}

float Pitching::GetMissChance() const {
  const MatchSwitches& switches = player_.GetSwitches();
  if (switches.IsUsingDebugBallChance()) {
    return switches.GetDebugBallChance();
  }
  const MetaDataStorageIdleGameGlobals& globals = *player_.GetEconomy().tuning->GetGameGlobals();
  const float foul = globals.foulThrowBaseMultiplier;
  const float safe = globals.safeThrowBaseMultiplier;
  // Better pitching lowers the chance. With foul = 1 and safe = 3, it is 1 / 4 = 0.25 at pitching
  // 1, and 1 / 8 = 0.125 at pitching 2.
  return foul / ((foul + safe) * player_.stats.GetPitching());
}

void Pitching::ThrowPitchEvent() {
  if (player_.hands.HasBall()) {
    player_.GetBall().ThrowPitchEvent();
  }
}

void Pitching::ReleasePitchedBall() {
  // Comes before the check, so that the throw also ends when the ball or the catcher is gone.
  // PitchWhenReady does nothing while the hands are throwing.
  player_.hands.EndThrow();
  const engine::Ref<Player> catcher = player_.hands.GetReceiver();
  if (!player_.hands.HasBall() || !catcher) {
    return;
  }
  player_.GetBall().Pitch(player_.GetThrowHand()->GetPosition(),
                          catcher->GetGloveHand()->GetPosition(),
                          missesStrikeZone_ ? Ball::PitchKind::Ball : Ball::PitchKind::Strike);
  player_.hands.MarkThrown();
  player_.GetAnimator().SetTrigger(PlayerParameter::releaseBall);
}

void Pitching::FinishPlay() {
  if (const std::optional<FieldPosition> target = FindThrowTarget()) {
    player_.hands.ThrowTo(*target);
    return;
  }
  FieldManager& field = player_.GetField();
  field.SetBallInPlay(false);
  field.UpdateFieldScoreboard();
  if (player_.IsHomeTeam() && field.GetHomeTeam()->HasPositionsToUpdate()) {
    field.GetHomeTeam()->UpdateFielderPositions();
  } else {
    player_.GetTeam().SendTeamToPosition();
  }
}

std::optional<FieldPosition> Pitching::FindThrowTarget() const {
  const FieldManager& field = player_.GetField();
  // Home comes first, because the runner would score there.
  if (CheckForBatterToBase(field, FieldPosition::Catcher, Purpose::Throw)) {
    return FieldPosition::Catcher;
  }
  // The catcher always covers the plate, but basemen may be away from their bases. The pitcher lets
  // runners reach third base, and ends the play instead.
  for (const FieldPosition base : {FieldPosition::SecondBase, FieldPosition::FirstBase}) {
    if (CheckForBatterToBase(field, base, Purpose::Throw) &&
        player_.GetTeam().GetPlayer(base)->fielding.AtBase()) {
      return base;
    }
  }
  return std::nullopt;
}

void Pitching::WaitForBall() {
  const FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  // Stay in place to catch a throw.
  const bool isBusy = player_.hands.IsBusy() || IsReceivingThrow();
  if (!player_.AtFieldPosition() && !isBusy && !player_.movement.IsWalking()) {
    player_.movement.SetDestination(player_.GetBasePosition());
  } else if (IsBallLeftBehind()) {
    // Put the ball into the pitcher's hand, so that the next play can begin.
    player_.hands.GiveBall();
  } else if (field.IsBallInPlay() && ball.HasBeenHit() && !isBusy) {
    player_.movement.LookAt(ball.GetPosition());
  }
}

bool Pitching::IsReceivingThrow() const {
  const Ball& ball = player_.GetBall();
  const engine::Ref<Player> self(&player_);
  // While somebody holds the ball, their hands tell whom they are throwing to. Once it is in the
  // air, only the ball itself knows, and a ball on the floor no longer counts as a throw.
  if (const engine::Ref<Player>& thrower = ball.GetHolder()) {
    return thrower->hands.IsThrowing() && thrower->hands.GetReceiver() == self;
  }
  return ball.GetTravellingTo() == self && !ball.IsOnFloor();
}

bool Pitching::IsBallLeftBehind() const {
  const FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  return !field.IsBallInPlay() && field.TeamsInPosition() && ball.IsOnFloor() && !ball.IsHeld();
}

}  // namespace Game
