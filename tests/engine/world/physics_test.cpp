#include "engine/world/physics.h"

#include "engine/maths/rotation.h"
#include "engine/object/object_heap.h"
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

TEST_F(PhysicsTest, TheNearestColliderOfTheLayersIsHit) {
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

TEST_F(PhysicsTest, ShapesFollowTheirTransform) {
  const Ref<BoxCollider> box = Create<BoxCollider>({0, 0, 0});
  box->size = {2, 2, 2};
  box->GetTransform()->SetRotation(RotationFromEuler({0, 45, 0}));
  box->GetTransform()->SetLocalScale({1, 1, 3});
  // The long side runs along x = z; the ray meets the wide face x = -1 of the box' own space.
  const float half = std::sqrt(0.5f);
  ExpectHit(physics_.Raycast({{0.5f, 0, -10}, {0, 0, 1}}), box, {0.5f, 0, 0.5f - 2 * half},
            {half, 0, -half});
  const Bounds bounds = box->GetBounds();
  EXPECT_NEAR(bounds.extents.x, 4 * half, 1e-4f);
  EXPECT_NEAR(bounds.extents.y, 1, 1e-4f);
  // Within the bounds, beside the box.
  EXPECT_FALSE(physics_.Raycast({{2, 0, -10}, {0, 0, 1}}, allLayers, 10));

  Destroy(box->GetSceneObject());
  RunFrames(1);
  const Ref<SphereCollider> sphere = Create<SphereCollider>({0, 0, 0});
  sphere->centre = {1, 0, 0};
  sphere->GetTransform()->SetLocalScale({2, -4, 1});
  ExpectHit(physics_.Raycast({{2, 0, -10}, {0, 0, 1}}), sphere, {2, 0, -2}, {0, 0, -1});
  EXPECT_EQ(sphere->GetBounds(), (Bounds{{2, 0, 0}, {2, 2, 2}}));
}

TEST_F(PhysicsTest, FlatAndVanishedShapesAreSafe) {
  const Ref<BoxCollider> ground = Create<BoxCollider>({0, 0, 0});
  ground->size = {100, 0, 100};
  ExpectHit(physics_.Raycast({{3, 5, 4}, {0, -1, 0}}), ground, {3, 0, 4}, {0, 1, 0});
  ground->GetTransform()->SetLocalScale({0, 0, 0});
  Create<SphereCollider>({0, 0, 0})->radius = 0;
  EXPECT_FALSE(physics_.Raycast({{0, 5, 0}, {0, -1, 0}}));
}

}  // namespace PhysicsTests
}  // namespace engine
