/*
 * Checks the text form of a transform's place in the scene: the scene's name and a colon, then the
 * object names from the outermost parent down, joined by slashes.
 */
#include "framework/utilities/scene/transform_helper.h"

#include <gtest/gtest.h>

#include "engine/base/services.h"
#include "engine/scene/scenes.h"

namespace Brumbold::Helper {
namespace TransformHelperTests {

TEST(TransformHelperTest, ReturnsThePathFromTheSceneToTheObject) {
  engine::Services services;
  engine::ServicesScope scope(services);
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  // Both expected paths begin with this name, so the scene becomes active before any object is
  // created.
  scenes.SetActive(scenes.CreateScene("Stadium"));
  const auto field = scenes.CreateObject("Field");
  const auto pitch = scenes.CreateObject("Pitch");
  const auto ball = scenes.CreateObject("Ball");
  pitch->SetParent(field);
  ball->SetParent(pitch);

  EXPECT_EQ(TransformHelper::GetPathOfNames(ball->GetTransform()), "Stadium:Field/Pitch/Ball");
  EXPECT_EQ(TransformHelper::GetPathOfNames(field->GetTransform()), "Stadium:Field");
}

}  // namespace TransformHelperTests
}  // namespace Brumbold::Helper
