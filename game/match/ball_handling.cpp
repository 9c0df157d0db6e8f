#include "game/match/ball_handling.h"

#include "engine/animation/animator.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/damping.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/vectors.h"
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

// The longest throw.
constexpr float throwDistance = 50;
// How many seconds team members hold the ball before they can throw it. Also how long HasJustThrown
// returns true after a throw.
constexpr float throwDelay = 0.4f;
// How many seconds pass before team members can catch the ball again.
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
// While somebody bends down for a ball, it sinks or rises to this height.
constexpr float pickupHeight = 0.128f;
constexpr float pickupDamping = 0.7f;

// `baseThrowWidth` is a percentage of the throw's length.
constexpr float percent = 0.01f;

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
  }
  UpdateThrow(seconds);
  UpdateCatchDelay(seconds);
}

void BallHandling::UpdateThrow(float seconds) {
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
}

void BallHandling::UpdateCatchDelay(float seconds) {
  if (canCatch_) {
    return;
  }
  timeAfterCatch_ += seconds;
  // The catcher must be ready for the next pitch as soon as somebody has the ball.
  const bool isWaitingForPitch =
      player_.GetFieldPosition() == FieldPosition::Catcher && player_.GetBall().IsHeld();
  if (timeAfterCatch_ >= catchDelay || isWaitingForPitch) {
    timeAfterCatch_ = 0;
    canCatch_ = true;
  }
}

void BallHandling::MoveBall(float seconds) {
  const Ball& ball = player_.GetBall();
  // A ball that glides into the glove counts as held, but has no holder yet. Give up the catch if
  // the ball has been dropped, or if somebody has taken it.
  isCatching_ = isCatching_ && ball.IsHeld() && !ball.GetHolder();
  if (isCatching_) {
    MoveBallIntoGlove(seconds);
  } else if (pickingUpBall_ && !ball.IsHeld()) {
    MoveBallToPickupHeight(seconds);
  }
}

void BallHandling::MoveBallIntoGlove(float seconds) {
  Ball& ball = player_.GetBall();
  const float before = timeCatchingBall_;
  timeCatchingBall_ += seconds;
  const glm::vec3 glove = player_.GetGloveHand()->GetPosition();
  const float remainingFraction =
      engine::GetRemainingFraction(glideDamping, before, timeCatchingBall_);
  ball.GetTransform()->SetPosition(engine::Lerp(glove, ball.GetPosition(), remainingFraction));
  if (ball.InRange(glove, gloveSize) || timeCatchingBall_ >= maxGlideTime) {
    isCatching_ = false;
    HoldBall();
    player_.GetAnimator().SetBool(PlayerParameter::catchReady, false);
  }
}

void BallHandling::MoveBallToPickupHeight(float seconds) {
  Ball& ball = player_.GetBall();
  const glm::vec3 position = ball.GetPosition();
  const float remainingFraction = engine::GetRemainingFraction(pickupDamping, seconds);
  const float height = engine::Lerp(pickupHeight, position.y, remainingFraction);
  ball.GetTransform()->SetPosition({position.x, height, position.z});
}

float BallHandling::GetCatchChance() const {
  const MetaDataStorageIdleGameGlobals& globals = *player_.GetEconomy().tuning->GetGameGlobals();
  const float chance =
      player_.GetBall().IsOnFloor() ? globals.baseInterceptChance : globals.baseCatchChance;
  return chance * player_.stats.GetCatching();
}

bool BallHandling::CatchesWithoutLuck() const {
  const FieldPosition position = player_.GetFieldPosition();
  if (position == FieldPosition::Catcher || player_.GetSwitches().GetFielderCatch()) {
    return true;
  }
  // The pitcher always gets the ball back, so that the play can end. Only while a runner is coming
  // home, the pitcher can be unlucky, too.
  const bool isRunnerComingHome =
      player_.GetBall().HasBeenHit() &&
      CheckForBatterToBase(player_.GetField(), FieldPosition::Catcher, Purpose::Throw);
  return position == FieldPosition::Pitcher && !isRunnerComingHome;
}

bool BallHandling::DecideCatch() const {
  const Ball& ball = player_.GetBall();
  const bool wasHit = ball.HasBeenHit();
  // Only a fielder with the right power-up can catch a fireball.
  if (wasHit && !ball.CanBeCaught() && !player_.powerUp.CanOverrideCatch()) {
    return false;
  }
  // Draw the random number before checking canCatch_, so that matches with the same seed stay the
  // same.
  const bool isLucky = engine::GetService<engine::Random>().GetValue() <= GetCatchChance();
  if (!canCatch_ || (!isLucky && !CatchesWithoutLuck())) {
    return false;
  }
  // Fielders pick up a ball that lies on the ground. Only the catcher also catches pitches there.
  const bool isPitchToCatcher = player_.GetFieldPosition() == FieldPosition::Catcher && !wasHit;
  return !ball.IsOnFloor() || isPitchToCatcher;
}

bool BallHandling::CatchBall() {
  if (!DecideCatch()) {
    MissBall();
    return false;
  }
  StartCatch();
  FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  const engine::Ref<Player> hitter = field.GetLastBatter();
  const bool isFlyBall = field.IsBallInPlay() && ball.HasBeenHit() && !ball.HasBounced();
  // The catcher is so close to the bat that their catches don't count as fly balls.
  const bool isCatcher = player_.GetFieldPosition() == FieldPosition::Catcher;
  if (isFlyBall && !isCatcher && hitter && !hitter->running.IsOut()) {
    PutHitterOut(*hitter);
  }
  return true;
}

void BallHandling::PutHitterOut(Player& hitter) {
  hitter.running.SetOut();
  hitter.running.SetCaught();
  if (player_.IsHomeTeam()) {
    player_.GetAnimator().SetTrigger(PlayerParameter::coinExplosion);
    player_.GetField().ProcessCatchOutBonus();
  }
}

void BallHandling::StartCatch() {
  player_.GetBall().Stop();
  player_.GetBall().SetHeld();
  timeCatchingBall_ = 0;
  isCatching_ = true;
  player_.movement.StopDestination();
  player_.movement.LookAt(player_.GetBall().GetStartPosition());
}

void BallHandling::MissBall() {
  Ball& ball = player_.GetBall();
  player_.GetAnimator().SetBool(PlayerParameter::catchReady, false);
  if (player_.GetTeam().IsBallInZones()) {
    player_.movement.SetDestination(ball.GetPosition());
  } else {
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
}

void BallHandling::HoldBall() {
  if (player_.GetTeam().IsExiting()) {
    // The match is over. Don't carry the ball off the field.
    player_.GetBall().Drop();
    return;
  }
  player_.fielding.StopWaitingForFlyBall();
  MoveBallToHand(player_.GetGloveHand());
  player_.movement.StopDestination();
  canCatch_ = false;
}

void BallHandling::GiveBall() {
  const bool isPitcher = player_.GetFieldPosition() == FieldPosition::Pitcher;
  MoveBallToHand(isPitcher ? player_.GetThrowHand() : player_.GetGloveHand());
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
  if (pickingUpBall_) {
    return;
  }
  player_.GetBall().Stop();
  player_.movement.SetDestination(player_.GetBall().GetPosition());
  pickingUpBall_ = true;
  player_.StartRoutine(FinishPickup());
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
  player_.movement.SetDestination(player_.GetBasePosition());
}

void BallHandling::ThrowTo(FieldPosition position) {
  const engine::Ref<Player> receiver = player_.GetTeam().GetPlayer(position);
  if (receiver) {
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
      // While the fielder runs with the ball, somebody else may become a better relay.
      player_.fielding.ClearRelay();
      player_.movement.SetDestination(receiver->GetPosition());
    }
    return;
  }
  if (timeWithBall_ < throwDelay || throwing_) {
    return;
  }
  WindUp(receiver);
  throwToPosition_ = GetThrowPosition(receiver);
  receiver->movement.StopDestination();
  receiver->movement.LookAt(player_.GetPosition());
  receiver->GetAnimator().SetBool(PlayerParameter::catchReady, true);
  player_.GetAnimator().SetTrigger(PlayerParameter::throwing);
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
  const bool isRunnerComingHome =
      CheckForBatterToBase(player_.GetField(), FieldPosition::Catcher, Purpose::Throw);
  if (receiver->GetFieldPosition() == FieldPosition::Pitcher && !isRunnerComingHome) {
    // Throws that only return the ball to the pitcher never miss.
    return target;
  }
  engine::Random& random = engine::GetService<engine::Random>();
  const float maxOffset = glm::distance(player_.GetPosition(), target) * baseThrowRange_ *
                          player_.stats.GetThrowing() * percent;
  const float offset = maxOffset * (1 - random.GetValue());
  const bool missesToTheRight = random.Range(0, 2) == 0;
  // The thrower may still be turning towards the receiver, so don't use their own direction.
  const glm::vec3 right =
      engine::Normalised(glm::cross(engine::upAxis, target - player_.GetPosition()));
  return target + right * (missesToTheRight ? offset : -offset);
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
