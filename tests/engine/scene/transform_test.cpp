#include "engine/scene/transform.h"

#include "engine/maths/rotation.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TransformTests {

constexpr glm::vec3 up(0, 1, 0);

// Most tests use the child of an object that is rotated by 90 degrees about the Y axis. The world
// is left-handed, so the child's forward axis (Z) points along the X axis of the world.
class TransformTest : public tests::ApplicationFixture {
 protected:
  TransformTest() {
    StartEmptyScene();
    const Ref<Transform> parent = CreateTransform();
    parent->SetRotation(RotationFromEuler({0, 90, 0}));
    child_ = CreateTransform();
    child_->GetSceneObject()->SetParent(parent->GetSceneObject(), KeepPose::Local);
  }

  static Ref<Transform> CreateTransform() {
    return GetService<Scenes>().CreateObject("Object")->GetTransform();
  }

  static void ExpectNear(const glm::vec3& actual, const glm::vec3& expected) {
    EXPECT_LT(glm::distance(actual, expected), 1e-4f)
        << actual.x << ", " << actual.y << ", " << actual.z;
  }

  Ref<Transform> child_;
};

TEST_F(TransformTest, MovesAlongItsOwnAxes) {
  child_->Translate({0, 0, 2}, Transform::Axes::Own);
  ExpectNear(child_->GetPosition(), {2, 0, 0});
}

TEST_F(TransformTest, MovesAlongTheAxesOfTheWorld) {
  child_->Translate({0, 0, 2}, Transform::Axes::World);
  ExpectNear(child_->GetPosition(), {0, 0, 2});
}

TEST_F(TransformTest, LooksAtAPointInTheWorld) {
  child_->SetPosition({2, 0, 2});
  child_->LookAt({2, 0, 10});
  ExpectNear(child_->GetForward(), {0, 0, 1});
}

TEST_F(TransformTest, RotatesInPlace) {
  child_->SetPosition({2, 0, 2});
  child_->Rotate(up, 90);
  ExpectNear(child_->GetForward(), {0, 0, -1});
  ExpectNear(child_->GetPosition(), {2, 0, 2});
}

TEST_F(TransformTest, RotatesAroundAnAxisThroughAPoint) {
  child_->SetPosition({2, 0, 2});
  // The height of the point doesn't matter, because the axis is vertical.
  child_->RotateAround({0, 7, 0}, up, 90);
  ExpectNear(child_->GetPosition(), {2, 0, -2});
  ExpectNear(child_->GetForward(), {0, 0, -1});
}

TEST_F(TransformTest, ChildOfAParentWithZeroScaleGetsAFinitePosition) {
  const Ref<Transform> parent = CreateTransform();
  parent->SetLocalPosition({1, 0, 0});
  parent->SetLocalScale({0, 2, 1});
  const Ref<Transform> child = CreateTransform();
  child->SetPosition({5, 4, 3});
  child->GetSceneObject()->SetParent(parent->GetSceneObject());
  // Y is divided by the parent's scale of 2. X can't be divided by the scale of 0, so it becomes 0.
  EXPECT_EQ(child->GetLocalPosition(), glm::vec3(0, 2, 3));
}

}  // namespace TransformTests
}  // namespace engine
