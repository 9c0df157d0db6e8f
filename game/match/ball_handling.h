#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/component.h"
#include "game/rules/enums.h"

namespace Game {

class Player;

// A player's hands: catching the ball, holding it, picking it up and throwing it.
class BallHandling {
 public:
  explicit BallHandling(Player& player) : player_(player) {}

  void Setup();
  // Before the player's role in each frame.
  void Update(float seconds);

  bool HasBall() const;
  bool IsCatching() const { return isCatching_; }
  bool IsPickingUp() const { return pickingUpBall_; }
  // In either way.
  bool IsTakingBall() const { return isCatching_ || pickingUpBall_; }
  // From the wind-up to the end of the movement.
  bool IsThrowing() const { return throwing_; }
  // His other duties wait.
  bool IsBusy() const { return throwing_ || IsTakingBall(); }
  // He has only just let go of the ball.
  bool HasThrown() const { return thrown_; }
  void ForgetThrow() { thrown_ = false; }
  float GetCatchRange() const { return catchRange_; }
  // In flight or on the ground, and near his glove.
  bool IsBallAtGlove() const;

  // Tries to. A ball that is caught in the air puts its hitter out.
  bool CatchBall();
  // Straight into his hand.
  void GiveBall();
  void DropBall();
  void PickupBall();

  // Runs towards a receiver who is too far away.
  void ThrowTo(FieldPosition position);
  bool IsTooFarToThrow(const Player& receiver) const;
  enum class TooFar { RunThere, Stay };
  void ThrowTo(const engine::Ref<Player>& receiver, TooFar tooFar);
  // While play rests, the ball goes back to the pitcher's place all the same.
  void ReturnBall();
  // Into the throwing hand, towards the catcher.
  void WindUp(const engine::Ref<Player>& receiver);
  const engine::Ref<Player>& GetReceiver() const { return playerThrownTo_; }
  // The ball has left his hand.
  void LetGo();

  // His figure's movement has come so far.
  void ReleaseThrownBall();
  void EndThrow() { throwing_ = false; }
  void SwitchCaughtHands();

 private:
  // For want of luck or of a ball that can be caught.
  bool CanCatchNow() const;
  engine::Ref<Player> Self() const;
  void CatchTheBall();
  void MissTheBall();
  void HoldBall();
  void TakeInHand(const engine::Ref<engine::Transform>& hand);
  void MoveBall(float seconds);
  glm::vec3 GetThrowPosition(const engine::Ref<Player>& receiver) const;
  engine::Routine FinishPickup();

  Player& player_;
  float catchRange_ = 0;
  float baseThrowRange_ = 0;
  bool canThrow_ = false;
  bool canCatch_ = true;
  bool isCatching_ = false;
  bool pickingUpBall_ = false;
  bool throwing_ = false;
  bool thrown_ = false;
  float timeWithBall_ = 0;
  float timeCatchingBall_ = 0;
  float timeAfterCatch_ = 0;
  float timeSinceThrown_ = 0;
  float timeThrowing_ = 0;
  glm::vec3 throwToPosition_{0};
  engine::Ref<Player> playerThrownTo_;
};

}  // namespace Game
