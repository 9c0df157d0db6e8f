#include "game/match/ball_handling.h"

#include "engine/animation/animator.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/damping.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "game/club/idle_economy.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/match_switches.h"
#include "game/match/ball.h"
#include "game/match/base_play.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"

namespace Game {

namespace {

constexpr float throwDistance = 50;
constexpr float throwDelay = 0.4f;
constexpr float catchDelay = 0.7f;
constexpr float pickupTime = 0.5f;
// In seconds. No throwing animation takes this long, so a throw that isn't over by then has been
// interrupted.
constexpr float maxThrowTime = 3;

// A caught ball glides into the glove, faster and faster. The glide ends when the ball is closer
// than gloveSize, or after maxGlideTime.
constexpr float glideDamping = 0.39f;
constexpr float maxGlideTime = 0.5f;
constexpr float gloveSize = 0.35f;
constexpr float pickupHeight = 0.128f;
constexpr float pickupDamping = 0.7f;

// The chance that a fielder with catching level 0 misses a throw of the longest distance.
constexpr float longThrowMissChance = 0.12f;

constexpr float scatterPerUnit = 0.01f;

}  // namespace

void BallHandling::Setup() {
  const MetaDataStorageIdleGameGlobals& globals = *player_.GetEconomy().tuning->GetGameGlobals();
  catchRange_ = globals.baseCatchRadius;
  baseThrowRange_ = globals.baseThrowWidth;
}

engine::Ref<Player> BallHandling::Self() const {
  return engine::Ref<Player>(&player_);
}

bool BallHandling::HasBall() const {
  return player_.GetBall().GetHolder() == Self();
}

bool BallHandling::IsBallAtGlove() const {
  const Ball& ball = player_.GetBall();
  return !ball.IsHeld() && ball.InRange(player_.GetGloveHand()->GetPosition(), catchRange_);
}

void BallHandling::Update(float seconds) {
  MoveBall(seconds);
  if (HasBall()) {
    timeWithBall_ += seconds;
    canThrow_ = canThrow_ || timeWithBall_ >= throwDelay;
  }
  if (throwing_) {
    player_.movement.KeepLooking();
    timeThrowing_ += seconds;
    // An interrupted animation never calls EndThrow, so give up after a while.
    throwing_ = timeThrowing_ < maxThrowTime;
  }
  if (thrown_) {
    timeSinceThrown_ += seconds;
    thrown_ = timeSinceThrown_ < throwDelay;
  }
  if (!canCatch_) {
    timeAfterCatch_ += seconds;
    if (timeAfterCatch_ >= catchDelay ||
        (player_.GetFieldPosition() == FieldPosition::Catcher && player_.GetBall().IsHeld())) {
      timeAfterCatch_ = 0;
      canCatch_ = true;
    }
  }
}

void BallHandling::MoveBall(float seconds) {
  Ball& ball = player_.GetBall();
  const engine::Ref<engine::Transform> ballTransform = ball.GetTransform();
  // Give up the catch if the ball has been dropped, or if somebody holds it already.
  isCatching_ = isCatching_ && ball.IsHeld() && !ball.GetHolder();
  if (isCatching_) {
    const float before = timeCatchingBall_;
    timeCatchingBall_ += seconds;
    const glm::vec3 glove = player_.GetGloveHand()->GetPosition();
    ballTransform->SetPosition(
        engine::Lerp(glove, ballTransform->GetPosition(),
                     engine::GetRemainingFraction(glideDamping, before, timeCatchingBall_)));
    if (ball.InRange(glove, gloveSize) || timeCatchingBall_ >= maxGlideTime) {
      isCatching_ = false;
      HoldBall();
      player_.GetAnimator().SetBool(PlayerParameter::catchReady, false);
    }
  } else if (pickingUpBall_ && !ball.IsHeld()) {
    const glm::vec3 position = ballTransform->GetPosition();
    ballTransform->SetPosition({position.x,
                                engine::Lerp(pickupHeight, position.y,
                                             engine::GetRemainingFraction(pickupDamping, seconds)),
                                position.z});
  }
}

bool BallHandling::CanCatchNow() const {
  const Ball& ball = player_.GetBall();
  const MetaDataStorageIdleGameGlobals& globals = *player_.GetEconomy().tuning->GetGameGlobals();
  const FieldPosition position = player_.GetFieldPosition();
  const bool isCatcher = position == FieldPosition::Catcher;
  const bool wasHit = ball.HasBeenHit();

  if (wasHit && !ball.CanBeCaught() && !player_.powerUp.CanOverrideCatch()) {
    return false;
  }
  const float chance =
      ball.GetTravellingTo() == Self()
          ? 1 - longThrowMissChance * ball.GetFlightDistance() /
                    player_.GetField().Scale(throwDistance) / player_.stats.GetCatching()
          : (ball.IsOnFloor() ? globals.baseInterceptChance : globals.baseCatchChance) *
                player_.stats.GetCatching();
  const bool isLucky = engine::GetService<engine::Random>().GetValue() <= chance;
  if (!isLucky && !isCatcher && !player_.GetSwitches().GetFielderCatch()) {
    const bool ignoresLuck =
        position == FieldPosition::Pitcher &&
        !(wasHit &&
          CheckForBatterToBase(player_.GetField(), FieldPosition::Catcher, Purpose::Throw));
    if (!ignoresLuck) {
      return false;
    }
  }
  return canCatch_ && (!ball.IsOnFloor() || (isCatcher && !wasHit));
}

bool BallHandling::CatchBall() {
  if (!CanCatchNow()) {
    MissTheBall();
    return false;
  }
  CatchTheBall();
  FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  const engine::Ref<Player> hitter = field.GetLastBatter();
  if (field.IsBallInPlay() && ball.HasBeenHit() && !ball.HasBounced() &&
      player_.GetFieldPosition() != FieldPosition::Catcher && hitter && !hitter->running.IsOut()) {
    hitter->running.SetOut();
    if (player_.IsHomeTeam()) {
      player_.GetAnimator().SetTrigger(PlayerParameter::coinExplosion);
      field.ProcessCatchOutBonus();
    }
  }
  return true;
}

void BallHandling::CatchTheBall() {
  player_.GetBall().Stop();
  player_.GetBall().SetHeld();
  timeCatchingBall_ = 0;
  isCatching_ = true;
  player_.movement.StopDestination();
  player_.movement.LookAt(player_.GetBall().GetStartPosition());
}

void BallHandling::MissTheBall() {
  Ball& ball = player_.GetBall();
  player_.GetAnimator().SetBool(PlayerParameter::catchReady, false);
  if (player_.GetTeam().IsBallInZones()) {
    player_.fielding.GoForBall(ball.GetPosition());
  } else {
    timeCatchingBall_ = 0;
    isCatching_ = false;
    player_.movement.StopDestination();
    if (ball.GetTravellingTo() == Self()) {
      ball.ResetTravellingTo();
    }
  }
  canCatch_ = false;
}

void BallHandling::MoveBallToHand(const engine::Ref<engine::Transform>& hand) {
  player_.GetBall().Hold(Self(), hand);
  timeWithBall_ = 0;
  canThrow_ = false;
}

void BallHandling::HoldBall() {
  if (player_.GetTeam().IsExiting()) {
    player_.GetBall().Drop();
    return;
  }
  player_.fielding.StopWaitingForFlyBall();
  MoveBallToHand(player_.GetGloveHand());
  player_.movement.StopDestination();
  canCatch_ = false;
}

void BallHandling::GiveBall() {
  MoveBallToHand(player_.GetFieldPosition() == FieldPosition::Pitcher ? player_.GetThrowHand()
                                                                      : player_.GetGloveHand());
}

void BallHandling::SwitchCaughtHands() {
  if (HasBall()) {
    MoveBallToHand(player_.GetThrowHand());
    canCatch_ = false;
  }
}

void BallHandling::DropBall() {
  player_.GetBall().Drop();
  isCatching_ = false;
  canCatch_ = false;
  timeAfterCatch_ = 0;
}

void BallHandling::PickupBall() {
  if (!player_.GetTeam().IsPickingUpBall()) {
    player_.GetBall().Stop();
    player_.movement.SetDestination(player_.GetBall().GetPosition());
    pickingUpBall_ = true;
    player_.StartRoutine(FinishPickup());
  }
}

engine::Routine BallHandling::FinishPickup() {
  // End the wait one frame early, because the fielder only reacts to the ball in the next frame.
  co_await engine::Seconds(pickupTime - engine::GetService<engine::FrameTime>().deltaTime);
  pickingUpBall_ = false;
  if (!player_.GetTeam().IsFielding()) {
    co_return;
  }
  if (!player_.GetBall().IsHeld()) {
    HoldBall();
  }
  player_.GetAnimator().SetBool(PlayerParameter::catchReady, false);
  // Don't return to the fielding position with the ball, because it must be thrown first. Only the
  // pitcher keeps it between two plays, for the next pitch.
  if (!HasBall() || (player_.GetFieldPosition() == FieldPosition::Pitcher &&
                     !player_.GetField().IsBallInPlay())) {
    player_.movement.SetDestination(player_.GetBasePosition());
  }
}

void BallHandling::ThrowTo(FieldPosition position) {
  if (const engine::Ref<Player> receiver = player_.GetTeam().GetPlayer(position)) {
    if (IsTooFarToThrow(*receiver)) {
      player_.fielding.ClearRelay();
    }
    ThrowTo(receiver, IfTooFar::RunThere);
  }
}

bool BallHandling::IsTooFarToThrow(const Player& receiver) const {
  return glm::distance(player_.GetPosition(), receiver.GetPosition()) >
         player_.GetField().Scale(throwDistance);
}

void BallHandling::ThrowTo(const engine::Ref<Player>& receiver, IfTooFar ifTooFar) {
  player_.GetAnimator().SetBool(PlayerParameter::catchReady, false);
  if (IsTooFarToThrow(*receiver)) {
    if (ifTooFar == IfTooFar::RunThere) {
      player_.movement.SetDestination(receiver->GetPosition());
    }
    return;
  }
  if (!canThrow_ || throwing_) {
    return;
  }
  WindUp(receiver);
  throwToPosition_ = GetThrowPosition(receiver);
  receiver->movement.StopDestination();
  receiver->movement.LookAt(player_.GetPosition());
  receiver->GetAnimator().SetBool(PlayerParameter::catchReady, true);
  player_.GetAnimator().SetTrigger(PlayerParameter::throwing);
}

void BallHandling::ReturnBall() {
  if (HasBall() && !throwing_) {
    ThrowTo(FieldPosition::Pitcher);
  }
}

void BallHandling::WindUp(const engine::Ref<Player>& receiver) {
  player_.movement.StopDestination();
  player_.movement.LookAt(receiver->GetPosition());
  playerThrownTo_ = receiver;
  throwing_ = true;
  timeThrowing_ = 0;
  player_.GetBall().Hold(Self(), player_.GetThrowHand());
}

glm::vec3 BallHandling::GetThrowPosition(const engine::Ref<Player>& receiver) const {
  const glm::vec3 target = receiver->GetBallCatchTarget()->GetPosition();
  if (receiver->GetFieldPosition() == FieldPosition::Pitcher &&
      !CheckForBatterToBase(player_.GetField(), FieldPosition::Catcher, Purpose::Throw)) {
    return target;
  }
  engine::Random& random = engine::GetService<engine::Random>();
  const float radius = glm::distance(player_.GetPosition(), target) * baseThrowRange_ *
                       player_.stats.GetThrowing() * scatterPerUnit;
  const float sideOffset = radius * (1 - random.GetValue());
  return target +
         player_.GetTransform()->GetRight() * (random.Range(0, 2) == 0 ? sideOffset : -sideOffset);
}

void BallHandling::MarkThrown() {
  thrown_ = true;
  timeSinceThrown_ = 0;
}

void BallHandling::ReleaseThrownBall() {
  if (!HasBall() || !playerThrownTo_) {
    return;
  }
  player_.GetBall().Throw(player_.GetThrowHand()->GetPosition(), throwToPosition_, playerThrownTo_);
  MarkThrown();
  playerThrownTo_->movement.StopDestination();
  playerThrownTo_->movement.LookAt(player_.GetPosition());
}

}  // namespace Game
