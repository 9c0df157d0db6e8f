#include "game/match/batting.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/vectors.h"
#include "game/club/idle_economy.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/match_switches.h"
#include "game/match/ball.h"
#include "game/match/field_manager.h"
#include "game/match/match_rules.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"
#include "game/match/umpire.h"

namespace Game {

namespace {

// How far in front of the middle of the plate the bat meets the ball.
constexpr float swingReach = 0.1f;
constexpr float maxAngle = 50;
// In degrees from the middle of the field. Hits at a wider angle than playAngle are foul. All foul
// balls fly at foulAngle.
constexpr float playAngle = 45;
constexpr float foulAngle = 65;
constexpr float minDistance = 5;
// How much farther than minDistance the luckiest hit flies, for a hit power of 1.
constexpr float distancePerPower = 70;
constexpr float buntDistance = 8;
constexpr float debugDistance = 130;
// A foul counts as a strike only if the batter has fewer strikes than this.
constexpr int maxStrikesFromFouls = strikesForOut - 1;

float Roll() {
  return engine::GetService<engine::Random>().GetValue();
}

// Returns where the ball lands. `degrees` is the angle to the field's centre line. The side, left
// or right, is random.
glm::vec3 GetLandingPosition(const FieldManager& field, float degrees, float distance) {
  const float side = engine::GetService<engine::Random>().Range(0, 2) == 0 ? 1.0f : -1.0f;
  const float radians = glm::radians(degrees) * side;
  const glm::vec3 forward = field.GetForward();
  const glm::vec3 right = glm::cross(engine::upAxis, forward);
  return field.GetPlate() +
         (forward * std::cos(radians) + right * std::sin(radians)) * field.Scale(distance);
}

}  // namespace

void Batting::Reset() {
  strikes_ = 0;
  swung_ = false;
}

void Batting::ListenToPitches() {
  ballPitched_ = player_.GetBall().BallPitched().Subscribe([this] { OnBallPitched(); });
}

void Batting::EndOfLineup() {
  FieldManager& field = player_.GetField();
  player_.movement.SetDestination(field.GetBattingPosition());
  player_.running.SetPosition(Base::home);
  field.ResetFoulThrowCount();
}

void Batting::Update() {
  FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  player_.movement.LookAt(field.GetFieldPosition(FieldPosition::Pitcher));
  player_.GetAnimator().SetBool(PlayerParameter::batting, true);
  if (ball.IsHeld()) {
    swung_ = false;
  }
  if (swung_ || !IsPitchAtPlate()) {
    return;
  }
  const engine::Ref<Player> pitcher = field.GetPlayer(FieldPosition::Pitcher);
  if (pitcher && !pitcher->pitching.MissesStrikeZone()) {
    Swing();
    // A batter who has hit the ball runs now. The others take their stance again in the next frame.
    player_.GetAnimator().SetBool(PlayerParameter::batting, false);
  }
}

bool Batting::IsPitchAtPlate() const {
  const FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  const bool isPitchComing = field.IsBallInPlay() && ball.HasBeenPitched() && !ball.IsHeld();
  if (field.IsPaused() || !isPitchComing) {
    return false;
  }
  const float distanceToPlate = glm::dot(ball.GetPosition() - field.GetPlate(), field.GetForward());
  return distanceToPlate <= swingReach;
}

void Batting::OnBallPitched() {
  const engine::Ref<Player> pitcher = player_.GetField().GetPlayer(FieldPosition::Pitcher);
  if (!pitcher || pitcher->pitching.MissesStrikeZone() || !player_.IsCurrentBatter()) {
    return;
  }
  willHit_ = RollForHit();
  engine::Animator& animator = player_.GetAnimator();
  if (!willHit_) {
    animator.SetTrigger(PlayerParameter::batMiss);
  } else if (bunting_) {
    animator.SetTrigger(PlayerParameter::bunting);
  } else {
    animator.SetTrigger(PlayerParameter::batHit);
  }
}

bool Batting::RollForHit() const {
  const MetaDataStorageIdleGameGlobals& globals = *player_.GetEconomy().tuning->GetGameGlobals();
  const MatchSwitches& switches = player_.GetSwitches();
  if (switches.IsUsingDebugBatterHitChance()) {
    return Roll() < switches.GetDebugBatterHitChance();
  }
  const engine::Ref<Player> pitcher = player_.GetField().GetPlayer(FieldPosition::Pitcher);
  const float pitcherStrength = pitcher->stats.GetPitching() * globals.pitchChanceMultiplier;
  const float batterStrength = player_.stats.GetHitAccuracy() * globals.batterChanceMultiplier;
  const float missChance = pitcherStrength / (pitcherStrength + batterStrength);
  return Roll() > missChance;
}

Batting::Direction Batting::GetHitDirection(float roll) const {
  constexpr Direction middle{.degrees = 0, .isFoul = false};
  constexpr Direction foul{.degrees = foulAngle, .isFoul = true};
  // The tutorial and debug tools can force a home run or a foul.
  const MatchSwitches& switches = player_.GetSwitches();
  if (switches.GetBatterHomeRun()) {
    return middle;
  }
  if (switches.GetBatterFould()) {
    return foul;
  }
  const float degrees =
      maxAngle - maxAngle * engine::Clamp01(player_.stats.GetHitAccuracy() * roll);
  if (degrees <= playAngle) {
    return {.degrees = degrees, .isFoul = false};
  }
  // Bunts are never foul.
  return bunting_ ? middle : foul;
}

float Batting::GetHitDistance(float roll) const {
  if (bunting_) {
    return buntDistance;
  }
  const MatchSwitches& switches = player_.GetSwitches();
  if (switches.GetBatterHomeRun() || switches.GetBatterPowerHit()) {
    return debugDistance;
  }
  return minDistance + player_.stats.GetHitPower() * roll * distancePerPower;
}

bool Batting::HitsFireball() const {
  return player_.powerUp.IsActive() && player_.powerUp.GetPowerUp() == PowerUp::Fireball1;
}

void Batting::Swing() {
  engine::Animator& animator = player_.GetAnimator();
  swung_ = true;
  animator.ResetTrigger(PlayerParameter::batHit);
  animator.ResetTrigger(PlayerParameter::batMiss);
  if (!willHit_) {
    return;
  }
  Ball& ball = player_.GetBall();
  const Direction direction = GetHitDirection(Roll());
  const float distance = GetHitDistance(Roll());
  ball.Hit(ball.GetPosition(), GetLandingPosition(player_.GetField(), direction.degrees, distance));
  if (HitsFireball()) {
    ball.SetOnFire(true);
    ball.SetCanBeCaught(false);
  }
  if (direction.isFoul) {
    CountFoul();
  } else {
    HandleFairHit();
  }
}

void Batting::CountFoul() {
  FieldManager& field = player_.GetField();
  field.SetBallInPlay(false);
  // A foul is never the last strike.
  if (strikes_ < maxStrikesFromFouls) {
    Strike();
  }
  field.FoulBall();
}

void Batting::HandleFairHit() {
  FieldManager& field = player_.GetField();
  player_.running.SetHitBall(true);
  field.SetLastBatter(engine::Ref<Player>(&player_));
  field.SetCurrentBatter(nullptr);
  field.SetBallInPlay(true);
  player_.outfit.ShowBat(false);
  player_.running.RunTo(Base::first);
  if (player_.IsHomeTeam()) {
    player_.GetAnimator().SetTrigger(PlayerParameter::coinExplosion);
    field.ProcessHitBonus();
  }
}

void Batting::Strike() {
  ++strikes_;
  if (strikes_ >= strikesForOut) {
    player_.running.SetOut();
    return;
  }
  player_.GetField().GetUmpire()->Announce(Umpire::Call::Strike, player_.IsHomeTeam());
  player_.GetField().SetStrike(strikes_);
}

}  // namespace Game
