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
    // Removes the lines of the previous arrow.
    RunFrames(1);
    const glm::vec3 from(1);
    const glm::vec3 tip = from + arrow;
    DebugHelper::DrawArrow(from, tip);
    // All lines start at the tip. The first one is the shaft, the others are the arrowhead.
    ASSERT_EQ(GetLines().size(), 5u);
    for (const auto& line : GetLines()) {
      EXPECT_EQ(line.start, tip);
    }
    EXPECT_EQ(GetLines()[0].end, from);
    const float length = glm::length(arrow);
    for (std::size_t index = 1; index < 5; ++index) {
      // Each line of the arrowhead goes back by a quarter of the arrow's length, and sideways by a
      // tenth of it.
      const glm::vec3 line = GetLines()[index].end - GetLines()[index].start;
      EXPECT_NEAR(glm::dot(line, arrow) / length, -0.25f * length, 1e-5f);
      EXPECT_NEAR(glm::length(line), length * std::hypot(0.25f, 0.1f), 1e-5f);
    }
  }
}

TEST_F(DebugHelperTest, DrawsClosedCirclesForASphere) {
  constexpr int segments = 4;
  DebugHelper::DrawSphere({0, 0, 0}, 2, segments);
  ASSERT_EQ(GetLines().size(), 3u * segments);
  EXPECT_NEAR(glm::distance(GetLines()[segments - 1].end, GetLines()[0].start), 0, 1e-5f)
      << "The first circle must be closed.";
}

TEST_F(DebugHelperTest, SpheresUseTheGivenAttributesAndCrosshairsStayForOneFrame) {
  constexpr float duration = 0.15f;
  constexpr bool depthTest = false;
  constexpr int segments = 4;
  // A sphere is drawn as three circles.
  constexpr std::size_t sphereLines = 3 * segments;
  DebugHelper::DrawSphere({0, 0, 0}, 2, segments,
                          DebugHelper::LineAttributes({1, 0, 0, 1}, duration, depthTest));
  // These three lines stay for one frame only.
  DebugHelper::DrawCrosshair({0, 0, 0}, 1);
  ASSERT_EQ(GetLines().size(), sphereLines + 3);
  EXPECT_EQ(GetLines()[sphereLines].start, glm::vec3(-1, 0, 0))
      << "The crosshair must reach one unit to each side.";
  RunFrames(1, 0.1);
  ASSERT_EQ(GetLines().size(), sphereLines);
  EXPECT_FALSE(GetLines()[0].depthTest);
  RunFrames(1, 0.1);
  EXPECT_TRUE(GetLines().empty());
}

TEST_F(DebugHelperTest, ThrowsForAnInvalidType) {
  DebugHelper::LineAttributes wrong;
  wrong.type = DebugHelper::LineAttributes::Type(7);
  try {
    DebugHelper::DrawLine({}, {}, wrong);
    ADD_FAILURE();
  } catch (const engine::ArgumentOutOfRangeError& error) {
    EXPECT_STREQ(error.what(), "Unexpected type 7");
  }
}

TEST_F(DebugHelperTest, ShowsAMessageAboveAnObject) {
  engine::Screen& screen = engine::GetService<engine::Screen>();
  screen.width = 200;
  screen.height = 100;
  StartEmptyScene();
  engine::GetService<engine::Scenes>()
      .CreateObject("Camera")
      ->AddComponent<engine::Camera>()
      ->GetSceneObject()
      ->SetTag("MainCamera");
  // The camera sees this position in the middle of the screen.
  GuiHelper::RenderGuiMessageAboveObject("Gate", {0, 0, 5});
  const engine::Rectangle box =
      engine::GetService<engine::ImmediateGui>().GetControls()[0].position;
  // The lower edge of the message must be centred there.
  EXPECT_FLOAT_EQ(box.Centre().x, 100);
  EXPECT_FLOAT_EQ(box.MaxY(), 50);
}

TEST_F(DebugHelperTest, FullscreenMessagesKeepTheFirstScreenSize) {
  engine::Screen& screen = engine::GetService<engine::Screen>();
  screen.width = 200;
  screen.height = 100;
  constexpr int fontSize = 32;
  GuiHelper::RenderGuiFullscreenMessage("Wait", fontSize);
  // Turn the device. The messages keep their size, because the screen's size is only read once.
  std::swap(screen.width, screen.height);
  GuiHelper::RenderGuiFullscreenMessage("Wait", fontSize);
  const engine::ImmediateGui& gui = engine::GetService<engine::ImmediateGui>();
  ASSERT_EQ(gui.GetControls().size(), 2u);
  for (const auto& control : gui.GetControls()) {
    EXPECT_EQ(control.position, (engine::Rectangle{0, 0, 200, 100}));
    EXPECT_EQ(control.style->letterSize.y, fontSize);
  }
  EXPECT_NE(gui.skin.box->letterSize.y, fontSize) << "The shared style must not change.";
}

}  // namespace DebugHelperTests
}  // namespace Brumbold::Helper
