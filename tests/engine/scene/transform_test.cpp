#include "engine/scene/transform.h"

#include "engine/maths/rotation.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TransformTests {

class TransformTest : public tests::ApplicationFixture {};

TEST_F(TransformTest, MovesAndRotatesInLocalOrWorldAxes) {
  const auto expectNear = [](const glm::vec3& actual, const glm::vec3& expected) {
    EXPECT_LT(glm::distance(actual, expected), 1e-4f)
        << actual.x << ", " << actual.y << ", " << actual.z;
  };
  StartEmptyScene();
  const Ref<Transform> parent = GetService<Scenes>().CreateObject("Parent")->GetTransform();
  parent->SetRotation(RotationFromEuler({0, 90, 0}));
  const Ref<SceneObject> object = GetService<Scenes>().CreateObject("Object");
  object->SetParent(parent->GetSceneObject(), KeepPose::Local);
  Transform& transform = *object->GetTransform();
  transform.Translate({0, 0, 2}, Transform::Axes::Own);
  expectNear(transform.GetPosition(), {2, 0, 0});
  transform.Translate({0, 0, 2}, Transform::Axes::World);
  transform.LookAt({2, 0, 10});
  expectNear(transform.GetForward(), {0, 0, 1});
  transform.Rotate({0, 1, 0}, 90);
  expectNear(transform.GetForward(), {1, 0, 0});
  transform.RotateAround({0, 7, 0}, {0, 1, 0}, 90);
  expectNear(transform.GetPosition(), {2, 0, -2});
  expectNear(transform.GetForward(), {0, 0, -1});
}

}  // namespace TransformTests
}  // namespace engine
