/*
 * Decides what one player does in the field, depending on the state of the ball. Update picks one
 * of three paths: return a dead ball, play a ball in the hands, or go after one that somebody else
 * may get first. A held ball goes to a base where a runner is expected, with separate priorities
 * for each position, or else to a relay closer to the pitcher. Hits arrive apart from Update,
 * through the subscription made by ListenToHits. The decisions are repeated at each update and
 * carried out by `player_.movement` and `player_.hands`, so a run with the ball can turn into a
 * throw as soon as the situation changes.
 */
#include "game/match/fielding.h"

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
// Fielders get ready to catch a fly ball if they are closer to its landing position than this many
// times their catch range.
constexpr float readyRangeFactor = 3;
// Fielders who are ready to catch no longer run to the ball. So if it lands in their own zone, they
// have to be very close to it first.
constexpr float readyRangeFactorInZone = 0.5f;
// A relay on the way of the ball must be farther away than this many times the catch range.
constexpr float relayRangeFactor = 2;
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
    return;
  }
  if (player_.IsInPosition()) {
    // This comes before the other steps because WatchPlay, PlayHeldBall and Pursue read the
    // catchReady flag that it sets.
    UpdateReadiness();
    WatchPlay();
  }
  // The dead ball is tested first, so that a fielder who still holds it gives it to the pitcher
  // instead of playing it to a base.
  if (!field.IsBallInPlay() || field.IsReplacingFoulBall()) {
    hands.ClearThrown();
    ReturnDeadBall();
  } else if (hands.HasBall() && !hands.IsThrowing()) {
    PlayHeldBall();
  } else if (!hands.HasJustThrown()) {
    // Skipped right after a throw, when the ball may still be within reach and TakeBallInReach
    // would catch it again.
    Pursue();
    TakeBallInReach();
  }
}

// The animator's catchReady flag is the state itself. `waitingToCatchOut_` records that the flag
// was set here for a fly ball, so that a bounce doesn't end a readiness that was set for another
// reason.
void Fielding::UpdateReadiness() {
  const Ball& ball = player_.GetBall();
  engine::Animator& animator = player_.GetAnimator();
  const bool isReady = animator.GetBool(PlayerParameter::catchReady);
  if (!isReady && player_.GetField().IsBallInPlay() && ball.IsHitInFlight() &&
      IsNearLandingPosition()) {
    animator.SetBool(PlayerParameter::catchReady, true);
    waitingToCatchOut_ = true;
    player_.movement.LookAt(ball.GetPosition());
  } else if (isReady && waitingToCatchOut_ && ball.HasBounced()) {
    animator.SetBool(PlayerParameter::catchReady, false);
    waitingToCatchOut_ = false;
  }
}

void Fielding::WatchPlay() {
  const Ball& ball = player_.GetBall();
  const bool isReceivingBall = ball.GetTravellingTo() == engine::Ref<Player>(&player_) ||
                               player_.GetAnimator().GetBool(PlayerParameter::catchReady);
  // These fielders keep the direction they have. PlayHeldBall turns a fielder with the ball
  // towards the pitcher's place.
  if (isReceivingBall || player_.hands.IsThrowing() || player_.hands.HasBall()) {
    return;
  }
  if (player_.GetField().IsBallInPlay() && ball.HasBeenHit()) {
    player_.movement.LookAt(ball.GetPosition());
  } else if (const auto catcher = player_.GetTeam().GetPlayer(FieldPosition::Catcher)) {
    player_.movement.LookAt(catcher->GetPosition());
  }
}

bool Fielding::IsNearLandingPosition() const {
  const glm::vec3 landingPosition = player_.GetBall().GetCatchPosition();
  // The landing position is moved to the player's own height, so that only the horizontal distance
  // counts.
  const float distance =
      GetDistance(player_, {landingPosition.x, player_.GetPosition().y, landingPosition.z});
  // With a catch range of 2, a fielder gets ready within 6 units of a landing position outside
  // their zone, but only within 1 unit of one inside it.
  const float rangeFactor =
      player_.InZone(landingPosition) ? readyRangeFactorInZone : readyRangeFactor;
  return distance <= rangeFactor * player_.hands.GetCatchRange();
}

void Fielding::ReturnDeadBall() {
  BallHandling& hands = player_.hands;
  if (hands.HasBall()) {
    hands.ThrowTo(FieldPosition::Pitcher);
  } else if (!player_.AtFieldPosition() && !hands.IsBusy()) {
    // Only reached without the ball, so a fielder throws first and walks back to their place
    // afterwards.
    player_.movement.SetDestination(player_.GetBasePosition());
  }
}

void Fielding::PlayHeldBall() {
  // Face the infield until the throw, because the fielder may have run outwards for the ball.
  player_.movement.LookAt(player_.GetField().GetFieldPosition(FieldPosition::Pitcher));
  if (player_.IsTouchingBase()) {
    // Put out a runner who is still on the way to this base.
    CheckForOut(player_.GetField(), player_.GetFieldPosition());
  }
  // Update has already returned if the match was paused, so a pause here has begun since then, for
  // example because an out ended the play. The ball must not be thrown any more in that case. A
  // fielder who is still in the catching pose tries again at a later update.
  if (player_.GetField().IsPaused() || player_.GetAnimator().GetBool(PlayerParameter::catchReady)) {
    return;
  }
  // PlayBall returns false for the pitcher and the catcher, and for outfielders who have found
  // neither a runner to throw against nor a relay on the way.
  const bool hasPlayedBall = PlayBall();
  if (!hasPlayedBall) {
    PassToRelay();
  }
}

void Fielding::PassToRelay() {
  // The choice is kept between updates. ChooseRelay draws a random number, so asking it each time
  // could make a running fielder switch between receivers.
  if (!chosenRelay_) {
    chosenRelay_ = ChooseRelay();
  }
  engine::Ref<Player> receiver = chosenRelay_;
  // The pitcher also takes over if the chosen relay has meanwhile come within the catch range.
  if (!receiver || !IsOutOfRange(*receiver)) {
    receiver = player_.GetTeam().GetPlayer(FieldPosition::Pitcher);
  }
  if (!receiver) {
    return;
  }
  if (player_.hands.IsTooFarToThrow(*receiver)) {
    // The fielder carries the ball towards the receiver, and each update tests the distance again
    // until a throw is possible.
    player_.movement.SetDestination(receiver->GetPosition());
    return;
  }
  player_.movement.StopDestination();
  player_.hands.ThrowTo(receiver, BallHandling::IfTooFar::Stay);
  // The next ball needs a new choice, because the fielders will stand elsewhere by then.
  ClearRelay();
}

void Fielding::Pursue() {
  const Ball& ball = player_.GetBall();
  if (!player_.IsInPosition() || ball.IsHeld()) {
    return;
  }
  const bool isReady = player_.GetAnimator().GetBool(PlayerParameter::catchReady);
  // A fielder who is ready to catch stays put while the ball is in the air. Once it is on the
  // floor, the second branch applies to them too, and leads them to where the ball is now instead
  // of where it was expected.
  if (!isReady && !ball.IsOnFloor() && player_.InZone(ball.GetCatchPosition())) {
    player_.movement.SetDestination(ball.GetCatchPosition());
  } else if (ball.IsOnFloor() && player_.InZone(ball.GetPosition())) {
    player_.movement.SetDestination(ball.GetPosition());
  }
}

void Fielding::TakeBallInReach() {
  const Ball& ball = player_.GetBall();
  BallHandling& hands = player_.hands;
  if (ball.IsHeld()) {
    return;
  }
  // This test ignores whom the ball is meant for, so a fielder close to its path takes a throw to
  // a teammate.
  if (ball.InRange(player_.GetPosition(), hands.GetCatchRange())) {
    if (ball.IsOnFloor()) {
      hands.PickupBall();
    } else {
      hands.CatchBall();
    }
    return;
  }
  const engine::Ref<Player>& receiver = ball.GetTravellingTo();
  // A ball without a receiver, such as a hit, is for anybody. This matters only for the glove test
  // below.
  const bool isForSomebodyElse = receiver && receiver != engine::Ref<Player>(&player_);
  if (hands.IsBallAtGlove() && !isForSomebodyElse) {
    hands.CatchBall();
  }
}

void Fielding::GoForLooseBall() {
  const FieldManager& field = player_.GetField();
  const Ball& ball = player_.GetBall();
  // Only a ball that lies or rolls on the floor is loose. One in the air is left to the other
  // methods.
  if (ball.IsHeld() || !ball.IsOnFloor() || field.IsReplacingFoulBall()) {
    return;
  }
  const glm::vec3 position = ball.GetPosition();
  // Tall fielders reach farther.
  const float reach = player_.movement.GetHeight();
  const bool isNear = ball.InRange(player_.GetPosition(), reach);
  // The catcher catches pitches instead of picking them up. See Catching.
  const bool isPitchToCatcher =
      player_.GetFieldPosition() == FieldPosition::Catcher && !ball.HasBeenHit();
  if (player_.InZone(position)) {
    player_.movement.SetDestination(position);
    if (isNear && !isPitchToCatcher) {
      player_.hands.PickupBall();
    }
  } else if (isNear && !player_.GetTeam().IsBallInZones()) {
    // Outside their own zone, fielders don't run for the ball. They pick it up if it is at their
    // feet and in no teammate's zone, since otherwise that teammate fetches it.
    player_.hands.PickupBall();
  }
}

void Fielding::ListenToHits() {
  // The callback captures `this`, so the subscription must not outlive this object.
  ballBeenHit_ = player_.GetBall().BallBeenHit().Subscribe([this] { OnBallBeenHit(); });
}

void Fielding::OnBallBeenHit() {
  // The event also arrives while the player's own team is batting.
  if (!player_.GetTeam().IsFielding()) {
    return;
  }
  const glm::vec3 catchPosition = player_.GetBall().GetCatchPosition();
  // Catching the ball comes before backing up or covering the base.
  if (player_.InZone(catchPosition)) {
    player_.movement.SetDestination(catchPosition);
    return;
  }
  // Only the shortstop and the second baseman listen to hits. One of them backs up the side where
  // the ball comes down, and the other covers second base. The left side is the shortstop's.
  const FieldManager& field = player_.GetField();
  // A distance of -4 means left: the shortstop backs up and the second baseman covers. Exactly 0
  // counts as left too, so the two never choose the same task.
  const bool goesLeft = field.GetDistanceRightOfCentre(player_.GetBall().GetEndPosition()) <= 0;
  const bool isShortStop = player_.GetFieldPosition() == FieldPosition::ShortStop;
  const bool isOnOwnSide = isShortStop ? goesLeft : !goesLeft;
  if (!isOnOwnSide) {
    player_.movement.SetDestination(field.GetSecondBaseCoverPosition());
  } else if (isShortStop) {
    BackUp(FieldPosition::ThirdBase, FieldPosition::LeftField);
  } else {
    BackUp(FieldPosition::FirstBase, FieldPosition::RightField);
  }
}

void Fielding::BackUp(FieldPosition infielderPosition, FieldPosition outfielderPosition) {
  const auto infielder = player_.GetTeam().GetPlayer(infielderPosition);
  const auto outfielder = player_.GetTeam().GetPlayer(outfielderPosition);
  if (infielder && outfielder) {
    // The goal is halfway between where the two stand at the moment of the hit. With one at x = 10
    // and the other at x = 30, it is x = 20. It doesn't follow them when they move. If either is
    // missing, the player gets no new destination.
    player_.movement.SetDestination((infielder->GetPosition() + outfielder->GetPosition()) / 2.0f);
  }
}

bool Fielding::AtBase() const {
  switch (player_.GetFieldPosition()) {
    case FieldPosition::FirstBase:
    case FieldPosition::ThirdBase:
      return GetDistance(player_, player_.GetBasePosition()->GetPosition()) <= maxDistanceToBase;
    case FieldPosition::SecondBase:
    case FieldPosition::ShortStop:
      // Measured from the place behind the base, not from the base. Somebody on the base itself is
      // about 0.99 units away from it, more than maxDistanceToBase, and doesn't count.
      return GetDistance(player_, player_.GetField().GetSecondBaseCoverPosition()) <=
             maxDistanceToBase;
    default:
      return false;
  }
}

// Returns whether the fielder has something to do with the ball. The four infielders return true
// even if they only run with it, which keeps PassToRelay from giving them another destination.
bool Fielding::PlayBall() {
  switch (player_.GetFieldPosition()) {
    case FieldPosition::FirstBase:
      PlayAsFirstBaseman();
      return true;
    case FieldPosition::SecondBase:
      PlayAsSecondBaseman();
      return true;
    case FieldPosition::ThirdBase:
      PlayAsThirdBaseman();
      return true;
    case FieldPosition::ShortStop:
      PlayAsShortStop();
      return true;
    case FieldPosition::LeftField:
    case FieldPosition::CentreField:
    case FieldPosition::RightField:
      if (ThrowFromOutfield()) {
        return true;
      }
      // HasJustThrown is also true for a fielder who gets the ball back right after a throw.
      return !player_.hands.HasJustThrown() && ThrowToRelayOnTheWay();
    default:
      return false;
  }
}

// A base is named after the fielder who guards it, so Catcher stands for the home plate.
bool Fielding::IsRunnerComingTo(FieldPosition base) const {
  return CheckForBatterToBase(player_.GetField(), base, Purpose::Throw);
}

void Fielding::PlayAsFirstBaseman() {
  // The order of the branches is the order of importance. Once the player touches the base,
  // PlayHeldBall looks for the out there, and this method turns to runners farther on.
  if (!player_.IsTouchingBase() && IsRunnerComingTo(FieldPosition::FirstBase)) {
    player_.movement.SetDestination(player_.GetBasePosition());
  } else if (IsRunnerComingTo(FieldPosition::SecondBase)) {
    ThrowToSecondBase();
  } else if (IsRunnerComingTo(FieldPosition::Catcher)) {
    player_.hands.ThrowTo(FieldPosition::Catcher);
  } else {
    player_.hands.ThrowTo(FieldPosition::Pitcher);
  }
}

void Fielding::PlayAsSecondBaseman() {
  if (IsRunnerComingTo(FieldPosition::SecondBase)) {
    constexpr FieldPosition partner = FieldPosition::ShortStop;
    // Second base comes first, even if another runner is on the way to first or third base.
    CoverSecondBase(partner);
  } else if (IsRunnerComingTo(FieldPosition::FirstBase)) {
    player_.hands.ThrowTo(FieldPosition::FirstBase);
  } else if (IsRunnerComingTo(FieldPosition::ThirdBase)) {
    // The shortstop passes the ball on to third base.
    player_.hands.ThrowTo(FieldPosition::ShortStop);
  } else {
    player_.hands.ThrowTo(FieldPosition::Pitcher);
  }
}

void Fielding::PlayAsThirdBaseman() {
  if (!player_.IsTouchingBase() && IsRunnerComingTo(FieldPosition::ThirdBase)) {
    player_.movement.SetDestination(player_.GetBasePosition());
  } else if (IsRunnerComingTo(FieldPosition::Catcher)) {
    // Runners to first or second base aren't considered from here. If they are the only ones, the
    // ball goes to the pitcher.
    player_.hands.ThrowTo(FieldPosition::Catcher);
  } else {
    player_.hands.ThrowTo(FieldPosition::Pitcher);
  }
}

void Fielding::PlayAsShortStop() {
  if (IsRunnerComingTo(FieldPosition::SecondBase)) {
    constexpr FieldPosition partner = FieldPosition::SecondBase;
    CoverSecondBase(partner);
  } else if (IsRunnerComingTo(FieldPosition::ThirdBase)) {
    player_.hands.ThrowTo(FieldPosition::ThirdBase);
  } else {
    player_.hands.ThrowTo(FieldPosition::Pitcher);
  }
}

// Returns false if no runner is worth a throw from this position, and PlayBall then looks for a
// relay. Second base has priority: with runners on the way to first and second base, the right
// fielder throws to second. A runner to first base alone concerns only the right fielder.
bool Fielding::ThrowFromOutfield() {
  const FieldPosition position = player_.GetFieldPosition();
  const bool isRightFielder = position == FieldPosition::RightField;
  if (IsRunnerComingTo(FieldPosition::SecondBase)) {
    if (position == FieldPosition::LeftField) {
      // The shortstop stands between left field and second base, and passes the ball on.
      player_.hands.ThrowTo(FieldPosition::ShortStop);
    } else {
      ThrowToSecondBase();
    }
    return true;
  }
  // The right fielder is far away from third base, but close to first base.
  if (!isRightFielder && IsRunnerComingTo(FieldPosition::ThirdBase)) {
    player_.hands.ThrowTo(FieldPosition::ShortStop);
    return true;
  }
  if (isRightFielder && IsRunnerComingTo(FieldPosition::FirstBase)) {
    player_.hands.ThrowTo(FieldPosition::FirstBase);
    return true;
  }
  return false;
}

void Fielding::CoverSecondBase(FieldPosition partnerPosition) {
  const glm::vec3 base = player_.GetField().GetSecondBaseCoverPosition();
  const auto partner = player_.GetTeam().GetPlayer(partnerPosition);
  // If this player is 3 units from the place and the partner 5, this player runs there with the
  // ball. The other way round, the partner gets the ball. Without a partner, the player always
  // runs.
  const bool isClosest = !partner || GetDistance(player_, base) < GetDistance(*partner, base);
  if (isClosest) {
    player_.movement.SetDestination(base);
  } else {
    player_.hands.ThrowTo(partnerPosition);
  }
}

void Fielding::ThrowToSecondBase() {
  const auto secondBaseman = player_.GetTeam().GetPlayer(FieldPosition::SecondBase);
  const bool isBaseCovered = secondBaseman && secondBaseman->fielding.AtBase();
  // After a hit, either of the two may be covering the base, see OnBallBeenHit. The shortstop is
  // also the choice while nobody has arrived, and then decides in PlayAsShortStop whether to run
  // to the base or throw.
  player_.hands.ThrowTo(isBaseCovered ? FieldPosition::SecondBase : FieldPosition::ShortStop);
}

bool Fielding::IsOutOfRange(const Player& other, float rangeFactor) const {
  // With a catch range of 2 and a factor of 2, the other player must be more than 4 units away.
  return GetDistance(player_, other.GetPosition()) > rangeFactor * player_.hands.GetCatchRange();
}

bool Fielding::IsFartherFromPitcher(const Player& other) const {
  const glm::vec3 pitcherPosition =
      player_.GetField().GetFieldPosition(FieldPosition::Pitcher)->GetPosition();
  // An equal distance counts as farther, so a relay has to bring the ball strictly closer to the
  // pitcher's place.
  return GetDistance(other, pitcherPosition) >= GetDistance(player_, pitcherPosition);
}

engine::Ref<Player> Fielding::ChooseRelay() const {
  // One draw decides for the whole search: below 0.4 the farthest candidate wins, otherwise the
  // closest. With candidates at 8 and 12 units, that is the one at 12 or the one at 8.
  const bool wantsFarthest = engine::GetService<engine::Random>().GetValue() < farthestRelayChance;
  engine::Ref<Player> chosen;
  float chosenDistance = 0;
  for (const FieldPosition position : GetClosestFielder(player_.GetFieldPosition())) {
    const engine::Ref<Player> candidate = player_.GetTeam().GetPlayer(position);
    // The ball has to get closer to the pitcher's mound, unless the pitcher receives it.
    if (!candidate || !IsOutOfRange(*candidate) ||
        (position != FieldPosition::Pitcher && IsFartherFromPitcher(*candidate))) {
      continue;
    }
    const float distance = GetDistance(player_, candidate->GetPosition());
    const bool isBetter = wantsFarthest ? distance >= chosenDistance : distance <= chosenDistance;
    // The first candidate has to be accepted without a comparison, because chosenDistance starts
    // at 0 and nobody could be closer than that. The result stays null if no candidate qualifies.
    if (!chosen || isBetter) {
      chosen = candidate;
      chosenDistance = distance;
    }
  }
  return chosen;
}

bool Fielding::ThrowToRelayOnTheWay() {
  const engine::Ref<Player> relay = ChooseRelay();
  // Unlike in ChooseRelay, the pitcher too has to be closer to the pitcher's place than this
  // player.
  if (!relay || player_.hands.IsTooFarToThrow(*relay) || !IsOutOfRange(*relay, relayRangeFactor) ||
      IsFartherFromPitcher(*relay)) {
    return false;
  }
  // This is where the player is running with the ball, so the detour is measured against that run.
  const glm::vec3 destination = player_.movement.GetDestination();
  const float directDistance = GetDistance(player_, destination);
  const float relayedDistance =
      GetDistance(player_, relay->GetPosition()) + GetDistance(*relay, destination);
  // If the destination is 20 units away, and the way over the relay is 12 + 10 = 22, the detour is
  // 2. That is within the limit of 3 on a standard field. On a field with a scale of 1.5, the
  // limit is 4.5.
  const float detour = relayedDistance - directDistance;
  const bool isOnTheWay = detour <= player_.GetField().Scale(considerDistance);
  // Once PassToRelay has decided to relay the ball, any detour is fine.
  if (!isOnTheWay && !chosenRelay_) {
    return false;
  }
  player_.movement.StopDestination();
  player_.hands.ThrowTo(relay, BallHandling::IfTooFar::Stay);
  return true;
}

}  // namespace Game
