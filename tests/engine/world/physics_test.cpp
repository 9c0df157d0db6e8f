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
  // Both colliders are 1 unit wide.
  const Ref<SphereCollider> near = Create<SphereCollider>({0, 0, 0}, nearLayer);
  const Ref<BoxCollider> far = Create<BoxCollider>({0, 0, 5}, farLayer);
  // A ray must ignore colliders behind its start and around it.
  Create<BoxCollider>({0, 0, -20});
  Create<BoxCollider>({0, 0, -10});
  ExpectHit(physics_.Raycast(forward), near, {0, 0, -0.5f}, {0, 0, -1});
  ExpectHit(physics_.Raycast(forward, 1 << farLayer), far, {0, 0, 4.5f}, {0, 0, -1});
  EXPECT_FALSE(physics_.Raycast(forward, 1 << emptyLayer));
  EXPECT_FALSE(physics_.Raycast(forward, allLayers, 9.4f)) << "The first hit is at 9.5.";
  EXPECT_TRUE(physics_.Raycast(forward, allLayers, 9.6f));

  near->SetEnabled(false);
  ExpectHit(physics_.Raycast(forward), far, {0, 0, 4.5f}, {0, 0, -1});
  far->GetSceneObject()->SetActive(false);
  EXPECT_FALSE(physics_.Raycast(forward));
  near->SetEnabled(true);
  Destroy(near->GetSceneObject());
  RunFrames(1);
  EXPECT_FALSE(physics_.Raycast(forward));
}

TEST_F(PhysicsTest, BoxFollowsItsTransform) {
  const Ref<BoxCollider> box = Create<BoxCollider>({0, 0, 0});
  box->size = {2, 2, 2};
  box->GetTransform()->SetRotation(RotationFromEuler({0, 45, 0}));
  box->GetTransform()->SetLocalScale({1, 1, 3});
  // Seen from above, the box is 2 by 6 units large and turned by 45 degrees, so that it is longest
  // along x = z.
  const float diagonal = std::sqrt(0.5f);
  // The ray hits a long side of the box. This side is the line z = x - 2 * diagonal.
  ExpectHit(physics_.Raycast({{0.5f, 0, -10}, {0, 0, 1}}), box, {0.5f, 0, 0.5f - 2 * diagonal},
            {diagonal, 0, -diagonal});
  const Bounds bounds = box->GetBounds();
  EXPECT_NEAR(bounds.extents.x, (1 + 3) * diagonal, 1e-4f);
  EXPECT_NEAR(bounds.extents.y, 1, 1e-4f);
  EXPECT_FALSE(physics_.Raycast({{2, 0, -10}, {0, 0, 1}}, allLayers, 10))
      << "This ray passes through the bounds, but misses the box.";
}

TEST_F(PhysicsTest, BallStaysRoundUnderUnevenScale) {
  const Ref<SphereCollider> ball = Create<SphereCollider>({0, 0, 0});
  ball->centre = {1, 0, 0};
  ball->GetTransform()->SetLocalScale({2, -4, 1});
  // The largest scale counts for the radius: 4 * 0.5.
  ExpectHit(physics_.Raycast({{2, 0, -10}, {0, 0, 1}}), ball, {2, 0, -2}, {0, 0, -1});
  EXPECT_EQ(ball->GetBounds(), (Bounds{{2, 0, 0}, {2, 2, 2}}));
}

TEST_F(PhysicsTest, RaycastHitsFlatButNotVanishedColliders) {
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

TEST_F(PhysicsTest, ReportsWhenCollidersMeetAndPart) {
  constexpr int playerLayer = 3;
  constexpr int baseLayer = 4;
  const Ref<SphereCollider> player = Create<SphereCollider>({0, 0, 0}, playerLayer);
  const Ref<ContactListener> listener = player->GetSceneObject()->AddComponent<ContactListener>();
  // Contacts between colliders on the same object must not be reported.
  player->GetSceneObject()->AddComponent<BoxCollider>()->size = glm::vec3(0.1f);
  const Ref<BoxCollider> base = Create<BoxCollider>({5, 0, 0}, baseLayer);
  base->GetSceneObject()->SetName("base");
  base->isTrigger = true;
  const Ref<BoxCollider> wall = Create<BoxCollider>({-5, 0, 0});
  wall->GetSceneObject()->SetName("wall");
  const auto moveTo = [&](float x) {
    player->GetTransform()->SetPosition({x, 0, 0});
    RunFrames(1, 0.02);
    return listener->TakeEvents();
  };
  using Events = std::vector<std::string>;
  EXPECT_EQ(moveTo(0), Events());
  EXPECT_EQ(moveTo(4.1f), Events{"enter trigger base"});
  EXPECT_EQ(moveTo(4.2f), Events());
  EXPECT_EQ(moveTo(-4.1f), (Events{"exit trigger base", "hit wall"}));
  wall->SetEnabled(false);
  EXPECT_EQ(moveTo(-4.1f), Events{"leave wall"});

  physics_.SetLayersCollide(baseLayer, playerLayer, false);
  EXPECT_EQ(moveTo(4.1f), Events());
  physics_.SetLayersCollide(playerLayer, baseLayer, true);
  EXPECT_EQ(moveTo(4.1f), Events{"enter trigger base"});

  Destroy(base->GetSceneObject());
  // Without game time, there are no physics steps that could report the end of the contact.
  RunFrames(5, 0);
  EXPECT_EQ(moveTo(4.1f), Events{"exit trigger (destroyed)"});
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
  ball->radius = 0;
  EXPECT_FALSE(ball->GetSolid());
}

}  // namespace PhysicsTests
}  // namespace engine
