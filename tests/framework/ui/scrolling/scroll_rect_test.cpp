#include "framework/ui/scrolling/scroll_rect.h"

#include "engine/base/object_heap.h"
#include "framework/ui/scrolling/scroll_view_page_dots.h"
#include "framework/ui/scrolling/scroll_view_page_snap.h"
#include "framework/ui/scrolling/scroll_view_selector.h"
#include "tests/engine/ui/pointer_fixture.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::Ui {
namespace ScrollRectTests {

using engine::RectTransform;
using engine::Ref;

// A scroll view of 100 x 100 pixels in the middle of the screen, with three pages side by side.
class ScrollRectTest : public tests::PointerFixture {
 protected:
  ScrollRectTest() {
    // An initialiser, as every real scene has one. It needs no managers here.
    engine::GetService<engine::Scenes>()
        .CreateObject("Initialiser")
        ->AddComponent<tests::TestInitialiser>()
        ->acquireManagers = [](tests::TestInitialiser&) {};
    StartEventSystem();
    frameSeconds_ = 0.05;
    WriteData("scenes/Pages.json", R"({ "objects": [ { "name": "Screen", "transform":
        { "type": "RectTransform" }, "components": [ { "type": "Canvas" },
        { "type": "CanvasRaycaster" } ], "children": [
        { "name": "View", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
          "components": [
            { "type": "Image" },
            { "type": "ScrollRect", "vertical": false, "content": "#Screen/View/Content" },
            { "type": "ScrollViewPageSnap", "scrollRect": "#Screen/View",
              "content": "#Screen/View/Content" },
            { "type": "ScrollViewSelector", "scrollRect": "#Screen/View", "smoothing": 0.01,
              "content": "#Screen/View/Content",
              "locatorList": [ "#Screen/View/Content/Third", "#Screen/View/Content/Second" ] } ],
          "children": [ { "name": "Content", "transform": { "type": "RectTransform",
              "sizeDelta": [300, 100], "position": [100, 0, 0] }, "children": [
            { "name": "First", "transform": { "type": "RectTransform",
              "sizeDelta": [100, 100], "position": [-100, 0, 0] } },
            { "name": "Second", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
              "components": [ { "type": "ScrollViewLocator", "locatorId": "second",
                                "overridePivot": true, "pivot": [1, 1] } ] },
            { "name": "Third", "transform": { "type": "RectTransform",
              "sizeDelta": [100, 100], "position": [100, 0, 0] },
              "components": [ { "type": "ScrollViewLocator", "locatorId": "third",
                                "overridePivot": true, "pivot": [1, 1] } ] } ] } ] },
        { "name": "Dots", "transform": { "type": "RectTransform" }, "components": [
            { "type": "ScrollViewPageDots", "scrollView": "#Screen/View", "dot": "#Screen/Dots/Dot",
              "activeColour": [1, 0, 0, 1], "inactiveColour": [0, 0, 1, 1] } ],
          "children": [ { "name": "Dot", "transform": { "type": "RectTransform" },
                          "components": [ { "type": "Image" } ] } ] } ] } ] })");
    // A list that is aligned with the upper edge of its window.
    WriteData("scenes/List.json", R"({ "objects": [ { "name": "List", "transform":
        { "type": "RectTransform", "sizeDelta": [100, 100] }, "components": [
            { "type": "ScrollRect", "horizontal": false, "adaptiveMode": "TopCentre",
              "content": "#List/Rows" } ],
          "children": [ { "name": "Rows", "transform": { "type": "RectTransform",
            "anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1],
            "sizeDelta": [-20, 300] } } ] } ] })");
    application_.Start("Pages");
    view_ = engine::GetService<engine::Scenes>().FindComponent<ScrollRect>();
    snap_ = view_->GetComponent<ScrollViewPageSnap>();
    RunFrames(40, frameSeconds_);
  }

  float GetPosition() const { return view_->GetNormalisedPosition().x; }

  Ref<ScrollRect> view_;
  Ref<ScrollViewPageSnap> snap_;
};

TEST_F(ScrollRectTest, SnapsToWholePages) {
  EXPECT_EQ(snap_->GetPageCount(), 3);
  EXPECT_EQ(GetPosition(), 0);
  EXPECT_TRUE(snap_->finished);

  // However fast a fling is, it turns only one page, counted from the one that fills most of the
  // window.
  Down({240, 200});
  Move({220, 200});
  Move({190, 200});
  Up();
  EXPECT_EQ(snap_->GetActivePage(), 1);
  RunFrames(100, frameSeconds_);
  EXPECT_EQ(GetPosition(), 0.5f);

  // Without a fling, the page that fills most of the window stays.
  Down({240, 200});
  Move({210, 200});
  RunFrames(40, frameSeconds_);
  EXPECT_TRUE(snap_->cancelled || view_->IsDragging());
  Up();
  EXPECT_EQ(snap_->GetActivePage(), 1);
  snap_->SetActivePage(7);
  EXPECT_EQ(snap_->GetActivePage(), 2);
  RunFrames(100, frameSeconds_);
  EXPECT_EQ(GetPosition(), 1);
}

TEST_F(ScrollRectTest, ReportsDraggingBeyondTheEnd) {
  std::string reports;
  snap_->DraggingOverLimit().Add(
      [&reports](const glm::vec2& overshoot, const glm::vec2&, bool held) {
        reports += std::string(overshoot.x < 0 ? "-" : "+") + (held ? "held " : "released ");
      });
  Down({200, 200});
  Move({220, 200});
  Move({230, 200});
  Move({240, 200});
  Up();
  EXPECT_EQ(std::exchange(reports, {}), "-held -held -released ");
  RunFrames(100, frameSeconds_);
  // This drag returns into the range before the finger is lifted.
  Down({200, 200});
  Move({220, 200});
  Move({230, 200});
  Move({180, 200});
  Move({170, 200});
  Up();
  EXPECT_EQ(reports, "-held -held ");
}

TEST_F(ScrollRectTest, LockingTheViewEndsTheDrag) {
  std::vector<bool> changes;
  view_->DraggingChanged().Add([&changes](bool dragging) { changes.push_back(dragging); });
  snap_->SetEnabled(false);
  Down({200, 200});
  Move({230, 200});
  Move({240, 200});
  EXPECT_LT(GetPosition(), 0);
  view_->SetInteractable(false);
  EXPECT_EQ(changes, (std::vector<bool>{true, false}));
  Move({249, 200});
  RunFrames(100, frameSeconds_);
  EXPECT_NEAR(GetPosition(), 0, 1e-3);
  view_->SetInteractable(true);
  Move({150, 200});
  EXPECT_NEAR(GetPosition(), 0, 1e-3);
  Up();
  EXPECT_EQ(changes.size(), 2u);
}

TEST_F(ScrollRectTest, ReportsChangesOfTheContent) {
  int changes = 0;
  view_->ContentSizeHasChanged().Add([&changes](const glm::vec3&) { ++changes; });
  RunFrames(2);
  EXPECT_EQ(changes, 0);
  const Ref<engine::SceneObject> content = view_->GetContent()->GetSceneObject();
  AddElement("Fourth", content, {0, 0, 100, 100});
  RunFrames(2);
  EXPECT_EQ(changes, 1);
  view_->GetContent()->SetSizeDelta({400, 100});
  RunFrames(2);
  EXPECT_EQ(changes, 2);

  // There is a dot for each page. The dot of the active page has another colour.
  const Ref<ScrollViewPageDots> dots =
      engine::GetService<engine::Scenes>().FindComponent<ScrollViewPageDots>();
  EXPECT_EQ(dots->GetDotCount(), 4);
  for (std::size_t child = 1; child < 4; ++child) {
    engine::Destroy(content->GetChild(child));
  }
  RunFrames(3);
  EXPECT_EQ(dots->GetDotCount(), 1);
  EXPECT_EQ(dots->GetSceneObject()->GetChild(1)->GetComponent<engine::Image>()->GetColour(),
            (engine::Colour{1, 0, 0, 1}));
}

TEST_F(ScrollRectTest, CentresContentThatFitsTheWindow) {
  engine::GetService<engine::Scenes>().LoadAdditive("List");
  RunFrames(2);
  const auto list =
      engine::GetService<engine::Scenes>().FindActiveObject("List")->GetComponent<ScrollRect>();
  const Ref<RectTransform>& rows = list->GetContent();
  const auto expectRows = [&](float from, float to) {
    // The content must be in place at once, and must not glide on afterwards.
    for (int times = 0; times < 2; ++times) {
      RunFrames(1, frameSeconds_);
      const engine::Rectangle place = list->GetContentRectangle(*rows);
      EXPECT_NEAR(place.y, from, 0.1f);
      EXPECT_NEAR(place.MaxY(), to, 0.1f);
    }
  };
  expectRows(-250, 50);
  // Horizontally, where the list never scrolls, the room for a scrollbar stays free.
  EXPECT_NEAR(list->GetContentRectangle(*rows).x, -50, 0.1f);
  // The content is also centred when it becomes short while its end is shown.
  list->SetNormalisedPosition({0, 0});
  expectRows(-50, 250);
  rows->SetSizeDelta({-20, 60});
  expectRows(-30, 30);
  EXPECT_FALSE(list->IsVertical());
  rows->SetSizeDelta({-20, 300});
  expectRows(-250, 50);
  EXPECT_TRUE(list->IsVertical());
}

TEST_F(ScrollRectTest, ScrollsToTheTargetOnceItIsActive) {
  snap_->SetEnabled(false);
  const Ref<ScrollViewSelector> selector = view_->GetComponent<ScrollViewSelector>();
  const Ref<engine::SceneObject> third = view_->GetContent()->GetSceneObject()->GetChild(2);
  third->SetActive(false);
  EXPECT_TRUE(selector->Select("third"));
  RunFrames(10, frameSeconds_);
  EXPECT_EQ(GetPosition(), 0);
  third->SetActive(true);
  // There is no such element, so the current target stays.
  EXPECT_TRUE(selector->Select("fourth"));
  RunFrames(100, frameSeconds_);
  EXPECT_TRUE(selector->finished);
  EXPECT_NEAR(GetPosition(), 1, 0.01);

  // A layout group anchors its elements to an edge of the content. That must not change the result.
  const auto locator = third->GetComponent<ScrollViewLocator>();
  const glm::vec2 place = locator->GetPosition();
  third->GetTransform().As<RectTransform>()->SetInsetAndSizeFromParentEdge(
      engine::RectangleEdge::Left, 200, 100);
  EXPECT_EQ(locator->GetPosition(), place);

  third->SetActive(false);
  selector->Select("third");
  engine::Destroy(third);
  RunFrames(3, frameSeconds_);
  EXPECT_TRUE(selector->cancelled);
  EXPECT_FALSE(selector->finished);
}

TEST_F(ScrollRectTest, SnapsToVerticalPagesToo) {
  view_->SetHorizontal(false);
  view_->SetVertical(true);
  view_->GetContent()->SetSizeDelta({100, 300});
  const Ref<engine::SceneObject> content = view_->GetContent()->GetSceneObject();
  for (int page = 0; page < 3; ++page) {
    content->GetChild(page)->GetTransform().As<RectTransform>()->SetAnchoredPosition(
        {0, 100 - 100 * page});
  }
  for (int page = 0; page < 3; ++page) {
    snap_->SetActivePage(page);
    RunFrames(100, frameSeconds_);
    EXPECT_EQ(view_->GetNormalisedPosition().y, 1 - page * 0.5f);
  }
  snap_->SetActivePage(1);
  RunFrames(100, frameSeconds_);
  view_->GetViewport()->SetSizeDelta({100, 50});
  RunFrames(100, frameSeconds_);
  // The page is aligned with the upper edge of the smaller window, too.
  EXPECT_NEAR(view_->GetNormalisedPosition().y, 1 - 100 / 250.0f, 1e-5f);
}

}  // namespace ScrollRectTests
}  // namespace Brumbold::Ui
