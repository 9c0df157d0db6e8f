#include "framework/utilities/debug/debug_helper.h"

#include <glm/geometric.hpp>
#include <vector>

#include "engine/platform/screen.h"
#include "engine/ui/immediate_gui.h"
#include "engine/world/camera.h"
#include "engine/world/debug_lines.h"
#include "framework/utilities/debug/gui_helper.h"
#include "tests/application_fixture.h"

namespace Brumbold::Helper {
namespace DebugHelperTests {

class DebugHelperTest : public tests::ApplicationFixture {
 protected:
  static const std::vector<engine::DebugLine>& GetLines() {
    return engine::GetService<engine::DebugLines>().GetLines();
  }
};

TEST_F(DebugHelperTest, DrawsArrowheadsInEveryDirection) {
  for (const glm::vec3& arrow : {glm::vec3(2, 0, 0), glm::vec3(0, -2, 0), glm::vec3(0, 0, 2),
                                 glm::vec3(0, 0, -2), glm::vec3(0, 0.2f, -2)}) {
    RunFrames(1);
    DebugHelper::DrawArrow(glm::vec3(1), glm::vec3(1) + arrow);
    ASSERT_EQ(GetLines().size(), 5u);
    EXPECT_EQ(GetLines()[0].end, glm::vec3(1));
    const float length = glm::length(arrow);
    for (std::size_t index = 1; index < 5; ++index) {
      const glm::vec3 barb = GetLines()[index].end - GetLines()[index].start;
      EXPECT_NEAR(glm::dot(barb, arrow) / length, -0.25f * length, 1e-5f);
      EXPECT_NEAR(glm::length(barb), length * std::hypot(0.25f, 0.1f), 1e-5f);
    }
  }
}

TEST_F(DebugHelperTest, LinesStayForTheirGivenDuration) {
  DebugHelper::DrawSphere({0, 0, 0}, 2, 4, DebugHelper::LineAttributes({1, 0, 0, 1}, 0.15f, false));
  DebugHelper::DrawCrosshair({0, 0, 0}, 1);
  ASSERT_EQ(GetLines().size(), 3u * 4 + 3);
  EXPECT_NEAR(glm::distance(GetLines()[3].end, GetLines()[0].start), 0, 1e-5f);
  EXPECT_EQ(GetLines()[12].start, glm::vec3(-1, 0, 0));
  RunFrames(1);
  ASSERT_EQ(GetLines().size(), 12u);
  EXPECT_FALSE(GetLines()[0].depthTest);
  RunFrames(1);
  EXPECT_TRUE(GetLines().empty());

  DebugHelper::LineAttributes wrong;
  wrong.type = DebugHelper::LineAttributes::Type(7);
  try {
    DebugHelper::DrawLine({}, {}, wrong);
    ADD_FAILURE();
  } catch (const engine::ArgumentOutOfRangeError& error) {
    EXPECT_STREQ(error.what(), "Unexpected type 7");
  }
}

TEST_F(DebugHelperTest, ShowsMessagesFullScreenOrAboveAnObject) {
  engine::Screen& screen = engine::GetService<engine::Screen>();
  screen.width = 200;
  screen.height = 100;
  StartEmptyScene();
  engine::GetService<engine::Scenes>()
      .CreateObject("Camera")
      ->AddComponent<engine::Camera>()
      ->GetSceneObject()
      ->SetTag("MainCamera");
  engine::ImmediateGui& gui = engine::GetService<engine::ImmediateGui>();
  GuiHelper::RenderGuiMessageAboveObject("Gate", {0, 0, 5});
  const engine::Rectangle above = gui.GetControls()[0].position;
  EXPECT_FLOAT_EQ(above.Centre().x, 100);
  EXPECT_FLOAT_EQ(above.MaxY(), 50);
  GuiHelper::RenderGuiFullscreenMessage("Wait", 32);
  std::swap(screen.width, screen.height);
  GuiHelper::RenderGuiFullscreenMessage("Wait", 32);
  for (const std::size_t index : {1, 2}) {
    EXPECT_EQ(gui.GetControls()[index].position, (engine::Rectangle{0, 0, 200, 100}));
    EXPECT_EQ(gui.GetControls()[index].style->letterSize.y, 32);
  }
  EXPECT_NE(gui.skin.box->letterSize.y, 32);
}

}  // namespace DebugHelperTests
}  // namespace Brumbold::Helper
