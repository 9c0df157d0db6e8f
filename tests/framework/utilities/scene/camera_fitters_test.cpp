/*
 * Checks that the two fitter components work out a camera's vertical view from a horizontal value
 * and the shape of the screen. The values are right as soon as a fitter is added. After a change
 * of the screen's size they follow with the next frame, so the test runs one before it looks
 * again.
 */
#include "framework/utilities/scene/camera_fitters.h"

#include "engine/platform/screen.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace CameraFittersTests {

using CameraFitterTest = tests::ApplicationFixture;

TEST_F(CameraFitterTest, KeepsTheVisibleWidthForEachAspectRatio) {
  StartEmptyScene();
  engine::Screen& screen = engine::GetService<engine::Screen>();
  const engine::Ref<engine::SceneObject> object =
      engine::GetService<engine::Scenes>().CreateObject("Camera");
  const engine::Ref<engine::Camera> camera = object->AddComponent<engine::Camera>();
  const float horizontalFov = object->AddComponent<HorizontalFov>()->fieldOfView;
  const float horizontalSize = object->AddComponent<HorizontalSize>()->size;
  // The screen has 1080 x 1920 pixels, and the default for the horizontal field of view is 45
  // degrees. So tan(72.73° / 2) = tan(45° / 2) * 1920 / 1080.
  EXPECT_NEAR(camera->fieldOfView, 72.73f, 0.01f);
  EXPECT_NEAR(camera->orthographicSize, horizontalSize * 1920 / 1080, 1e-4f);

  // The screen is now 1920 x 1080, so the expected factor turns from 16/9 into 9/16.
  std::swap(screen.width, screen.height);
  RunFrames(1);
  EXPECT_NEAR(camera->orthographicSize, horizontalSize * 1080 / 1920, 1e-4f);

  // On a square screen of 1080 x 1080 the factor is 1, so both fields of view are equal.
  screen.width = screen.height;
  RunFrames(1);
  EXPECT_NEAR(camera->fieldOfView, horizontalFov, 1e-3f);
}

TEST_F(CameraFitterTest, AFitterWithoutACameraDisablesItself) {
  StartEmptyScene();
  const engine::Ref<HorizontalFov> fitter =
      engine::GetService<engine::Scenes>().CreateObject("Empty")->AddComponent<HorizontalFov>();
  EXPECT_FALSE(fitter->IsEnabled());
  // Enabling it again does no harm.
  fitter->SetEnabled(true);
  RunFrames(1);
}

}  // namespace CameraFittersTests
}  // namespace Brumbold
