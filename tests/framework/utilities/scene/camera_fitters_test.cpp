#include "framework/utilities/scene/camera_fitters.h"

#include "engine/platform/screen.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace CameraFittersTests {

using CameraFitterTest = tests::ApplicationFixture;

TEST_F(CameraFitterTest, FitsTheCameraToTheAspectRatio) {
  StartEmptyScene();
  engine::Screen& screen = engine::GetService<engine::Screen>();
  const engine::Ref<engine::SceneObject> object =
      engine::GetService<engine::Scenes>().CreateObject("Camera");
  const engine::Ref<engine::Camera> camera = object->AddComponent<engine::Camera>();
  object->AddComponent<HorizontalFov>();
  object->AddComponent<HorizontalSize>();
  EXPECT_NEAR(camera->fieldOfView, 72.73f, 0.01f);
  EXPECT_NEAR(camera->orthographicSize, 8.8889f, 1e-4f);

  std::swap(screen.width, screen.height);
  RunFrames(1);
  EXPECT_NEAR(camera->orthographicSize, 2.8125f, 1e-4f);
  screen.width = screen.height;
  RunFrames(1);
  EXPECT_NEAR(camera->fieldOfView, 45, 1e-3f);
}

TEST_F(CameraFitterTest, AFitterWithoutACameraDisablesItself) {
  StartEmptyScene();
  const engine::Ref<HorizontalFov> fitter =
      engine::GetService<engine::Scenes>().CreateObject("Empty")->AddComponent<HorizontalFov>();
  EXPECT_FALSE(fitter->IsEnabled());
  fitter->SetEnabled(true);
  RunFrames(1);
}

}  // namespace CameraFittersTests
}  // namespace Brumbold
