#include "engine/world/rigid_body.h"

#include "engine/base/object_heap.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/world/physics.h"
#include "tests/application_fixture.h"

namespace engine {
namespace RigidBodyTests {

using Events = std::vector<std::string>;

class GroundListener final : public Component {
 public:
  ENGINE_BASES(GroundListener, Component);
  void OnCollisionEnter(const Collision& collision) override { Record("hit", collision); }
  void OnCollisionExit(const Collision& collision) override { Record("leave", collision); }
  Events TakeEvents() { return std::exchange(events_, {}); }

 private:
  void Record(const std::string& event, const Collision& collision) {
    events_.push_back(event + " " + collision.collider->GetName());
  }
  Events events_;
};

class RigidBodyTest : public tests::ApplicationFixture {
 protected:
  static constexpr float radius = 0.25f;
  // The length of a physics step, in seconds.
  static constexpr double step = 0.02;
  static constexpr int groundLayer = 12;
  static constexpr float gravity = 10;

  RigidBodyTest() {
    StartEmptyScene();
    GetService<Physics>().gravity = {0, -gravity, 0};
    ball_ = CreateBall({0, 10, 0});
    transform_ = ball_->GetTransform();
    listener_ = ball_->GetSceneObject()->AddComponent<GroundListener>();
  }

  static Ref<RigidBody> CreateBall(const glm::vec3& position) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Ball");
    object->GetTransform()->SetPosition(position);
    object->AddComponent<SphereCollider>()->radius = radius;
    return object->AddComponent<RigidBody>();
  }
  static Ref<BoxCollider> CreateBox(const glm::vec3& position, const glm::vec3& size) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Box");
    object->GetTransform()->SetPosition(position);
    const Ref<BoxCollider> box = object->AddComponent<BoxCollider>();
    box->size = size;
    return box;
  }
  // The top of the ground is at height 0.
  static Ref<BoxCollider> CreateGround() {
    const Ref<BoxCollider> ground = CreateBox({0, -0.5f, 0}, {200, 1, 200});
    ground->GetSceneObject()->SetName("ground");
    ground->GetSceneObject()->SetLayer(groundLayer);
    return ground;
  }

  void RunSeconds(double seconds) {
    RunFrames(static_cast<int>(std::lround(seconds / step)), step);
  }
  glm::vec3 GetPosition() const { return transform_->GetPosition(); }

  void PutBallIntoCart() {
    const Ref<SceneObject> cart = GetService<Scenes>().CreateObject("Cart");
    cart->GetTransform()->SetPosition({1, 2, 3});
    ball_->GetSceneObject()->SetParent(cart);
  }

  Ref<RigidBody> ball_;
  Ref<Transform> transform_;
  Ref<GroundListener> listener_;
};

TEST_F(RigidBodyTest, ThrownBallFollowsGravity) {
  ball_->SetVelocity({3, 10, 20});
  // One more step, because the ball is shown up to a step late.
  RunSeconds(2 + step);
  // With a gravity of 10, the ball has risen for a second and fallen for a second, so it is at its
  // first height again, which is 10, too.
  EXPECT_LT(glm::distance(GetPosition(), {3 * 2, 10, 20 * 2}), 0.01f) << GetPosition().y;
  EXPECT_NEAR(ball_->GetVelocity().y, 10 - gravity * (2 + step), 1e-3f);
}

TEST_F(RigidBodyTest, DragSlowsTheBallExponentially) {
  ball_->usesGravity = false;
  ball_->drag = 1;
  ball_->SetVelocity({0, 0, 20});
  RunSeconds(1);
  EXPECT_NEAR(ball_->GetVelocity().z, 20 * std::exp(-ball_->drag), 0.1f);
}

TEST_F(RigidBodyTest, BallMovesEvenlyAtAnyFrameRate) {
  ball_->usesGravity = false;
  PutBallIntoCart();  // Its local position now differs from its position in the world.
  for (const int framesPerSecond : {30, 60, 144}) {
    constexpr float speed = 20;
    const float movementPerFrame = speed / static_cast<float>(framesPerSecond);
    ball_->SetVelocity({0, 0, speed});
    // The new velocity shows from the next step on.
    RunFrames(4, 1.0 / framesPerSecond);
    for (int frame = 0; frame < framesPerSecond; ++frame) {
      const glm::vec3 before = GetPosition();
      RunFrames(1, 1.0 / framesPerSecond);
      EXPECT_NEAR(GetPosition().z - before.z, movementPerFrame, movementPerFrame * 0.01f)
          << "frame " << frame << " at " << framesPerSecond << " fps";
    }
  }
}

// Between two steps, a ball is shown behind its real position. Moving the ball must replace both.
TEST_F(RigidBodyTest, MovedBallContinuesFromItsNewPosition) {
  ball_->usesGravity = false;
  PutBallIntoCart();  // Its local position now differs from its position in the world.
  for (const int framesPerSecond : {30, 60, 144}) {
    constexpr float speed = 20;
    ball_->SetVelocity({0, 0, speed});
    RunFrames(4, 1.0 / framesPerSecond);
    transform_->SetPosition({0, 5, 0});
    RunFrames(1, 0.001);
    // In such a short time, there is at most one step.
    EXPECT_GE(GetPosition().z, 0);
    EXPECT_LE(GetPosition().z, speed * step);
  }
}

// Between two steps, a ball is shown behind its real position. It must not jump there.
TEST_F(RigidBodyTest, StoppedBallStaysWhereItIsShown) {
  ball_->usesGravity = false;
  PutBallIntoCart();  // Its local position now differs from its position in the world.
  for (const int framesPerSecond : {30, 60, 144}) {
    ball_->SetVelocity({0, 0, 20});
    RunFrames(4, 1.0 / framesPerSecond);
    const glm::vec3 shown = GetPosition();
    ball_->SetKinematic(true);
    RunFrames(2, 1.0 / framesPerSecond);
    EXPECT_EQ(GetPosition(), shown);
    ball_->SetKinematic(false);
  }
}

TEST_F(RigidBodyTest, FastBallDoesNotPassThroughThinWalls) {
  ball_->usesGravity = false;
  const Ref<BoxCollider> wall = CreateBox({0, 10, 10}, {100, 100, 0});
  struct Shot {
    glm::vec3 velocity;
    glm::vec3 wallAngles;
  };
  for (const Shot& shot : {Shot{{0, 0, 60}, {0, 0, 0}}, Shot{{50, 0, 60}, {0, 0, 0}},
                           Shot{{0, 0, 900}, {0, 0, 0}}, Shot{{0, 0, 60}, {30, 40, 0}}}) {
    wall->GetTransform()->SetRotation(RotationFromEuler(shot.wallAngles));
    // Try several distances, so that the physics steps end at different places near the wall.
    for (float start = 0; start < 1.2f; start += 0.17f) {
      transform_->SetPosition({0, 10, start});
      ball_->SetVelocity(shot.velocity);
      RunSeconds(0.4);
      const float distanceBehindWall = glm::dot(GetPosition() - wall->GetTransform()->GetPosition(),
                                                wall->GetTransform()->GetForward());
      // The ball may sink a little into the wall.
      EXPECT_LT(distanceBehindWall, -radius * 0.9f)
          << "speed " << shot.velocity.z << ", start " << start;
    }
  }
}

TEST_F(RigidBodyTest, BallPassesThroughTriggers) {
  ball_->usesGravity = false;
  CreateBox({0, 10, 10}, {100, 100, 0})->isTrigger = true;
  ball_->SetVelocity({0, 0, 60});
  RunSeconds(0.4);
  EXPECT_GT(GetPosition().z, 20);
}

TEST_F(RigidBodyTest, BallBouncesLowerAndLowerUntilItRests) {
  const Ref<BoxCollider> ground = CreateGround();
  ground->bounciness = ball_->GetComponent<SphereCollider>()->bounciness = 0.6f;
  transform_->SetPosition({0, 5 + radius, 0});
  // The ball falls 5 units in 1 second. It bounces with 0.6 of its speed, so it rises for another
  // 0.6 seconds, to 0.36 of its first height.
  RunSeconds(1 + 0.6);
  EXPECT_NEAR(GetPosition().y, radius + 0.36f * 5, 0.1f);
  RunSeconds(6);
  EXPECT_NEAR(GetPosition().y, radius, 0.01f) << "The ball must have stopped bouncing.";
}

TEST_F(RigidBodyTest, FrictionMakesASlidingBallRoll) {
  CreateGround();
  transform_->SetPosition({0, radius, 0});
  ball_->SetVelocity({5, 0, 0});
  RunSeconds(6);
  const glm::vec3 velocity = ball_->GetVelocity();
  EXPECT_GT(velocity.x, 2) << "Friction must not stop the ball.";
  EXPECT_LT(velocity.x, 4.9f) << "Friction must slow the ball down until it rolls.";
  // The ball rolls without sliding, so the point that touches the ground does not move.
  const float rollingSpeed = velocity.x / radius;
  EXPECT_NEAR(ball_->GetAngularVelocity().z, -rollingSpeed, 0.05f * rollingSpeed);
}

TEST_F(RigidBodyTest, DragStopsARollingBall) {
  CreateGround();
  transform_->SetPosition({0, radius, 0});
  ball_->SetVelocity({5, 0, 0});
  ball_->drag = 1;
  RunSeconds(8);
  EXPECT_LT(glm::length(ball_->GetVelocity()), 0.01f);
  EXPECT_NEAR(GetPosition().y, radius, 0.01f);
}

TEST_F(RigidBodyTest, ReportsAContactWithinOneStep) {
  const Ref<BoxCollider> ground = CreateGround();
  ground->bounciness = ball_->GetComponent<SphereCollider>()->bounciness = 1;
  // In one step, this ball moves 60 * 0.02 = 1.2 units: down to the ground and up again.
  transform_->SetPosition({0, 1, 0});
  ball_->SetVelocity({0, -60, 0});
  RunSeconds(step);
  EXPECT_GT(ball_->GetVelocity().y, 0) << "The ball must have bounced off already.";
  EXPECT_EQ(listener_->TakeEvents(), Events{"hit ground"});
  RunSeconds(step);
  EXPECT_EQ(listener_->TakeEvents(), Events{"leave ground"});
}

TEST_F(RigidBodyTest, RollingBallStaysInContactWithTheGround) {
  CreateGround();
  transform_->SetPosition({0, 1, 0});
  ball_->SetVelocity({8, 0, 3});
  RunSeconds(3);
  EXPECT_EQ(listener_->TakeEvents(), Events{"hit ground"});
  ball_->SetKinematic(true);
  RunSeconds(1);
  EXPECT_EQ(listener_->TakeEvents(), Events()) << "A kinematic ball must stay on the ground.";
}

TEST_F(RigidBodyTest, BallCanBePickedUpAndDropped) {
  CreateGround();
  transform_->SetPosition({0, radius, 0});
  RunSeconds(1);
  EXPECT_EQ(listener_->TakeEvents(), Events{"hit ground"});

  ball_->SetKinematic(true);
  const Ref<SceneObject> hand = GetService<Scenes>().CreateObject("Hand");
  hand->GetTransform()->SetPosition({0, 1, 0});
  ball_->GetSceneObject()->SetParent(hand);
  transform_->SetLocalPosition({0, 0, 0});
  RunSeconds(step);
  EXPECT_EQ(listener_->TakeEvents(), Events{"leave ground"});
  RunSeconds(1);
  EXPECT_EQ(GetPosition(), glm::vec3(0, 1, 0)) << "A held ball must not fall.";

  // The hand drops the ball.
  ball_->GetSceneObject()->SetParent(nullptr);
  ball_->SetKinematic(false);
  RunSeconds(1);
  EXPECT_EQ(listener_->TakeEvents(), Events{"hit ground"});
}

TEST_F(RigidBodyTest, CollidingBallsShareTheirMomentum) {
  ball_->usesGravity = false;
  ball_->mass = 3;
  ball_->SetVelocity({4, 0, 0});
  const Ref<RigidBody> lightBall = CreateBall({2, 10, 0});
  lightBall->usesGravity = false;
  lightBall->mass = 1;
  RunSeconds(1);
  // The balls don't bounce, so they continue together.
  constexpr float commonSpeed = 3.0f * 4 / (3 + 1);
  EXPECT_NEAR(ball_->GetVelocity().x, commonSpeed, 1e-3f);
  EXPECT_NEAR(lightBall->GetVelocity().x, commonSpeed, 1e-3f);
}

TEST_F(RigidBodyTest, BallMovesOnWhenTheBallBehindItIsDestroyed) {
  ball_->usesGravity = false;
  ball_->SetVelocity({4, 0, 0});
  const Ref<RigidBody> pushedBall = CreateBall({2, 10, 0});
  pushedBall->usesGravity = false;
  RunSeconds(1);
  Destroy(ball_->GetSceneObject());
  RunSeconds(2 * step);
  // The balls have the same mass and don't bounce, so they share the speed.
  EXPECT_NEAR(pushedBall->GetVelocity().x, 4 / 2, 1e-3f);
}

TEST_F(RigidBodyTest, BallMovesOutOfANewObstacle) {
  ball_->usesGravity = false;
  // The ball is in this house, just below the roof.
  const Ref<BoxCollider> house = CreateBox(GetPosition() - glm::vec3(0, 1, 0), {8, 2.2f, 8});
  RunSeconds(2 * step);
  EXPECT_NEAR(GetPosition().y, house->GetBounds().Max().y + radius, 0.01f);
}

TEST_F(RigidBodyTest, BodiesPassThroughLayersThatDoNotCollide) {
  CreateGround();
  GetService<Physics>().SetLayersCollide(0, groundLayer, false);
  // In 2 seconds, the ball falls 20 units.
  RunSeconds(2);
  EXPECT_LT(GetPosition().y, -5);
}

}  // namespace RigidBodyTests
}  // namespace engine
