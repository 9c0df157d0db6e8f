#include "game/match/fielding.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "game/match/ball.h"
#include "game/match/base_play.h"
#include "game/match/field_manager.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"

namespace Game {

namespace {

constexpr float maxDistanceToBase = 0.8f;
// These two distances are multiples of the fielder's catch range.
constexpr float readyDistance = 3;
constexpr float minRelayDistance = 3;
// The distance to keep from another fielder who goes for the ball.
constexpr float roomForFielder = 1.6f;
// The longest detour that a relayed ball may take.
constexpr float considerDistance = 3;
constexpr float farthestRelayChance = 0.4f;

float GetDistance(const Player& one, const glm::vec3& other) {
  return glm::distance(one.GetPosition(), other);
}

}  // namespace

void Fielding::Update() {
  const FieldManager& field = player_.GetField();
  BallHandling& hands = player_.hands;
  if (field.IsPaused()) {
    hands.ReturnBall();
    return;
  }
  if (field.IsHomeRun()) {
    WatchHomeRun();
    return;
  }
  GetReady();
  if (!field.IsBallInPlay() || field.IsReplacingFoulBall()) {
    hands.ClearThrown();
    ReturnDeadBall();
  } else if (hands.HasBall() && !hands.IsThrowing()) {
    PlayHeldBall();
  } else if (!hands.HasJustThrown()) {
    ReturnIfBallIsTaken();
    Pursue();
    TakeBallInReach();
  }
}

void Fielding::GetReady() {
  const Ball& ball = player_.GetBall();
  engine::Animator& animator = player_.GetAnimator();
  const bool isReady = animator.GetBool(PlayerParameter::catchReady);
  if (player_.GetField().IsBallInPlay() && player_.IsInPosition() && ball.IsHitInFlight() &&
      !isReady && IsNearLandingPosition()) {
    animator.SetBool(PlayerParameter::catchReady, true);
    waitingToCatchOut_ = true;
    player_.movement.LookAt(ball.GetPosition());
  } else if (waitingToCatchOut_ && isReady && ball.HasBounced() && player_.IsInPosition()) {
    animator.SetBool(PlayerParameter::catchReady, false);
    waitingToCatchOut_ = false;
  }
  if (player_.IsInPosition() && !player_.hands.IsThrowing() && !player_.hands.HasBall() &&
      ball.GetTravellingTo() != engine::Ref<Player>(&player_) &&
      !animator.GetBool(PlayerParameter::catchReady)) {
    if (player_.GetField().IsBallInPlay() && ball.HasBeenHit()) {
      player_.movement.LookAt(ball.GetPosition());
    } else if (const auto catcher = player_.GetTeam().GetPlayer(FieldPosition::Catcher)) {
      player_.movement.LookAt(catcher->GetPosition());
    }
  }
}

void Fielding::WatchHomeRun() {
  const Ball& ball = player_.GetBall();
  isGoingForBall_ = false;
  player_.GetAnimator().SetBool(PlayerParameter::catchReady, false);
  if (!ball.HasBounced()) {
    player_.movement.StopDestination();
    player_.movement.LookAt(ball.GetPosition());
  } else if (!player_.AtFieldPosition()) {
    player_.movement.SetDestination(player_.GetBasePosition());
  } else if (const engine::Ref<Player> hitter = player_.GetField().GetLastBatter()) {
    player_.movement.LookAt(hitter->GetPosition());
  }
}

bool Fielding::IsNearLandingPosition() const {
  const glm::vec3 landingPosition = GetInterceptPosition();
  const float range = player_.hands.GetCatchRange();
  const float distance =
      GetDistance(player_, {landingPosition.x, player_.GetPosition().y, landingPosition.z});
  // If the ball lands in the fielder's own zone, they must be very close before they get ready to
  // catch it. Otherwise, they may be farther away.
  return distance <= (player_.InZone(landingPosition) ? range / 2 : readyDistance * range);
}

void Fielding::ReturnDeadBall() {
  const BallHandling& hands = player_.hands;
  if (hands.HasBall()) {
    player_.hands.ThrowTo(FieldPosition::Pitcher);
  } else if (!player_.AtFieldPosition() && !hands.IsBusy()) {
    player_.movement.SetDestination(player_.GetBasePosition());
  }
}

void Fielding::PlayHeldBall() {
  // Face the infield until the throw, because the fielder may have run outwards for the ball.
  player_.movement.LookAt(player_.GetField().GetFieldPosition(FieldPosition::Pitcher));
  if (player_.IsTouchingBase()) {
    CheckForOut(player_.GetField(), player_.GetFieldPosition());
  }
  if (player_.GetField().IsPaused() || player_.GetAnimator().GetBool(PlayerParameter::catchReady) ||
      CanThrowToBase()) {
    return;
  }
  if (!closestPlayer_) {
    closestPlayer_ = GetClosestPlayer();
  }
  engine::Ref<Player> receiver = closestPlayer_;
  if (!receiver || IsTooNearForRelay(*receiver)) {
    receiver = player_.GetTeam().GetPlayer(FieldPosition::Pitcher);
  }
  if (!player_.hands.IsTooFarToThrow(*receiver)) {
    player_.movement.StopDestination();
    player_.hands.ThrowTo(receiver, BallHandling::IfTooFar::RunThere);
    ClearRelay();
  } else {
    player_.movement.SetDestination(receiver->GetPosition());
  }
}

void Fielding::GoForBall(const glm::vec3& position) {
  isGoingForBall_ = true;
  player_.movement.SetDestination(position);
}

void Fielding::ReturnIfBallIsTaken() {
  const Ball& ball = player_.GetBall();
  const BallHandling& hands = player_.hands;
  if (!isGoingForBall_) {
    return;
  }
  const bool hasBall = hands.HasBall() || hands.IsTakingBall();
  const bool isOwnBall = !ball.IsHeld() && !player_.GetTeam().IsPickingUpBall() &&
                         player_.InZone(GetInterceptPosition());
  if (hasBall || !isOwnBall) {
    isGoingForBall_ = false;
  }
  if (!hasBall && !isOwnBall) {
    player_.movement.SetDestination(player_.GetBasePosition());
  }
}

void Fielding::Pursue() {
  const Ball& ball = player_.GetBall();
  const bool isReady =
      player_.IsInPosition() && !player_.GetAnimator().GetBool(PlayerParameter::catchReady);
  if (!ball.IsHeld() && !player_.GetTeam().IsPickingUpBall() && (ball.IsLoose() || isReady) &&
      player_.InZone(GetInterceptPosition())) {
    GoForBall(GetInterceptPosition());
  }
}

glm::vec3 Fielding::GetInterceptPosition() const {
  const Ball& ball = player_.GetBall();
  return ball.IsOnFloor() || ball.IsLoose()
             ? ball.GetPosition()
             : player_.GetField().ClampToFence(ball.GetCatchPosition());
}

void Fielding::TakeBallInReach() {
  const Ball& ball = player_.GetBall();
  BallHandling& hands = player_.hands;
  if (ball.IsHeld()) {
    return;
  }
  if (ball.InRange(player_.GetPosition(), hands.GetCatchRange())) {
    if (ball.IsOnFloor()) {
      hands.PickupBall();
    } else {
      hands.CatchBall();
    }
  } else if (hands.IsBallAtGlove() &&
             (!ball.GetTravellingTo() || ball.GetTravellingTo() == engine::Ref<Player>(&player_))) {
    hands.CatchBall();
  }
}

void Fielding::GoForLooseBall() {
  const FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  if (ball.IsHeld() || !ball.IsOnFloor() || field.IsReplacingFoulBall() ||
      player_.GetTeam().IsPickingUpBall()) {
    return;
  }
  const glm::vec3 position = ball.GetPosition();
  const bool isNear = ball.InRange(player_.GetPosition(), player_.movement.GetHeight());
  if (player_.InZone(position)) {
    GoForBall(position);
    if (isNear && (player_.GetFieldPosition() != FieldPosition::Catcher || ball.HasBeenHit())) {
      player_.hands.PickupBall();
    }
  } else if (isNear && !player_.GetTeam().IsBallInZones()) {
    player_.hands.PickupBall();
  }
}

void Fielding::ListenToHits() {
  ballBeenHit_ = player_.GetBall().BallBeenHit().Subscribe([this] { OnBallBeenHit(); });
}

void Fielding::OnBallBeenHit() {
  if (!player_.GetTeam().IsFielding()) {
    return;
  }
  const FieldManager& field = player_.GetField();
  const TeamManager& team = player_.GetTeam();
  const Ball& ball = player_.GetBall();
  if (player_.InZone(GetInterceptPosition())) {
    GoForBall(GetInterceptPosition());
    return;
  }
  // The shortstop and the second baseman share the work: one backs up the side where the ball comes
  // down, the other covers second base.
  const bool goesLeft = field.GetDistanceRightOfCentre(ball.GetEndPosition()) <= 0;
  if (goesLeft != (player_.GetFieldPosition() == FieldPosition::ShortStop)) {
    player_.movement.SetDestination(field.GetSecondBaseCoverPosition());
    return;
  }
  const auto infielder =
      team.GetPlayer(goesLeft ? FieldPosition::ThirdBase : FieldPosition::FirstBase);
  const auto outfielder =
      team.GetPlayer(goesLeft ? FieldPosition::LeftField : FieldPosition::RightField);
  if (infielder && outfielder) {
    const glm::vec3 between = (infielder->GetPosition() + outfielder->GetPosition()) / 2.0f;
    const glm::vec3 interceptPosition = GetInterceptPosition();
    const bool isInTheWay =
        glm::distance(glm::vec2(between.x, between.z),
                      glm::vec2(interceptPosition.x, interceptPosition.z)) < roomForFielder;
    // Stay on the infield side of the ball. The outfielder comes from the other side.
    player_.movement.SetDestination(
        isInTheWay ? interceptPosition - field.GetForward() * roomForFielder : between);
  }
}

bool Fielding::AtBase() const {
  switch (player_.GetFieldPosition()) {
    case FieldPosition::FirstBase:
    case FieldPosition::ThirdBase:
      return GetDistance(player_, player_.GetBasePosition()->GetPosition()) <= maxDistanceToBase;
    case FieldPosition::SecondBase:
    case FieldPosition::ShortStop:
      return GetDistance(player_, player_.GetField().GetSecondBaseCoverPosition()) <=
             maxDistanceToBase;
    default:
      return false;
  }
}

bool Fielding::CanThrowToBase() {
  const FieldManager& field = player_.GetField();
  BallHandling& hands = player_.hands;
  const auto isRunnerComingTo = [&field](FieldPosition position) {
    return CheckForBatterToBase(field, position, Purpose::Throw);
  };
  switch (player_.GetFieldPosition()) {
    case FieldPosition::FirstBase:
      if (!player_.IsTouchingBase() && isRunnerComingTo(FieldPosition::FirstBase)) {
        player_.movement.SetDestination(player_.GetBasePosition());
      } else if (isRunnerComingTo(FieldPosition::SecondBase)) {
        ThrowToSecondBase();
      } else {
        hands.ThrowTo(isRunnerComingTo(FieldPosition::Catcher) ? FieldPosition::Catcher
                                                               : FieldPosition::Pitcher);
      }
      return true;
    case FieldPosition::SecondBase:
      if (isRunnerComingTo(FieldPosition::SecondBase)) {
        CoverSecondBase(FieldPosition::ShortStop);
      } else if (isRunnerComingTo(FieldPosition::FirstBase)) {
        hands.ThrowTo(FieldPosition::FirstBase);
      } else {
        hands.ThrowTo(isRunnerComingTo(FieldPosition::ThirdBase) ? FieldPosition::ShortStop
                                                                 : FieldPosition::Pitcher);
      }
      return true;
    case FieldPosition::ThirdBase:
      if (!player_.IsTouchingBase() && isRunnerComingTo(FieldPosition::ThirdBase)) {
        player_.movement.SetDestination(player_.GetBasePosition());
      } else {
        hands.ThrowTo(isRunnerComingTo(FieldPosition::Catcher)     ? FieldPosition::Catcher
                      : isRunnerComingTo(FieldPosition::FirstBase) ? FieldPosition::FirstBase
                                                                   : FieldPosition::Pitcher);
      }
      return true;
    case FieldPosition::ShortStop:
      if (isRunnerComingTo(FieldPosition::SecondBase)) {
        CoverSecondBase(FieldPosition::SecondBase);
      } else {
        hands.ThrowTo(isRunnerComingTo(FieldPosition::ThirdBase)   ? FieldPosition::ThirdBase
                      : isRunnerComingTo(FieldPosition::FirstBase) ? FieldPosition::FirstBase
                                                                   : FieldPosition::Pitcher);
      }
      return true;
    case FieldPosition::LeftField:
    case FieldPosition::CentreField:
    case FieldPosition::RightField:
      return ThrowFromOutfield() || (!hands.HasJustThrown() && ThrowToCloserPlayer());
    default:
      return false;
  }
}

bool Fielding::ThrowFromOutfield() {
  const FieldManager& field = player_.GetField();
  const FieldPosition position = player_.GetFieldPosition();
  const auto isRunnerComingTo = [&field](FieldPosition base) {
    return CheckForBatterToBase(field, base, Purpose::Throw);
  };
  if (isRunnerComingTo(FieldPosition::SecondBase)) {
    if (position == FieldPosition::LeftField) {
      player_.hands.ThrowTo(FieldPosition::ShortStop);
    } else {
      ThrowToSecondBase();
    }
  } else if (position != FieldPosition::RightField && isRunnerComingTo(FieldPosition::ThirdBase)) {
    player_.hands.ThrowTo(FieldPosition::ShortStop);
  } else if (position == FieldPosition::RightField && isRunnerComingTo(FieldPosition::FirstBase)) {
    player_.hands.ThrowTo(FieldPosition::FirstBase);
  } else {
    return false;
  }
  return true;
}

void Fielding::CoverSecondBase(FieldPosition partner) {
  const glm::vec3 base = player_.GetField().GetSecondBaseCoverPosition();
  const auto other = player_.GetTeam().GetPlayer(partner);
  if (!other || GetDistance(player_, base) < GetDistance(*other, base)) {
    player_.movement.SetDestination(base);
  } else {
    player_.hands.ThrowTo(partner);
  }
}

void Fielding::ThrowToSecondBase() {
  const auto secondBase = player_.GetTeam().GetPlayer(FieldPosition::SecondBase);
  player_.hands.ThrowTo(secondBase && secondBase->fielding.AtBase() ? FieldPosition::SecondBase
                                                                    : FieldPosition::ShortStop);
}

bool Fielding::IsTooNearForRelay(const Player& receiver) const {
  return GetDistance(player_, receiver.GetPosition()) <=
         minRelayDistance * player_.hands.GetCatchRange();
}

engine::Ref<Player> Fielding::GetClosestPlayer() const {
  const glm::vec3 pitcherPosition =
      player_.GetField().GetFieldPosition(FieldPosition::Pitcher)->GetPosition();
  const float ownDistance = GetDistance(player_, pitcherPosition);
  const bool wantsFarthest = engine::GetService<engine::Random>().GetValue() < farthestRelayChance;
  engine::Ref<Player> chosen;
  float chosenDistance = 0;
  for (const FieldPosition position : GetClosestFielder(player_.GetFieldPosition())) {
    const engine::Ref<Player> candidate = player_.GetTeam().GetPlayer(position);
    if (!candidate) {
      continue;
    }
    const float distance = GetDistance(player_, candidate->GetPosition());
    if (IsTooNearForRelay(*candidate) ||
        (position != FieldPosition::Pitcher &&
         GetDistance(*candidate, pitcherPosition) >= ownDistance)) {
      continue;
    }
    if (!chosen || (wantsFarthest ? distance >= chosenDistance : distance <= chosenDistance)) {
      chosen = candidate;
      chosenDistance = distance;
    }
  }
  return chosen;
}

bool Fielding::ThrowToCloserPlayer() {
  const engine::Ref<Player> relay = GetClosestPlayer();
  if (!relay) {
    return false;
  }
  const glm::vec3 pitcherPosition =
      player_.GetField().GetFieldPosition(FieldPosition::Pitcher)->GetPosition();
  const glm::vec3 destination = player_.movement.GetDestination();
  const float distance = GetDistance(player_, relay->GetPosition());
  const float detour =
      std::abs(GetDistance(player_, destination) - (distance + GetDistance(*relay, destination)));
  if (player_.hands.IsTooFarToThrow(*relay) || IsTooNearForRelay(*relay) ||
      GetDistance(*relay, pitcherPosition) >= GetDistance(player_, pitcherPosition) ||
      (detour > player_.GetField().Scale(considerDistance) && !closestPlayer_)) {
    return false;
  }
  player_.movement.StopDestination();
  player_.hands.ThrowTo(relay, BallHandling::IfTooFar::Stay);
  return true;
}

}  // namespace Game
