#pragma once

#include <glm/vec3.hpp>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/enums.h"

namespace Game {

class Player;

// The role of the seven fielders other than the pitcher and the catcher. They guard their zones, go
// for the ball, and decide where to throw it.
class Fielding {
 public:
  explicit Fielding(Player& player) : player_(player) {}

  void Update();
  // Fetches a ball that lies in this fielder's zone, or right beside them in nobody's zone. The
  // pitcher and the catcher use this, too.
  void GoForLooseBall();

  // Only the second baseman and the shortstop listen to hits, because they have to move as soon as
  // the ball is hit.
  void ListenToHits();
  void IgnoreHits() { ballBeenHit_.End(); }

  // Whether the fielder stands at the base that they cover.
  bool AtBase() const;
  void StopWaitingForFlyBall() { waitingToCatchOut_ = false; }
  void ClearRelay() { chosenRelay_ = nullptr; }

 private:
  // Gets ready to catch a fly ball that comes down here. Stops that when the ball has bounced.
  void UpdateReadiness();
  // Looks at a ball that was hit, or else at the catcher.
  void WatchPlay();
  // Whether the fielder is close to the place where a fly ball comes down.
  bool IsNearLandingPosition() const;
  void ReturnDeadBall();
  void PlayHeldBall();
  // Throws the ball to a team member who is closer to the pitcher, or to the pitcher. Runs towards
  // them if they are too far away.
  void PassToRelay();
  // Runs to a ball that comes down or lies in this fielder's zone.
  void Pursue();
  void TakeBallInReach();

  void OnBallBeenHit();
  // Fills the gap between an infielder and an outfielder.
  void BackUp(FieldPosition infielderPosition, FieldPosition outfielderPosition);
  // Throws the ball or runs with it: to a base that a runner is coming to, otherwise towards the
  // pitcher. Returns false if an outfielder finds nobody to throw to.
  bool PlayBall();
  // Whether a runner is on the way to the base that the fielder at this position covers.
  bool IsRunnerComingTo(FieldPosition base) const;
  void PlayAsFirstBaseman();
  void PlayAsSecondBaseman();
  void PlayAsThirdBaseman();
  void PlayAsShortStop();
  // Throws the ball to a base that a runner is coming to. Returns false if there is none.
  bool ThrowFromOutfield();
  // Runs to second base with the ball, or throws it to the partner if they are closer to the base.
  void CoverSecondBase(FieldPosition partnerPosition);
  void ThrowToSecondBase();
  // Returns false if nobody who could relay the ball stands close to its way.
  bool ThrowToRelayOnTheWay();
  // Whether the team member stands farther away than this many times the fielder's catch range.
  bool IsOutOfRange(const Player& other, float rangeFactor = 1) const;
  // Whether the other team member isn't closer to the pitcher's place than this one.
  bool IsFartherFromPitcher(const Player& other) const;
  // Chooses who relays the ball: usually the closest candidate, sometimes the farthest.
  engine::Ref<Player> ChooseRelay() const;

  Player& player_;
  // The team member who was chosen to relay the ball.
  engine::Ref<Player> chosenRelay_;
  // Whether the fielder is waiting under a fly ball.
  bool waitingToCatchOut_ = false;
  engine::Subscription ballBeenHit_;
};

}  // namespace Game
