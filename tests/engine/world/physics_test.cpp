#include "engine/world/physics.h"

#include "engine/base/object_heap.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace engine {
namespace PhysicsTests {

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
  const Ref<BoxCollider> far = Create<BoxCollider>({0, 0, 5}, 9);
  const Ref<SphereCollider> near = Create<SphereCollider>({0, 0, 0}, 3);
  Create<BoxCollider>({0, 0, -20});
  Create<BoxCollider>({0, 0, -10});
  ExpectHit(physics_.Raycast(forward), near, {0, 0, -0.5f}, {0, 0, -1});
  ExpectHit(physics_.Raycast(forward, 1 << 9), far, {0, 0, 4.5f}, {0, 0, -1});
  EXPECT_FALSE(physics_.Raycast(forward, 1 << 4));
  EXPECT_FALSE(physics_.Raycast(forward, allLayers, 9.4f));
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

TEST_F(PhysicsTest, CollidersFollowTheirTransform) {
  const Ref<BoxCollider> box = Create<BoxCollider>({0, 0, 0});
  box->size = {2, 2, 2};
  box->GetTransform()->SetRotation(RotationFromEuler({0, 45, 0}));
  box->GetTransform()->SetLocalScale({1, 1, 3});
  // The box is longest along x = z. The ray hits its wide face, at x = 1 in the box's own space.
  const float half = std::sqrt(0.5f);
  ExpectHit(physics_.Raycast({{0.5f, 0, -10}, {0, 0, 1}}), box, {0.5f, 0, 0.5f - 2 * half},
            {half, 0, -half});
  const Bounds bounds = box->GetBounds();
  EXPECT_NEAR(bounds.extents.x, 4 * half, 1e-4f);
  EXPECT_NEAR(bounds.extents.y, 1, 1e-4f);
  // This ray passes through the bounds, but misses the box.
  EXPECT_FALSE(physics_.Raycast({{2, 0, -10}, {0, 0, 1}}, allLayers, 10));

  Destroy(box->GetSceneObject());
  RunFrames(1);
  const Ref<SphereCollider> sphere = Create<SphereCollider>({0, 0, 0});
  sphere->centre = {1, 0, 0};
  sphere->GetTransform()->SetLocalScale({2, -4, 1});
  ExpectHit(physics_.Raycast({{2, 0, -10}, {0, 0, 1}}), sphere, {2, 0, -2}, {0, 0, -1});
  EXPECT_EQ(sphere->GetBounds(), (Bounds{{2, 0, 0}, {2, 2, 2}}));
}

TEST_F(PhysicsTest, HandlesFlatAndZeroSizedColliders) {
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

  void OnTriggerEnter(const Ref<Collider>& other) override { Write("in ", other); }
  void OnTriggerExit(const Ref<Collider>& other) override { Write("out ", other); }
  void OnCollisionEnter(const Collision& collision) override { Write("hit ", collision.collider); }
  void OnCollisionExit(const Collision& collision) override { Write("left ", collision.collider); }

  std::string TakeHeard() { return std::exchange(heard_, {}); }

 private:
  void Write(const std::string& what, const Ref<Collider>& other) {
    heard_ += what + (other ? other->GetName() : "gone") + ";";
  }

  std::string heard_;
};

TEST_F(PhysicsTest, ReportsWhenCollidersMeetAndPart) {
  const Ref<SphereCollider> player = Create<SphereCollider>({0, 0, 0}, 3);
  const Ref<ContactListener> listener = player->GetSceneObject()->AddComponent<ContactListener>();
  player->GetSceneObject()->AddComponent<BoxCollider>()->size = glm::vec3(0.1f);
  const Ref<BoxCollider> base = Create<BoxCollider>({5, 0, 0}, 4);
  base->GetSceneObject()->SetName("base");
  base->isTrigger = true;
  const Ref<BoxCollider> wall = Create<BoxCollider>({-5, 0, 0});
  wall->GetSceneObject()->SetName("wall");
  const auto heardAt = [&](float x) {
    player->GetTransform()->SetPosition({x, 0, 0});
    RunFrames(1, 0.02);
    return listener->TakeHeard();
  };
  EXPECT_EQ(heardAt(0), "");
  EXPECT_EQ(heardAt(4.1f), "in base;");
  EXPECT_EQ(heardAt(4.2f), "");
  EXPECT_EQ(heardAt(-4.1f), "out base;hit wall;");
  wall->SetEnabled(false);
  EXPECT_EQ(heardAt(-4.1f), "left wall;");
  physics_.SetLayersCollide(4, 3, false);
  EXPECT_EQ(heardAt(4.1f), "");
  physics_.SetLayersCollide(3, 4, true);
  EXPECT_EQ(heardAt(4.1f), "in base;");
  Destroy(base->GetSceneObject());
  RunFrames(5, 0);
  EXPECT_EQ(heardAt(4.1f), "out gone;");
}

TEST_F(PhysicsTest, CollidersTouchByShapeNotByBounds) {
  const Ref<BoxCollider> box = Create<BoxCollider>({0, 0, 0});
  const Ref<BoxCollider> turned = Create<BoxCollider>({0, 0, 0});
  const Ref<SphereCollider> ball = Create<SphereCollider>({0, 0, 0});
  turned->GetTransform()->SetRotation(RotationFromEuler({0, 45, 0}));
  const auto touches = [&box](Collider& other, const glm::vec3& place) {
    other.GetTransform()->SetPosition(place);
    EXPECT_EQ(box->GetSolid()->Touches(*other.GetSolid()),
              other.GetSolid()->Touches(*box->GetSolid()));
    return box->GetSolid()->Touches(*other.GetSolid());
  };
  // The turned box touches with an edge along x, and with a face along the diagonal.
  EXPECT_TRUE(touches(*turned, {1.2f, 0, 0}));
  EXPECT_FALSE(touches(*turned, {1.21f, 0, 0}));
  EXPECT_TRUE(touches(*turned, {0.85f, 0, 0.85f}));
  EXPECT_FALSE(touches(*turned, {0.86f, 0, 0.86f}));
  // The second place is within the bounds of the ball, but beyond its surface.
  EXPECT_TRUE(touches(*ball, {0.85f, 0, 0.85f}));
  EXPECT_FALSE(touches(*ball, {0.86f, 0, 0.86f}));
  ball->radius = 0;
  EXPECT_FALSE(ball->GetSolid());
}

}  // namespace PhysicsTests
}  // namespace engine
