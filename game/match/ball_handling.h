#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/component.h"
#include "game/rules/enums.h"

namespace Game {

class Player;

// Makes a team member catch, hold, pick up and throw the ball.
class BallHandling {
 public:
  explicit BallHandling(Player& player) : player_(player) {}

  void Setup();
  // Call this in each frame, before the update of the team member's role (pitching, catching or
  // fielding).
  void Update(float seconds);

  bool HasBall() const;
  bool IsCatching() const { return isCatching_; }
  // True from the wind-up to the end of the throw.
  bool IsThrowing() const { return throwing_; }
  // Whether the team member is throwing, catching or picking up the ball, and must finish that
  // before doing anything else.
  bool IsBusy() const { return throwing_ || isCatching_ || pickingUpBall_; }
  // True for a moment after the ball has left the hand.
  bool HasJustThrown() const { return thrown_; }
  void ClearThrown() { thrown_ = false; }
  float GetCatchRange() const { return catchRange_; }
  // Whether nobody holds the ball, and the glove can reach it.
  bool IsBallAtGlove() const;

  // Tries to catch the ball, and returns whether that worked. A hit that is caught in the air puts
  // the batter out.
  bool CatchBall();
  // Moves the ball into this team member's hand at once, however far away it is.
  void GiveBall();
  void DropBall();
  void PickupBall();

  // Throws the ball to a team member, or runs towards them if they are too far away.
  void ThrowTo(FieldPosition position);
  bool IsTooFarToThrow(const Player& receiver) const;
  enum class IfTooFar { RunThere, Stay };
  void ThrowTo(const engine::Ref<Player>& receiver, IfTooFar ifTooFar);
  // Turns to the receiver, and takes the ball in the throwing hand.
  void WindUp(const engine::Ref<Player>& receiver);
  const engine::Ref<Player>& GetReceiver() const { return playerThrownTo_; }
  // Call this when the ball has left the hand. HasJustThrown then returns true for a moment.
  void MarkThrown();

  // Called by PlayerAnimationHelper at certain moments of the throwing animation. Pitching also
  // calls EndThrow, when the ball is pitched.
  void ReleaseThrownBall();
  void EndThrow() { throwing_ = false; }
  void SwitchCaughtHands();

 private:
  void UpdateThrow(float seconds);
  // Allows the next catch some time after the last one.
  void UpdateCatchDelay(float seconds);
  // Decides whether an attempt to catch the ball succeeds. Depends on the ball, the fielder's skill
  // and luck.
  bool DecideCatch() const;
  float GetCatchChance() const;
  // Whether this team member can catch the ball even if luck is against them.
  bool CatchesWithoutLuck() const;
  engine::Ref<Player> Self() const;
  // Stops the ball, which then glides into the glove.
  void StartCatch();
  void PutHitterOut(Player& hitter);
  void MissBall();
  void HoldBall();
  void MoveBallToHand(const engine::Ref<engine::Transform>& hand);
  // Moves a ball that this team member is catching or picking up.
  void MoveBall(float seconds);
  void MoveBallIntoGlove(float seconds);
  void MoveBallToPickupHeight(float seconds);
  // Returns where the throw goes: near the receiver, who may fail to catch it.
  glm::vec3 GetThrowPosition(const engine::Ref<Player>& receiver) const;
  engine::Routine FinishPickup();

  Player& player_;
  float catchRange_ = 0;
  float baseThrowRange_ = 0;
  bool canCatch_ = true;
  bool isCatching_ = false;
  bool pickingUpBall_ = false;
  bool throwing_ = false;
  bool thrown_ = false;
  // How long the team member has held the ball since the last call of MoveBallToHand, in seconds.
  float timeWithBall_ = 0;
  float timeCatchingBall_ = 0;
  float timeAfterCatch_ = 0;
  float timeSinceThrown_ = 0;
  float timeThrowing_ = 0;
  glm::vec3 throwToPosition_{0};
  engine::Ref<Player> playerThrownTo_;
};

}  // namespace Game
