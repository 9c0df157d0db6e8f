#include "engine/world/rigid_body.h"

#include "engine/base/object_heap.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/world/physics.h"
#include "tests/application_fixture.h"

namespace engine {
namespace RigidBodyTests {

class GroundListener final : public Component {
 public:
  ENGINE_BASES(GroundListener, Component);
  void OnCollisionEnter(const Collision& collision) override { Write("on ", collision); }
  void OnCollisionExit(const Collision& collision) override { Write("off ", collision); }
  std::string TakeHeard() { return std::exchange(heard_, {}); }

 private:
  void Write(const std::string& what, const Collision& collision) {
    heard_ += what + std::to_string(collision.collider->GetSceneObject()->GetLayer()) + ";";
  }
  std::string heard_;
};

class RigidBodyTest : public tests::ApplicationFixture {
 protected:
  static constexpr float radius = 0.25f;
  static constexpr double step = 0.02;

  RigidBodyTest() {
    StartEmptyScene();
    GetService<Physics>().gravity = {0, -10, 0};
    ball_ = CreateBall({0, 10, 0});
    place_ = ball_->GetTransform();
    listener_ = ball_->GetSceneObject()->AddComponent<GroundListener>();
  }

  static Ref<RigidBody> CreateBall(const glm::vec3& position) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Ball");
    object->GetTransform()->SetPosition(position);
    object->AddComponent<SphereCollider>()->radius = radius;
    return object->AddComponent<RigidBody>();
  }
  static Ref<BoxCollider> CreateBox(const glm::vec3& position, const glm::vec3& size, int layer) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Box");
    object->GetTransform()->SetPosition(position);
    object->SetLayer(layer);
    const Ref<BoxCollider> box = object->AddComponent<BoxCollider>();
    box->size = size;
    return box;
  }
  // Its top is at height 0.
  static Ref<BoxCollider> CreateGround() { return CreateBox({0, -0.5f, 0}, {200, 1, 200}, 12); }

  void RunSeconds(double seconds) {
    RunFrames(static_cast<int>(std::lround(seconds / step)), step);
  }
  glm::vec3 GetPlace() const { return place_->GetPosition(); }

  Ref<RigidBody> ball_;
  Ref<Transform> place_;
  Ref<GroundListener> listener_;
};

TEST_F(RigidBodyTest, ThrownBallFollowsGravityAndDrag) {
  ball_->SetVelocity({3, 10, 20});
  // One more step, because the ball is shown up to a step late.
  RunSeconds(2 + step);
  EXPECT_LT(glm::distance(GetPlace(), {6, 10, 40}), 0.01f) << GetPlace().y;
  EXPECT_NEAR(ball_->GetVelocity().y, -10.2f, 1e-3f);
  ball_->usesGravity = false;
  ball_->drag = 1;
  RunSeconds(1);
  EXPECT_NEAR(ball_->GetVelocity().z, 20 * std::exp(-1.0f), 0.1f);
}

TEST_F(RigidBodyTest, BallMovesEvenlyAtAnyFrameRate) {
  ball_->usesGravity = false;
  const Ref<SceneObject> cart = GetService<Scenes>().CreateObject("Cart");
  cart->GetTransform()->SetPosition({1, 2, 3});
  ball_->GetSceneObject()->SetParent(cart);
  for (const int frames : {30, 60, 144}) {
    const float way = 20.0f / static_cast<float>(frames);
    place_->SetPosition({0, 10, 0});
    ball_->SetVelocity({0, 0, 20});
    // The new velocity shows from the next step on.
    RunFrames(4, 1.0 / frames);
    for (int frame = 0; frame < frames; ++frame) {
      const glm::vec3 before = GetPlace();
      RunFrames(1, 1.0 / frames);
      EXPECT_NEAR(GetPlace().z - before.z, way, way * 0.01f)
          << "frame " << frame << " at " << frames << " fps";
    }
    // A ball that is moved or stopped between two steps continues from where it is shown.
    place_->SetPosition({0, 5, 0});
    RunFrames(1, 0.001);
    EXPECT_NEAR(GetPlace().z, 0, 20 * step);
    EXPECT_GE(GetPlace().z, 0);
    RunFrames(2, 1.0 / frames);
    const glm::vec3 seen = GetPlace();
    ball_->SetKinematic(true);
    RunFrames(2, 1.0 / frames);
    EXPECT_EQ(GetPlace(), seen);
    ball_->SetKinematic(false);
  }
}

TEST_F(RigidBodyTest, FastBallDoesNotPassThroughThinWalls) {
  ball_->usesGravity = false;
  const Ref<BoxCollider> wall = CreateBox({0, 10, 10}, {100, 100, 0}, 0);
  struct Shot {
    glm::vec3 velocity;
    glm::vec3 angles;
  };
  for (const Shot& shot : {Shot{{0, 0, 60}, {0, 0, 0}}, Shot{{50, 0, 60}, {0, 0, 0}},
                           Shot{{0, 0, 900}, {0, 0, 0}}, Shot{{0, 0, 60}, {30, 40, 0}}}) {
    wall->GetTransform()->SetRotation(RotationFromEuler(shot.angles));
    for (float start = 0; start < 1.2f; start += 0.17f) {
      place_->SetPosition({0, 10, start});
      ball_->SetVelocity(shot.velocity);
      RunSeconds(0.4);
      const float side = glm::dot(GetPlace() - wall->GetTransform()->GetPosition(),
                                  wall->GetTransform()->GetForward());
      EXPECT_LT(side, -radius * 0.9f) << "speed " << shot.velocity.z << ", start " << start;
    }
  }
  wall->isTrigger = true;
  place_->SetPosition({0, 10, 0});
  ball_->SetVelocity({0, 0, 60});
  RunSeconds(0.4);
  EXPECT_GT(GetPlace().z, 20) << "A trigger must not stop the ball.";
}

TEST_F(RigidBodyTest, BallBouncesRollsAndComesToRest) {
  const Ref<BoxCollider> ground = CreateGround();
  ground->bounciness = ball_->GetComponent<SphereCollider>()->bounciness = 0.6f;
  place_->SetPosition({0, 5 + radius, 0});
  // It falls for a second, and then rises with 0.6 of its speed, which gives 0.36 of the height.
  RunSeconds(1.6);
  EXPECT_NEAR(GetPlace().y, radius + 0.36f * 5, 0.1f);
  ball_->SetVelocity({5, 0, 0});
  RunSeconds(6);
  EXPECT_NEAR(GetPlace().y, radius, 0.01f);
  const glm::vec3 speed = ball_->GetVelocity();
  EXPECT_GT(speed.x, 2);
  EXPECT_LT(speed.x, 4.9f);
  // The ball rolls without sliding, so the point that touches the ground does not move.
  EXPECT_NEAR(ball_->GetAngularVelocity().z, -speed.x / radius, 0.05f * speed.x / radius);
  ball_->drag = 1;
  RunSeconds(10);
  EXPECT_LT(glm::length(ball_->GetVelocity()), 0.01f);
  EXPECT_NEAR(GetPlace().y, radius, 0.01f);
}

TEST_F(RigidBodyTest, ReportsStartAndEndOfEachGroundContact) {
  const Ref<BoxCollider> ground = CreateGround();
  ground->bounciness = ball_->GetComponent<SphereCollider>()->bounciness = 1;
  place_->SetPosition({0, 1, 0});
  ball_->SetVelocity({0, -60, 0});
  RunSeconds(step);
  EXPECT_EQ(listener_->TakeHeard(), "on 12;")
      << "The contact must be reported, although the ball has already bounced off.";
  RunSeconds(step);
  EXPECT_EQ(listener_->TakeHeard(), "off 12;");

  ground->bounciness = ball_->GetComponent<SphereCollider>()->bounciness = 0;
  place_->SetPosition({0, 1, 0});
  ball_->SetVelocity({8, 0, 3});
  RunSeconds(3);
  EXPECT_EQ(listener_->TakeHeard(), "on 12;") << "A rolling ball must stay on the ground.";

  ball_->SetKinematic(true);
  RunSeconds(1);
  EXPECT_EQ(listener_->TakeHeard(), "") << "The ball must stay on the ground.";
  const Ref<SceneObject> hand = GetService<Scenes>().CreateObject("Hand");
  hand->GetTransform()->SetPosition({0, 1, 0});
  ball_->GetSceneObject()->SetParent(hand);
  place_->SetLocalPosition({0, 0, 0});
  RunSeconds(step);
  EXPECT_EQ(listener_->TakeHeard(), "off 12;");
  RunSeconds(1);
  EXPECT_EQ(GetPlace(), glm::vec3(0, 1, 0)) << "A held ball must not fall.";
  ball_->GetSceneObject()->SetParent(nullptr);
  ball_->SetKinematic(false);
  RunSeconds(1);
  EXPECT_EQ(listener_->TakeHeard(), "on 12;");
}

TEST_F(RigidBodyTest, CollisionsShareMomentumAndResolveOverlaps) {
  ball_->usesGravity = false;
  ball_->mass = 3;
  ball_->SetVelocity({4, 0, 0});
  const Ref<RigidBody> light = CreateBall({2, 10, 0});
  light->usesGravity = false;
  RunSeconds(1);
  EXPECT_NEAR(ball_->GetVelocity().x, 3, 1e-3f);
  EXPECT_NEAR(light->GetVelocity().x, 3, 1e-3f);

  ball_->SetVelocity({0, 0, 0});
  const Ref<BoxCollider> house = CreateBox(GetPlace() - glm::vec3(0, 1, 0), {8, 2.2f, 8}, 0);
  RunSeconds(2 * step);
  EXPECT_NEAR(GetPlace().y, house->GetBounds().Max().y + radius, 0.01f);
  EXPECT_FALSE(house->GetBounds().Contains(GetPlace()));
  Destroy(ball_->GetSceneObject());
  RunSeconds(1);
}

TEST_F(RigidBodyTest, BodiesPassThroughLayersThatDoNotCollide) {
  CreateGround();
  GetService<Physics>().SetLayersCollide(0, 12, false);
  RunSeconds(2);
  EXPECT_LT(GetPlace().y, -5);
}

}  // namespace RigidBodyTests
}  // namespace engine
