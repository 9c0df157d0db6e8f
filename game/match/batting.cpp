#include "game/match/batting.h"

#include <algorithm>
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
#include "game/match/home_team_manager.h"
#include "game/match/match_rules.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"
#include "game/match/umpire.h"

namespace Game {

namespace {

// How far in front of the middle of the plate the bat meets the ball.
constexpr float swingReach = 0.1f;
constexpr float maxAngle = 50;
// In degrees from the middle of the field. Hits at a wider angle than playAngle are foul. All foul
// balls fly at foulAngle, into the crowd beside the field.
constexpr float playAngle = 45;
constexpr float foulAngle = 77;
// Foul balls land this far away, in the crowd beside the field.
constexpr float minFoulDistance = 30;
constexpr float maxFoulDistance = 37;
// Hits longer than homeRunDistance are home runs. Other hits are shortened to at most
// maxDistanceInField, so that they land in front of the fence and can be caught.
constexpr float maxDistanceInField = 47;
constexpr float homeRunDistance = 55.7f;
// The sideways angle of a home run is multiplied by this. At a wider angle, the ball could miss the
// stand behind the fence.
constexpr float homeRunAngleFactor = 0.33f;
constexpr float minHomeRunDistance = 63;
constexpr float maxHomeRunDistance = 79;
constexpr float minDistance = 5;
// How much farther than minDistance the luckiest hit flies, for a hit power of 1.
constexpr float distancePerPower = 70;
constexpr float buntDistance = 8;
// Burning balls fly at least this far, over the infielders. Otherwise, they would soon be thrown to
// first base.
constexpr float minFireballDistance = 31;
constexpr float debugDistance = 75;
// How long the swing continues after the hit.
constexpr float followThroughTime = 0.5f;
// How long the fielders stand still after a hit, as if they needed time to see where the ball goes.
constexpr float reactionTime = 0.5f;
// Opponents hit the ball farther than their skills alone would let them. Otherwise, most matches
// would end without a run for them, and nobody would care about the score.
constexpr float opponentPowerFactor = 1.5f;
// Until the home team leads, it hits farther, so that few matches end in a tie. Each run that it is
// behind helps it more, so that it often comes back.
constexpr float powerFactorWithoutLead = 1.1f;
constexpr float extraPowerPerRunBehind = 0.3f;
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
  // Remove the last batter's bat, which lies beside the plate.
  field.RemoveBat();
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

float Batting::GetPowerFactor() const {
  if (!player_.IsHomeTeam()) {
    return opponentPowerFactor;
  }
  const FieldManager& field = player_.GetField();
  const int runsBehind = field.GetAwayTeam()->GetScore() - field.GetHomeTeam()->GetScore();
  return runsBehind < 0
             ? 1
             : powerFactorWithoutLead + extraPowerPerRunBehind * static_cast<float>(runsBehind);
}

float Batting::GetHitDistance(float roll) const {
  const MatchSwitches& switches = player_.GetSwitches();
  if (switches.GetBatterHomeRun() || switches.GetBatterPowerHit()) {
    return debugDistance;
  }
  const float power = std::max(player_.stats.GetHitPower(), 0.0f) * GetPowerFactor();
  return minDistance + power * roll * distancePerPower;
}

Batting::Flight Batting::GetRandomFlight() const {
  const Direction direction = GetHitDirection(Roll());
  const float distance = GetHitDistance(Roll());
  if (direction.isFoul) {
    return {direction.degrees, std::clamp(distance, minFoulDistance, maxFoulDistance),
            HitKind::Foul};
  }
  if (bunting_) {
    return {direction.degrees, buntDistance, HitKind::Fair};
  }
  if (distance > homeRunDistance) {
    // Aim at the stand behind the fence.
    return {direction.degrees * homeRunAngleFactor,
            std::clamp(distance, minHomeRunDistance, maxHomeRunDistance), HitKind::HomeRun};
  }
  const float minDistanceInField = HitsFireball() ? minFireballDistance : minDistance;
  return {direction.degrees, std::clamp(distance, minDistanceInField, maxDistanceInField),
          HitKind::Fair};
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
  const Flight flight = GetRandomFlight();
  ball.Hit(ball.GetPosition(),
           GetLandingPosition(player_.GetField(), flight.degrees, flight.distance), flight.kind);
  if (HitsFireball()) {
    ball.SetOnFire(true);
    ball.SetCanBeCaught(false);
  }
  if (flight.kind == HitKind::Foul) {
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
  player_.running.RunTo(Base::first);
  player_.StartRoutine(DropBat());
  // The fielders need a moment to see where the ball goes.
  for (const engine::Ref<Player>& fielder : field.GetFieldingTeam().GetPlayers()) {
    fielder->movement.StandStillFor(reactionTime);
  }
  if (player_.IsHomeTeam()) {
    player_.GetAnimator().SetTrigger(PlayerParameter::coinExplosion);
    field.ProcessHitBonus();
  }
}

engine::Routine Batting::DropBat() {
  player_.movement.StandStillFor(followThroughTime);
  co_await engine::Seconds(followThroughTime);
  const bool haveTeamsChangedSides = player_.GetTeam().IsFielding();
  if (!haveTeamsChangedSides) {
    player_.outfit.ShowBat(false);
    player_.GetField().DropBat(player_.GetPosition());
  }
}

void Batting::Strike() {
  ++strikes_;
  if (strikes_ >= strikesForOut) {
    player_.running.SetOut(Umpire::Call::StrikeOut);
    return;
  }
  const bool isStrongPitch = player_.GetBall().GetShownPower() == Ball::Power::StrongPitch;
  player_.GetField().GetUmpire()->Announce(
      isStrongPitch ? Umpire::Call::StrongStrike : Umpire::Call::Strike, player_.IsHomeTeam());
  player_.GetField().SetStrike(strikes_);
}

}  // namespace Game
