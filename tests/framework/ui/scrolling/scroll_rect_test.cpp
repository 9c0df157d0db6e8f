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

// A scroll view of 100 x 100 pixels in the middle of the screen, with three pages side by side. The
// view shows the first page.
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
    FinishMovement();
  }

  void FinishMovement() { RunFrames(40, frameSeconds_); }
  // From 0 for the first page to 1 for the last one.
  float GetPosition() const { return view_->GetNormalisedPosition().x; }

  // Makes the view scroll vertically, with the first page at the top.
  void PutPagesBelowEachOther() {
    view_->SetHorizontal(false);
    view_->SetVertical(true);
    view_->GetContent()->SetSizeDelta({100, 300});
    const Ref<engine::SceneObject> content = view_->GetContent()->GetSceneObject();
    for (int page = 0; page < 3; ++page) {
      content->GetChild(page)->GetTransform().As<RectTransform>()->SetAnchoredPosition(
          {0, 100 - 100 * page});
    }
  }

  Ref<ScrollRect> view_;
  Ref<ScrollViewPageSnap> snap_;
};

TEST_F(ScrollRectTest, AFlickTurnsOnePage) {
  EXPECT_EQ(snap_->GetPageCount(), 3);
  EXPECT_EQ(GetPosition(), 0);
  // Flick to the left. However fast the flick is, it turns only one page.
  Down({240, 200});
  Move({220, 200});
  Move({190, 200});
  Up();
  EXPECT_EQ(snap_->GetActivePage(), 1);
  FinishMovement();
  EXPECT_EQ(GetPosition(), 0.5f) << "The second of three pages is in the middle.";
}

TEST_F(ScrollRectTest, ThePageStaysUnderTheSecondFingerWhenTheFirstIsLifted) {
  constexpr int second = 1;
  Down({240, 200});
  Move({215, 200});
  Down({240, 180}, second);
  Move({220, 180}, second);
  Up();
  const float heldPosition = GetPosition();
  FinishMovement();
  EXPECT_EQ(GetPosition(), heldPosition);
}

TEST_F(ScrollRectTest, WithoutAFlickTheMostVisiblePageStays) {
  snap_->SetActivePage(1);
  FinishMovement();
  // Drag to the left by 30 pixels. Page 1 still fills most of the view, which is 100 pixels wide.
  Down({240, 200});
  Move({210, 200});
  // Hold the finger still, so that this doesn't count as a flick.
  RunFrames(40, frameSeconds_);
  EXPECT_TRUE(view_->IsDragging());
  Up();
  EXPECT_EQ(snap_->GetActivePage(), 1);
}

TEST_F(ScrollRectTest, ScrollsToTheLastPageInsteadOfAMissingOne) {
  // Only the code that reads `finished` resets it.
  EXPECT_TRUE(snap_->finished);
  snap_->finished = false;
  constexpr int missingPage = 7;
  snap_->SetActivePage(missingPage);
  EXPECT_EQ(snap_->GetActivePage(), 2) << "There are three pages, counted from 0.";
  FinishMovement();
  EXPECT_EQ(GetPosition(), 1);
  EXPECT_TRUE(snap_->finished);
}

TEST_F(ScrollRectTest, ADragCancelsTheMovementToAPage) {
  snap_->SetActivePage(2);
  RunFrames(1, frameSeconds_);
  EXPECT_FALSE(snap_->cancelled);
  Down({200, 200});
  Move({220, 200});
  RunFrames(1, frameSeconds_);
  EXPECT_TRUE(snap_->cancelled);
}

TEST_F(ScrollRectTest, ReportsDraggingBeyondTheEnd) {
  std::vector<std::string> reports;
  snap_->DraggingOverLimit().Add(
      [&reports](const glm::vec2& overshoot, const glm::vec2&, bool held) {
        EXPECT_LT(overshoot.x, 0) << "The first page is dragged to the right.";
        reports.push_back(held ? "held" : "released");
      });
  // Each movement reports where the content was before it, so the first one reports nothing.
  Down({200, 200});
  Move({220, 200});
  Move({230, 200});
  Move({240, 200});
  Up();
  EXPECT_EQ(reports, (std::vector<std::string>{"held", "held", "released"}));
  FinishMovement();

  // This drag returns into the range before the finger is lifted.
  reports.clear();
  Down({200, 200});
  Move({220, 200});
  Move({230, 200});
  Move({180, 200});
  Move({170, 200});
  Up();
  EXPECT_EQ(reports, (std::vector<std::string>{"held", "held"}));
}

TEST_F(ScrollRectTest, LockingTheViewEndsTheDrag) {
  std::vector<bool> changes;
  view_->DraggingChanged().Add([&changes](bool dragging) { changes.push_back(dragging); });
  // Otherwise, this component would move the content to a page.
  snap_->SetEnabled(false);
  Down({200, 200});
  Move({230, 200});
  Move({240, 200});
  EXPECT_LT(GetPosition(), 0);
  view_->SetInteractable(false);
  EXPECT_EQ(changes, (std::vector<bool>{true, false}));

  // The content moves back into its range, although the finger is still down.
  Move({249, 200});
  FinishMovement();
  EXPECT_NEAR(GetPosition(), 0, 1e-3);

  // Unlocking the view doesn't continue the old drag.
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
  AddElement("Fourth", view_->GetContent()->GetSceneObject(), {0, 0, 100, 100});
  RunFrames(2);
  EXPECT_EQ(changes, 1);
  view_->GetContent()->SetSizeDelta({400, 100});
  RunFrames(2);
  EXPECT_EQ(changes, 2);
}

TEST_F(ScrollRectTest, ShowsADotForEachPage) {
  const Ref<ScrollViewPageDots> dots =
      engine::GetService<engine::Scenes>().FindComponent<ScrollViewPageDots>();
  EXPECT_EQ(dots->GetDotCount(), 3);
  const Ref<engine::SceneObject> content = view_->GetContent()->GetSceneObject();
  AddElement("Fourth", content, {0, 0, 100, 100});
  RunFrames(2);
  EXPECT_EQ(dots->GetDotCount(), 4);
  for (std::size_t page = 1; page < 4; ++page) {
    engine::Destroy(content->GetChild(page));
  }
  RunFrames(3);
  EXPECT_EQ(dots->GetDotCount(), 1);
}

TEST_F(ScrollRectTest, HighlightsTheDotOfTheActivePage) {
  const Ref<engine::SceneObject> dots =
      engine::GetService<engine::Scenes>().FindComponent<ScrollViewPageDots>()->GetSceneObject();
  const auto getColour = [&dots](std::size_t page) {
    // The first child is the hidden template of the dots.
    return dots->GetChild(page + 1)->GetComponent<engine::Image>()->GetColour();
  };
  const engine::Colour activeColour{1, 0, 0, 1};
  const engine::Colour inactiveColour{0, 0, 1, 1};
  EXPECT_EQ(getColour(0), activeColour);
  EXPECT_EQ(getColour(1), inactiveColour);
  snap_->SetActivePage(1);
  RunFrames(1);
  EXPECT_EQ(getColour(0), inactiveColour);
  EXPECT_EQ(getColour(1), activeColour);
}

TEST_F(ScrollRectTest, ScrollsContentOnlyWhileItIsTooLongAndOtherwiseCentresIt) {
  engine::GetService<engine::Scenes>().LoadAdditive("List");
  RunFrames(2);
  const auto list =
      engine::GetService<engine::Scenes>().FindActiveObject("List")->GetComponent<ScrollRect>();
  const Ref<RectTransform>& rows = list->GetContent();
  // The window reaches from -50 to 50.
  const auto expectRows = [&](float bottom, float top) {
    // The content must be in place at once, and must not glide on afterwards.
    for (int frame = 0; frame < 2; ++frame) {
      RunFrames(1, frameSeconds_);
      const engine::Rectangle place = list->GetContentRectangle(*rows);
      EXPECT_NEAR(place.y, bottom, 0.1f);
      EXPECT_NEAR(place.MaxY(), top, 0.1f);
    }
  };
  // The rows are 300 high, so the window shows their upper end first.
  expectRows(-250, 50);
  EXPECT_NEAR(list->GetContentRectangle(*rows).x, -50, 0.1f)
      << "The rows must not be centred horizontally, where the list never scrolls.";

  const auto setHeight = [&rows](float height) {
    rows->SetSizeDelta({rows->GetSizeDelta().x, height});
  };
  // Scroll to the lower end, and remove rows until they fit.
  list->SetNormalisedPosition({0, 0});
  expectRows(-50, 250);
  setHeight(60);
  expectRows(-30, 30);
  EXPECT_FALSE(list->IsVertical());

  // The rows become too long again, so the window shows their upper end, as at the start.
  setHeight(300);
  expectRows(-250, 50);
  EXPECT_TRUE(list->IsVertical());
}

TEST_F(ScrollRectTest, ScrollsToTheTargetOnceItIsActive) {
  // Only the selector must move the view.
  snap_->SetEnabled(false);
  const Ref<ScrollViewSelector> selector = view_->GetComponent<ScrollViewSelector>();
  const Ref<engine::SceneObject> third = view_->GetContent()->GetSceneObject()->GetChild(2);
  third->SetActive(false);
  EXPECT_TRUE(selector->Select("third"));
  RunFrames(10, frameSeconds_);
  EXPECT_EQ(GetPosition(), 0);
  third->SetActive(true);
  FinishMovement();
  EXPECT_TRUE(selector->finished);
  EXPECT_NEAR(GetPosition(), 1, 0.01);
}

TEST_F(ScrollRectTest, KeepsItsTargetIfTheNextOneDoesNotExist) {
  // Only the selector must move the view.
  snap_->SetEnabled(false);
  const Ref<ScrollViewSelector> selector = view_->GetComponent<ScrollViewSelector>();
  EXPECT_TRUE(selector->Select("third"));
  EXPECT_TRUE(selector->Select("fourth")) << "Select only returns false if it is called too early.";
  FinishMovement();
  EXPECT_NEAR(GetPosition(), 1, 0.01) << "The view must scroll to the third element.";
}

TEST_F(ScrollRectTest, DestroyingTheTargetCancelsTheMovement) {
  // Only the selector must move the view.
  snap_->SetEnabled(false);
  const Ref<ScrollViewSelector> selector = view_->GetComponent<ScrollViewSelector>();
  const Ref<engine::SceneObject> third = view_->GetContent()->GetSceneObject()->GetChild(2);
  third->SetActive(false);
  // An earlier movement has finished. Select must reset this.
  selector->finished = true;
  selector->Select("third");
  engine::Destroy(third);
  RunFrames(3, frameSeconds_);
  EXPECT_TRUE(selector->cancelled);
  EXPECT_FALSE(selector->finished);
}

TEST_F(ScrollRectTest, ALocatorIgnoresTheAnchorsOfItsElement) {
  const Ref<engine::SceneObject> third = view_->GetContent()->GetSceneObject()->GetChild(2);
  const auto locator = third->GetComponent<ScrollViewLocator>();
  const glm::vec2 position = locator->GetPosition();
  // Anchor the element to an edge of the content, as a layout group does, but at the same place.
  third->GetTransform().As<RectTransform>()->SetInsetAndSizeFromParentEdge(
      engine::RectangleEdge::Left, 200, 100);
  EXPECT_EQ(locator->GetPosition(), position);
}

TEST_F(ScrollRectTest, SnapsToVerticalPagesToo) {
  PutPagesBelowEachOther();
  // The first page is at the top, at position 1.
  for (int page = 0; page < 3; ++page) {
    snap_->SetActivePage(page);
    FinishMovement();
    EXPECT_EQ(view_->GetNormalisedPosition().y, 1 - page * 0.5f);
  }
}

TEST_F(ScrollRectTest, AlignsAPageWithTheUpperEdgeOfASmallerWindow) {
  PutPagesBelowEachOther();
  snap_->SetActivePage(1);
  FinishMovement();
  view_->GetViewport()->SetSizeDelta({100, 50});
  FinishMovement();
  // The page starts 100 pixels below the top. The window, which is 50 pixels high, can scroll the
  // content of 300 pixels by 250.
  EXPECT_NEAR(view_->GetNormalisedPosition().y, 1 - 100 / 250.0f, 1e-5f);
}

}  // namespace ScrollRectTests
}  // namespace Brumbold::Ui
