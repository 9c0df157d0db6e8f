#pragma once

#include <glm/vec3.hpp>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/enums.h"

namespace Game {

class Player;

// One of the seven fielders: guards his zone, goes for the ball, and decides where it goes next.
class Fielding {
 public:
  explicit Fielding(Player& player) : player_(player) {}

  void Update();
  // A ball that lies about belongs to whoever guards the ground there. For all fielding roles.
  void GoForLooseBall();

  // The two between second base and its neighbours move as soon as the ball is hit.
  void ListenToHits();
  void IgnoreHits() { ballBeenHit_.End(); }

  void GoForBall(const glm::vec3& place);

  // He stands on the base that he covers.
  bool AtBase() const;
  void StopWaiting() { waitingToCatchOut_ = false; }
  void ForgetRelay() { closestPlayer_ = nullptr; }

 private:
  void GetReady();
  // Of a fly ball.
  bool IsNearCatch() const;
  // Looks after it, then goes back to his place.
  void WatchHomeRun();
  void ReturnDeadBall();
  void PlayHeldBall();
  // Two never run to the same ball: once it is somebody else's, he goes back to his place.
  void LeaveOthersBall();
  void Pursue();
  // Where he gets the ball: below its flight, and once it has bounced, wherever it is.
  glm::vec3 GetBallPlace() const;
  void Reach();

  void OnBallBeenHit();
  // Acts on what the runners do. False when he has to find somebody to relay the ball.
  bool CanThrowToBase();
  bool PlayFromOutfield();
  void CoverSecondBase(FieldPosition partner);
  void ThrowToSecondBase();
  bool ThrowToCloserPlayer();
  bool IsTooNearForRelay(const Player& receiver) const;
  engine::Ref<Player> GetClosestPlayer() const;

  Player& player_;
  // Whom he has chosen to relay the ball.
  engine::Ref<Player> closestPlayer_;
  // Stands under a fly ball.
  bool waitingToCatchOut_ = false;
  // On his way to it.
  bool goesForBall_ = false;
  engine::Subscription ballBeenHit_;
};

}  // namespace Game
