#include "game/menus/base/ticket_swipe.h"

#include "engine/ui/controls/scrollbar.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace Game {
namespace TicketSwipeTests {

// The scrollbar's value while a page is in the middle of the window.
constexpr float firstPage = 0;
constexpr float secondPage = 0.5f;
constexpr float thirdPage = 1;

// Shows one of three pages, which lie side by side, in a window of 100 by 100 pixels. The window is
// in the middle of the screen.
class TicketSwipeTest : public tests::PointerFixture {
 protected:
  TicketSwipeTest();

  // Returns the value of the scrollbar when the pages have stopped moving.
  float WaitForPage() {
    RunFrames(60, frameSeconds_);
    return bar_->GetValue();
  }

  const glm::vec2 middle_{200, 200};
  engine::Ref<engine::Scrollbar> bar_;
};

TicketSwipeTest::TicketSwipeTest() {
  StartEventSystem();
  frameSeconds_ = 1.0 / 15;
  WriteData("scenes/Pages.json", R"({ "objects": [ { "name": "Screen", "transform":
      { "type": "RectTransform" }, "components": [ { "type": "Canvas" },
      { "type": "CanvasRaycaster" } ], "children": [
      { "name": "View", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
        "components": [ { "type": "Image" }, { "type": "ScrollView", "vertical": false,
            "content": "#Screen/View/Pages", "horizontalScrollbar": "#Screen/Bar" } ],
        "children": [ { "name": "Pages", "transform": { "type": "RectTransform",
              "sizeDelta": [300, 100], "position": [100, 0, 0] },
            "components": [ { "type": "TicketSwipe", "scrollbar": "#Screen/Bar" } ],
            "children": [ { "name": "First" }, { "name": "Second" }, { "name": "Third" } ] } ] },
      { "name": "Bar", "transform": { "type": "RectTransform", "position": [0, -150, 0],
            "sizeDelta": [100, 10] }, "components": [ { "type": "Scrollbar" } ] } ] } ] })");
  application_.Start("Pages");
  RunFrames(2, frameSeconds_);
  bar_ = engine::GetService<engine::Scenes>().FindComponent<engine::Scrollbar>();
}

TEST_F(TicketSwipeTest, DragsTurnPagesOnlyPastTheMiddle) {
  const auto dragLeft = [this](float pixels) {
    Down(middle_);
    Move(middle_ - glm::vec2(pixels, 0));
    // Rest before lifting the finger, because a moving view would roll on for a moment.
    RunFrames(15, frameSeconds_);
    Up();
    return WaitForPage();
  };
  // A page is 100 pixels wide.
  EXPECT_EQ(dragLeft(40), firstPage);
  EXPECT_EQ(dragLeft(80), secondPage);
}

TEST_F(TicketSwipeTest, EachMouseWheelStepTurnsOnePage) {
  // The view receives the wheel's steps, because the empty pages can't. It must pass them on to the
  // TicketSwipe instead of scrolling by itself.
  engine::Input& input = engine::GetService<engine::Input>();
  input.Queue(engine::MouseMoveEvent{middle_});
  const auto turnWheel = [&](float steps) {
    input.Queue(engine::MouseScrollEvent{{0, steps}});
    return WaitForPage();
  };
  constexpr float down = -1;
  constexpr float up = 1;
  EXPECT_EQ(turnWheel(down), secondPage);
  EXPECT_EQ(turnWheel(down), thirdPage);
  EXPECT_EQ(turnWheel(down), thirdPage) << "There is no fourth page.";
  EXPECT_EQ(turnWheel(up), secondPage);
  EXPECT_EQ(turnWheel(up), firstPage);
}

}  // namespace TicketSwipeTests
}  // namespace Game
