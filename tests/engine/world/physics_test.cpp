#include "engine/world/physics.h"

#include "engine/base/object_heap.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace engine {
namespace PhysicsTests {

// Starts at z = -10 and passes through the origin.
const Ray forward{{0, 0, -10}, {0, 0, 1}};

class PhysicsTest : public tests::ApplicationFixture {
 protected:
  PhysicsTest() { StartEmptyScene(); }

  template <typename Shape>
  static Ref<Shape> Create(const glm::vec3& position, int layer = 0) {
    const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Solid");
    object->GetTransform()->SetPosition(position);
    object->SetLayer(layer);
    return object->AddComponent<Shape>();
  }

  static void ExpectHit(const std::optional<RaycastHit>& hit, const Ref<Collider>& collider,
                        const glm::vec3& point, const glm::vec3& normal) {
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider, collider);
    EXPECT_LT(glm::distance(hit->point, point), 1e-4f) << hit->point.x << ", " << hit->point.z;
    EXPECT_LT(glm::distance(hit->normal, normal), 1e-4f) << hit->normal.x << ", " << hit->normal.z;
  }

  Physics& physics_ = GetService<Physics>();
};

TEST_F(PhysicsTest, RaycastHitsTheNearestColliderOfTheLayers) {
  constexpr int nearLayer = 3;
  constexpr int farLayer = 9;
  constexpr int emptyLayer = 4;
  // Both colliders are 1 unit wide, and the ray `forward` passes through their centres along z.
  // ExpectHit checks the collider, the point and the normal of a hit.
  const Ref<SphereCollider> near = Create<SphereCollider>({0, 0, 0}, nearLayer);
  const Ref<BoxCollider> far = Create<BoxCollider>({0, 0, 5}, farLayer);
  ExpectHit(physics_.Raycast(forward), near, {0, 0, -0.5f}, {0, 0, -1});
  ExpectHit(physics_.Raycast(forward, 1 << farLayer), far, {0, 0, 4.5f}, {0, 0, -1});
  EXPECT_FALSE(physics_.Raycast(forward, 1 << emptyLayer));
}

TEST_F(PhysicsTest, RaycastEndsAtItsMaximumDistance) {
  // The ray starts 10 units from the centre of this ball, which has a radius of 0.5.
  Create<SphereCollider>({0, 0, 0});
  EXPECT_FALSE(physics_.Raycast(forward, allLayers, 9.4f));
  EXPECT_TRUE(physics_.Raycast(forward, allLayers, 9.6f));
}

TEST_F(PhysicsTest, RaycastIgnoresCollidersBehindAndAroundItsStart) {
  Create<BoxCollider>(forward.origin - 10.0f * forward.direction);
  Create<BoxCollider>(forward.origin);
  EXPECT_FALSE(physics_.Raycast(forward));
}

TEST_F(PhysicsTest, RaycastIgnoresInactiveAndDestroyedColliders) {
  const Ref<SphereCollider> near = Create<SphereCollider>({0, 0, 0});
  const Ref<BoxCollider> far = Create<BoxCollider>({0, 0, 5});
  near->SetEnabled(false);
  ExpectHit(physics_.Raycast(forward), far, {0, 0, 4.5f}, {0, 0, -1});
  far->GetSceneObject()->SetActive(false);
  EXPECT_FALSE(physics_.Raycast(forward));
  near->SetEnabled(true);
  EXPECT_TRUE(physics_.Raycast(forward));
  Destroy(near->GetSceneObject());
  RunFrames(1);
  EXPECT_FALSE(physics_.Raycast(forward));
}

TEST_F(PhysicsTest, BoxColliderRotatesAndScalesWithItsObject) {
  const Ref<BoxCollider> box = Create<BoxCollider>({0, 0, 0});
  box->size = {2, 2, 2};
  box->GetTransform()->SetRotation(RotationFromEuler({0, 45, 0}));
  box->GetTransform()->SetLocalScale({1, 1, 3});
  // Seen from above, the box is 2 by 6 units large and turned by 45 degrees, so that it is longest
  // along x = z. The ray hits a long side. This side is 1 unit from the centre, so it is the line
  // z = x - sqrt(2).
  const float diagonal = std::sqrt(0.5f);  // The x and the z of a diagonal vector of length 1.
  ExpectHit(physics_.Raycast({{0.5f, 0, -10}, {0, 0, 1}}), box, {0.5f, 0, 0.5f - std::sqrt(2.0f)},
            {diagonal, 0, -diagonal});
  const Bounds bounds = box->GetBounds();
  // The farthest corner is 3 units along the box and 1 unit across.
  EXPECT_NEAR(bounds.extents.x, (1 + 3) * diagonal, 1e-4f);
  EXPECT_NEAR(bounds.extents.y, 1, 1e-4f);
  EXPECT_FALSE(physics_.Raycast({{2, 0, -10}, {0, 0, 1}}, allLayers, 10))
      << "This ray passes through the bounds, but misses the box.";
}

TEST_F(PhysicsTest, BallStaysRoundUnderUnevenScale) {
  const Ref<SphereCollider> ball = Create<SphereCollider>({0, 0, 0});
  ball->centre = {1, 0, 0};
  ball->GetTransform()->SetLocalScale({2, -4, 1});
  // The centre moves to x = 1 * 2. The largest scale counts for the radius: 0.5 * 4.
  ExpectHit(physics_.Raycast({{2, 0, -10}, {0, 0, 1}}), ball, {2, 0, -2}, {0, 0, -1});
  EXPECT_EQ(ball->GetBounds(), (Bounds{{2, 0, 0}, {2, 2, 2}}));
}

TEST_F(PhysicsTest, RaycastHitsFlatCollidersButNotThoseOfSizeZero) {
  const Ref<BoxCollider> ground = Create<BoxCollider>({0, 0, 0});
  ground->size = {100, 0, 100};
  ExpectHit(physics_.Raycast({{3, 5, 4}, {0, -1, 0}}), ground, {3, 0, 4}, {0, 1, 0});
  ground->GetTransform()->SetLocalScale({0, 0, 0});
  Create<SphereCollider>({0, 0, 0})->radius = 0;
  EXPECT_FALSE(physics_.Raycast({{0, 5, 0}, {0, -1, 0}}));
}

class ContactListener : public Component {
 public:
  ENGINE_BASES(ContactListener, Component);

  void OnTriggerEnter(const Ref<Collider>& other) override { Record("enter trigger", other); }
  void OnTriggerExit(const Ref<Collider>& other) override { Record("exit trigger", other); }
  void OnCollisionEnter(const Collision& collision) override { Record("hit", collision.collider); }
  void OnCollisionExit(const Collision& collision) override { Record("leave", collision.collider); }

  std::vector<std::string> TakeEvents() { return std::exchange(events_, {}); }

 private:
  void Record(const std::string& event, const Ref<Collider>& other) {
    events_.push_back(event + " " + (other ? other->GetName() : "(destroyed)"));
  }

  std::vector<std::string> events_;
};

// A runner stands between a wall on the left and a base on the right. The base is a trigger.
class ContactTest : public PhysicsTest {
 protected:
  using Events = std::vector<std::string>;
  static constexpr int runnerLayer = 3;
  static constexpr int baseLayer = 4;
  // The x coordinates at which the runner touches the base and the wall. All colliders are 1 unit
  // wide.
  static constexpr float atBase = 5 - 0.9f;
  static constexpr float atWall = -atBase;

  ContactTest() {
    base_->GetSceneObject()->SetName("base");
    base_->isTrigger = true;
    wall_->GetSceneObject()->SetName("wall");
  }

  // Moves the runner there, and returns the contacts that have begun or ended since the last call.
  Events MoveTo(float x) {
    runner_->GetTransform()->SetPosition({x, 0, 0});
    constexpr double physicsStep = 0.02;
    RunFrames(1, physicsStep);
    return listener_->TakeEvents();
  }

  const Ref<SphereCollider> runner_ = Create<SphereCollider>({0, 0, 0}, runnerLayer);
  const Ref<ContactListener> listener_ = runner_->GetSceneObject()->AddComponent<ContactListener>();
  const Ref<BoxCollider> base_ = Create<BoxCollider>({5, 0, 0}, baseLayer);
  const Ref<BoxCollider> wall_ = Create<BoxCollider>({-5, 0, 0});
};

TEST_F(ContactTest, ReportsWhenCollidersMeetAndPart) {
  EXPECT_EQ(MoveTo(0), Events());
  EXPECT_EQ(MoveTo(atBase), Events{"enter trigger base"});
  EXPECT_EQ(MoveTo(atBase + 0.1f), Events()) << "The runner still touches the base.";
  EXPECT_EQ(MoveTo(atWall), (Events{"exit trigger base", "hit wall"}));
  EXPECT_EQ(MoveTo(0), Events{"leave wall"});
}

TEST_F(ContactTest, CollidersOnTheSameObjectHaveNoContacts) {
  runner_->GetSceneObject()->AddComponent<BoxCollider>();
  EXPECT_EQ(MoveTo(0), Events());
}

TEST_F(ContactTest, DisablingAColliderEndsItsContacts) {
  EXPECT_EQ(MoveTo(atWall), Events{"hit wall"});
  wall_->SetEnabled(false);
  EXPECT_EQ(MoveTo(atWall), Events{"leave wall"});
}

TEST_F(ContactTest, LayersCanIgnoreEachOther) {
  physics_.SetLayersCollide(baseLayer, runnerLayer, false);
  EXPECT_EQ(MoveTo(atBase), Events());
  // The order of the layers makes no difference.
  physics_.SetLayersCollide(runnerLayer, baseLayer, true);
  EXPECT_EQ(MoveTo(atBase), Events{"enter trigger base"});
}

TEST_F(ContactTest, DestroyingAColliderEndsItsContacts) {
  EXPECT_EQ(MoveTo(atBase), Events{"enter trigger base"});
  Destroy(base_->GetSceneObject());
  // Without game time, there are no physics steps that could report the end of the contact.
  RunFrames(5, 0);
  EXPECT_EQ(MoveTo(atBase), Events{"exit trigger (destroyed)"});
}

TEST_F(PhysicsTest, CollidersTouchByShapeNotByBounds) {
  const Ref<BoxCollider> box = Create<BoxCollider>({0, 0, 0});
  const Ref<BoxCollider> turned = Create<BoxCollider>({0, 0, 0});
  const Ref<SphereCollider> ball = Create<SphereCollider>({0, 0, 0});
  turned->GetTransform()->SetRotation(RotationFromEuler({0, 45, 0}));
  const auto touchesBoxAt = [&box](Collider& other, const glm::vec3& position) {
    other.GetTransform()->SetPosition(position);
    const bool touches = box->GetSolid()->Touches(*other.GetSolid());
    EXPECT_EQ(other.GetSolid()->Touches(*box->GetSolid()), touches) << "The order must not matter.";
    return touches;
  };
  // An edge of the turned box touches a face at a distance of 0.5 + sqrt(0.5) = 1.207.
  EXPECT_TRUE(touchesBoxAt(*turned, {1.2f, 0, 0}));
  EXPECT_FALSE(touchesBoxAt(*turned, {1.21f, 0, 0}));
  // On the diagonal, a face of the turned box touches an edge at the same distance. On each axis,
  // that is 0.854.
  EXPECT_TRUE(touchesBoxAt(*turned, {0.85f, 0, 0.85f}));
  EXPECT_FALSE(touchesBoxAt(*turned, {0.86f, 0, 0.86f}));
  // The same is true of the ball, although its bounds still overlap the box at the second position.
  EXPECT_TRUE(touchesBoxAt(*ball, {0.85f, 0, 0.85f}));
  EXPECT_FALSE(touchesBoxAt(*ball, {0.86f, 0, 0.86f}));
}

TEST_F(PhysicsTest, BallWithoutARadiusIsNotSolid) {
  const Ref<SphereCollider> ball = Create<SphereCollider>({0, 0, 0});
  EXPECT_TRUE(ball->GetSolid());
  ball->radius = 0;
  EXPECT_FALSE(ball->GetSolid());
}

}  // namespace PhysicsTests
}  // namespace engine
