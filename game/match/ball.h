#pragma once

#include <glm/geometric.hpp>
#include <glm/vec3.hpp>

#include "engine/base/event.h"
#include "engine/scene/transform.h"

namespace engine {
class Animator;
class RigidBody;
class TrailRenderer;
}  // namespace engine

namespace Game {

enum class HitKind { Fair, Foul, HomeRun };

class FieldPlaces;
class Player;

// The one ball of the match. It is in somebody's hand, flies to where it was hit, pitched or
// thrown, or rolls on the ground. Its flight is that of a body under gravity; nobody steers it.
class Ball final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Ball>& type);

  // Belongs to this field.
  void Setup(const FieldPlaces& places);

  // Each sends the ball from one point so that it comes down at the other.
  void Hit(const glm::vec3& start, const glm::vec3& end, HitKind kind);
  enum class PitchKind { Strike, Ball };
  void Pitch(const glm::vec3& start, const glm::vec3& end, PitchKind kind);
  void Throw(const glm::vec3& start, const glm::vec3& end, const engine::Ref<Player>& receiver);

  // Puts the ball into a hand of the player.
  void Hold(const engine::Ref<Player>& holder, const engine::Ref<engine::Transform>& hand);
  // Who has it in his hand; nobody while it is still on its way into the glove.
  const engine::Ref<Player>& GetHolder() const { return holder_; }
  void Drop();
  // Where it is, even in the air.
  void Stop();
  // Somebody has caught it and moves it into his glove.
  void SetHeld();

  // The pitcher winds up: whatever was hit belongs to the last play.
  void BeginPlay() { beenHit_ = false; }
  // He is about to let go of it.
  void ThrowPitchEvent() { ballPitched_.Raise(); }
  engine::Event<>& BallPitched() { return ballPitched_; }
  engine::Event<>& BallBeenHit() { return ballBeenHit_; }

  glm::vec3 GetPosition() const { return GetTransform()->GetPosition(); }
  bool InRange(const glm::vec3& position, float range) const;
  // Where it was last hit, pitched or thrown.
  const glm::vec3& GetStartPosition() const { return startPosition_; }
  const glm::vec3& GetEndPosition() const { return endPosition_; }
  float GetFlightDistance() const { return glm::distance(startPosition_, endPosition_); }
  // A little short of where the ball comes down, where it can still be reached.
  glm::vec3 GetCatchPosition() const;

  // It has come down among the people, and nobody sees it again until a player has it.
  bool IsGone() const { return gone_; }
  bool IsHeld() const { return held_; }
  // It lies, rolls or rests in a hand, or has bounced since the last frame.
  bool IsOnFloor() const { return !inAir_ || bounces_; }
  bool HasBounced() const { return hasBounced_; }
  // It has come down, and was not thrown to anybody: whoever is near may take it.
  bool IsLoose() const { return hasBounced_ && !travellingTo_; }
  // The play began with a hit; false again from the next wind-up on.
  bool HasBeenHit() const { return beenHit_; }
  // Pitched, and not yet in the catcher's glove.
  bool HasBeenPitched() const { return beenPitched_; }
  void SetBeenPitched(bool pitched) { beenPitched_ = pitched; }
  // From a hit until the ball touches the ground or a hand.
  bool IsOnFirstTravel() const { return firstTravel_; }
  // Whom a throw is meant for.
  const engine::Ref<Player>& GetTravellingTo() const { return travellingTo_; }
  void ResetTravellingTo() { travellingTo_ = nullptr; }

  // Nobody catches a fireball before it has touched the ground.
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
  void SetGone(bool gone);

  // Authored below the ball, but it lies on the ground.
  engine::Ref<engine::Transform> shadow_;
  engine::Ref<engine::SceneObject> look_;

  // Of the distances of play.
  float scale_ = 1;

  engine::Ref<engine::RigidBody> body_;
  engine::Ref<engine::TrailRenderer> trail_;
  engine::Ref<engine::Animator> animator_;
  // The hand that it moves with. It is no child of that, since the ball outlives its holders.
  engine::Ref<engine::Transform> hand_;
  engine::Ref<Player> holder_;
  bool inHand_ = false;
  // Until it has come from his other hand.
  float handChange_ = 0;
  glm::vec3 startPosition_{0};
  glm::vec3 endPosition_{0};
  engine::Ref<Player> travellingTo_;
  bool inAir_ = false;
  // It has touched the ground since the last frame, and left it again. On a slow screen the whole
  // bounce lies between two frames, and whoever has the ball at his feet must not miss it.
  bool bounces_ = false;
  bool hasBounced_ = false;
  bool held_ = false;
  bool gone_ = false;
  bool beenHit_ = false;
  bool beenPitched_ = false;
  bool firstTravel_ = false;
  bool canBeCaught_ = true;
  // Fair again with the next throw.
  HitKind hitKind_ = HitKind::Fair;
  engine::EventSource<> ballPitched_;
  engine::EventSource<> ballBeenHit_;
};

}  // namespace Game
