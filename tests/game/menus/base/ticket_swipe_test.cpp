#include "game/menus/base/ticket_swipe.h"

#include "engine/ui/controls/scrollbar.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace Game {
namespace TicketSwipeTests {

class TicketSwipeTest : public tests::PointerFixture {
 protected:
  void Start();

  engine::Ref<engine::Scrollbar> bar_;
};

// Shows one of three pages, which lie side by side, in a window of 100 by 100 pixels.
void TicketSwipeTest::Start() {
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

TEST_F(TicketSwipeTest, FlicksTurnOnePageEvenWithinAFrame) {
  Start();
  const auto swipe = [&](int moves, float distance) {
    Down({200, 200});
    for (int move = 1; move < moves; ++move) {
      Move({200 + distance * static_cast<float>(move) / static_cast<float>(moves), 200});
    }
    MoveAndLift({200 + distance, 200});
    RunFrames(60, frameSeconds_);
    return bar_->GetValue();
  };
  EXPECT_EQ(swipe(1, -30), 0.5f);
  EXPECT_EQ(swipe(1, 80), 0);
  EXPECT_EQ(swipe(1, -80), 0.5f);
  EXPECT_EQ(swipe(4, -80), 1);
  EXPECT_EQ(swipe(2, 80), 0.5f);
}

TEST_F(TicketSwipeTest, SlowDragsTurnPagesOnlyPastTheMiddle) {
  Start();
  const auto pull = [&](float distance) {
    Down({200, 200});
    Move({200 + distance, 200});
    RunFrames(15, frameSeconds_);
    Up();
    RunFrames(60, frameSeconds_);
    return bar_->GetValue();
  };
  EXPECT_EQ(pull(-40), 0);
  EXPECT_EQ(pull(-80), 0.5f);
}

TEST_F(TicketSwipeTest, EachMouseWheelStepTurnsOnePage) {
  Start();
  // The pages are empty here, so only the view itself is below the pointer.
  engine::Input& input = engine::GetService<engine::Input>();
  input.Queue(engine::MouseMoveEvent{{200, 200}});
  const auto turn = [&](float steps) {
    input.Queue(engine::MouseScrollEvent{{0, steps}});
    RunFrames(60, frameSeconds_);
    return bar_->GetValue();
  };
  EXPECT_EQ(turn(-1), 0.5f);
  EXPECT_EQ(turn(-1), 1);
  EXPECT_EQ(turn(-1), 1);
  EXPECT_EQ(turn(1), 0.5f);
  EXPECT_EQ(turn(1), 0);
}

}  // namespace TicketSwipeTests
}  // namespace Game
