#pragma once

#include <glm/vec3.hpp>

#include "engine/base/event.h"
#include "engine/scene/transform.h"

namespace engine {
class Animator;
class RigidBody;
class TrailRenderer;
}  // namespace engine

namespace Game {

class FieldPlaces;
class Player;

// The ball of the match. It is in a team member's hand, flying after a hit, pitch or throw, or
// lying or rolling on the ground.
class Ball final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Ball>& type);

  // Adapts the ball to the size of the field.
  void Setup(const FieldPlaces& places);

  // Hit, Pitch and Throw send the ball from `start` towards `end`.
  void Hit(const glm::vec3& start, const glm::vec3& end);
  enum class PitchKind { Strike, Ball };
  void Pitch(const glm::vec3& start, const glm::vec3& end, PitchKind kind);
  void Throw(const glm::vec3& start, const glm::vec3& end, const engine::Ref<Player>& receiver);

  // Puts the ball into the holder's hand. From then on, the ball follows the hand.
  void Hold(const engine::Ref<Player>& holder, const engine::Ref<engine::Transform>& hand);
  // The team member who has the ball in their hand. Null while a caught ball is still moving into
  // the glove.
  const engine::Ref<Player>& GetHolder() const { return holder_; }
  void Drop();
  // Stops the ball where it is, even in the air.
  void Stop();
  // Marks the ball as caught, while it is still moving into the fielder's glove.
  void SetHeld();

  // Called when the pitcher winds up. Resets HasBeenHit, which only refers to the current play.
  void BeginPlay() { beenHit_ = false; }
  // Called just before the pitcher releases the ball.
  void ThrowPitchEvent() { ballPitched_.Raise(); }
  engine::Event<>& BallPitched() { return ballPitched_; }
  engine::Event<>& BallBeenHit() { return ballBeenHit_; }

  glm::vec3 GetPosition() const { return GetTransform()->GetPosition(); }
  bool InRange(const glm::vec3& position, float range) const;
  // Where the last hit, pitch or throw started.
  const glm::vec3& GetStartPosition() const { return startPosition_; }
  const glm::vec3& GetEndPosition() const { return endPosition_; }
  // A point shortly before the place where the ball comes down. Fielders wait there to catch it in
  // the air.
  glm::vec3 GetCatchPosition() const;

  bool IsHeld() const { return held_; }
  // Whether the ball is on the ground or in a hand. Also true for one frame when the ball bounces,
  // so that a fielder right beside it can take it.
  bool IsOnFloor() const { return !inAir_ || bouncedThisFrame_; }
  bool HasBounced() const { return hasBounced_; }
  // Whether the ball has been hit in this play. Reset when the pitcher winds up again.
  bool HasBeenHit() const { return beenHit_; }
  // True from the pitch until the catcher has the ball.
  bool HasBeenPitched() const { return beenPitched_; }
  void SetBeenPitched(bool pitched) { beenPitched_ = pitched; }
  // True from a hit until the ball touches the ground or is in somebody's hand.
  bool IsHitInFlight() const { return hitInFlight_; }
  // The fielder for whom the current throw is meant.
  const engine::Ref<Player>& GetTravellingTo() const { return travellingTo_; }
  void ResetTravellingTo() { travellingTo_ = nullptr; }

  // False after a hit with the fireball power-up, until the ball has touched the ground.
  bool CanBeCaught() const { return canBeCaught_; }
  void SetCanBeCaught(bool canBeCaught) { canBeCaught_ = canBeCaught; }
  void SetOnFire(bool burning);
  void ResetPowerUps() { canBeCaught_ = true; }

  void OnCreated() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDestroyed() override;
  void OnCollisionEnter(const engine::Collision& collision) override;
  void OnCollisionExit(const engine::Collision& collision) override;

 private:
  void Launch(const glm::vec3& start, const glm::vec3& end, float degrees);
  void LeaveHand();
  void MoveWithHand(float seconds);
  void UpdateShadow();
  void HideTrail();

  // The ball's shadow. In the prefab, it is a child of the ball, but it stays flat on the ground
  // while the ball flies.
  engine::Ref<engine::Transform> shadow_;

  // The size of this field, relative to the standard field. See FieldPlaces::Scale.
  float scale_ = 1;

  engine::Ref<engine::RigidBody> body_;
  engine::Ref<engine::TrailRenderer> trail_;
  engine::Ref<engine::Animator> animator_;
  // The hand that the ball follows. The ball isn't a child of the hand, because it would then be
  // destroyed together with the team member.
  engine::Ref<engine::Transform> hand_;
  engine::Ref<Player> holder_;
  // False while a caught ball is still moving into the glove. `held_` is already true then.
  bool followsHand_ = false;
  // How many seconds the ball still needs to reach `hand_`.
  float secondsToHand_ = 0;
  glm::vec3 startPosition_{0};
  glm::vec3 endPosition_{0};
  engine::Ref<Player> travellingTo_;
  bool inAir_ = false;
  // Whether the ball has bounced since the last frame. A fielder right beside the ball may then
  // take it, even if it is already in the air again.
  bool bouncedThisFrame_ = false;
  bool hasBounced_ = false;
  bool held_ = false;
  bool beenHit_ = false;
  bool beenPitched_ = false;
  bool hitInFlight_ = false;
  bool canBeCaught_ = true;
  engine::EventSource<> ballPitched_;
  engine::EventSource<> ballBeenHit_;
};

}  // namespace Game
