#include "framework/ui/binding/layout/layout_populators.h"
#include "framework/ui/binding/layout/scroll_view_populators.h"
#include "tests/engine/ui/pointer_fixture.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace ScrollAndLayoutPopulatorsTests {

using engine::Ref;

class ScrollAndLayoutPopulatorsTest : public tests::UiDataFixture {
 protected:
  // Opens a panel with these entries, and shows the object "View", which has 100 x 100 pixels.
  void Open(std::string_view entries, const std::string& components,
            const std::string& children = "") {
    WriteData("scenes/View.json",
              R"({ "objects": [ { "name": "View", "transform": { "type": "RectTransform",
                   "sizeDelta": [100, 100] }, "components": [ )" +
                  components + R"( ], "children": [ )" + children + " ] } ] }");
    OpenPanel(entries);
    engine::GetService<engine::Scenes>().LoadAdditive("View");
    RunFrames(3);
  }
  // Shows a scroll view whose content is three times as high as the view.
  void OpenScrollView() {
    Open(
        R"([ { "key": "UiDataStorageNodeScrollView", "value": [ { "identifier": "view" } ] } ])",
        R"({ "type": "ScrollRect", "content": "#View/Content" },
          { "type": "UiScrollViewPopulator", "scrollRect": "#View", "scrollViewData": "panel#view" })",
        R"({ "name": "Content", "transform": { "type": "RectTransform", "sizeDelta": [100, 300] } })");
  }
  // Shows a scroll view ("shop") with three pages. It starts with the middle one.
  void OpenPages() {
    Open(R"([ { "key": "UiDataStorageNodeScrollViewPageSnap", "value": [
                { "identifier": "pages", "targetPage": 1 } ] } ])",
         R"({ "type": "ScrollRect", "vertical": false, "content": "#View/Content" },
            { "type": "ScrollViewPageSnap", "scrollRect": "#View", "content": "#View/Content" },
            { "type": "UiScrollViewPageSnapPopulator", "scrollViewPageSnap": "#View",
              "scrollViewPageSnapData": "panel#pages", "id": "shop" })",
         R"({ "name": "Content", "transform": { "type": "RectTransform", "sizeDelta": [300, 100] },
              "children": [
                { "name": "0", "transform": { "type": "RectTransform", "sizeDelta": [100, 100],
                  "position": [-100, 0, 0] } },
                { "name": "1", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] } },
                { "name": "2", "transform": { "type": "RectTransform", "sizeDelta": [100, 100],
                  "position": [100, 0, 0] } } ] })");
  }
  template <typename Class>
  static Ref<Class> Get() {
    return engine::GetService<engine::Scenes>().FindComponent<Class>();
  }
};

TEST_F(ScrollAndLayoutPopulatorsTest, TheNodeKnowsThePagesOfItsView) {
  OpenPages();
  const auto node = Find<UiDataStorageNodeScrollViewPageSnap>("pages");
  EXPECT_EQ(node->GetInstanceCount(), 1);
  EXPECT_EQ(node->GetFirstInstancePage(), 1);
  EXPECT_EQ(node->GetFirstInstancePageCount(), 3);
}

TEST_F(ScrollAndLayoutPopulatorsTest, TurnsPagesAndReportsThem) {
  OpenPages();
  const auto node = Find<UiDataStorageNodeScrollViewPageSnap>("pages");
  // The scroll view "shop" starts with page 1. Two events report each change. Only the second one
  // passes the page.
  std::vector<std::string> events;
  node->InstancePageChanged().Add([&events](const std::string& id) { events.push_back(id); });
  node->InstancePageHasChanged().Add([&events](const std::string& id, const auto& view) {
    events.push_back(id + " page " + std::to_string(view.page));
  });
  node->targetPage.SetValue(2);
  RunFrames(3);
  // Scroll away, as the player would. Assigning the same page again then scrolls back to it.
  Get<ScrollViewPageSnap>()->SetActivePage(0);
  RunFrames(3);
  node->targetPage.SetValue(2);
  RunFrames(3);
  const std::vector<std::string> expected = {
      "shop", "shop page 2", "shop", "shop page 0", "shop", "shop page 2",
  };
  EXPECT_EQ(events, expected);
}

TEST_F(ScrollAndLayoutPopulatorsTest, TheNodeDisablesAScrollView) {
  OpenScrollView();
  const auto node = Find<UiDataStorageNodeScrollView>("view");
  const auto view = Get<ScrollRect>();
  EXPECT_TRUE(view->IsInteractable());
  // A first value takes effect even if it is the type's default.
  node->interactable.SetValue(false);
  RunFrames(1);
  EXPECT_FALSE(view->IsInteractable());
}

TEST_F(ScrollAndLayoutPopulatorsTest, TheNodeScrollsAViewToItsLowerEnd) {
  OpenScrollView();
  const auto view = Get<ScrollRect>();
  // Scroll to the upper end, which is at 1. The lower end is at 0.
  view->SetNormalisedPosition({0, 1});
  EXPECT_EQ(view->GetNormalisedPosition().y, 1);
  Find<UiDataStorageNodeScrollView>("view")->resetNormalizedPosition = true;
  RunFrames(1);
  EXPECT_EQ(view->GetNormalisedPosition().y, 0);
}

TEST_F(ScrollAndLayoutPopulatorsTest, ScrollsToTheNodesPositionOnlyOnce) {
  OpenScrollView();
  const auto view = Get<ScrollRect>();
  // The upper end is at 1, and the lower end at 0.
  view->SetNormalisedPosition({0, 1});
  Find<UiDataStorageNodeScrollView>("view")->normalizedVerticalPosition.SetValue(0);
  EXPECT_EQ(view->GetNormalisedPosition().y, 0);
  // Scroll away, as the player would.
  view->SetNormalisedPosition({0, 1});
  RunFrames(1);
  EXPECT_EQ(view->GetNormalisedPosition().y, 1);
}

TEST_F(ScrollAndLayoutPopulatorsTest, AnElementReportsItsStateAndTheEndOfEachResize) {
  Open(R"([ { "key": "UiDataStorageNodeResizableLayoutElement", "value": [
              { "identifier": "drawer" } ] } ])",
       R"({ "type": "ResizableLayoutElement", "preferredHeight": 200 },
          { "type": "UiResizableLayoutElementPopulator", "layoutElement": "#View",
            "layoutElementData": "panel#drawer" })");
  const auto node = Find<UiDataStorageNodeResizableLayoutElement>("drawer");
  std::vector<bool> reportsOfExpanded;
  node->ElementHasResized().Add(
      [&reportsOfExpanded](bool expanded) { reportsOfExpanded.push_back(expanded); });
  EXPECT_EQ(node->GetCurrentState(), ResizableLayoutState::Contracted);

  // Resizing takes a third of a second. Each frame of the manager takes 1/16 s, so six frames are
  // enough.
  node->expanded.SetValue(true);
  RunFrames(2);
  EXPECT_EQ(node->GetCurrentState(), ResizableLayoutState::Uncontracted)
      << "The state must change when the element starts to expand.";
  EXPECT_TRUE(reportsOfExpanded.empty());
  RunFrames(6);
  EXPECT_EQ(Get<ResizableLayoutElement>()->GetPreferredHeight(), 200);
  node->expanded.SetValue(false);
  RunFrames(8);
  EXPECT_EQ(reportsOfExpanded, std::vector<bool>({true, false}));
  EXPECT_EQ(node->GetCurrentState(), ResizableLayoutState::Contracted);
}

TEST_F(ScrollAndLayoutPopulatorsTest, ALayoutElementScalesTheSizesOfItsNode) {
  // The view is twice as wide as targetSize, so the sizes are doubled.
  Open(R"([ { "key": "UiDataStorageNodeLayoutElement", "value": [ { "identifier": "size" } ] } ])",
       R"({ "type": "ScaledLayoutElement", "preferredWidth": 50, "minimumWidth": 10,
            "referenceTransform": "#View", "mode": "Width", "targetSize": 50 },
          { "type": "UiLayoutElementPopulator", "layoutElement": "#View",
            "layoutElementData": "panel#size" })");
  const auto element = Get<ScaledLayoutElement>();
  const auto node = Find<UiDataStorageNodeLayoutElement>("size");
  EXPECT_EQ(element->GetPreferredWidth(), 2 * 50);
  node->preferredWidth.SetValue(0);
  EXPECT_EQ(element->GetPreferredWidth(), 0);
  // The original size is scaled only once, not at every refresh.
  node->preferredWidth.Unset();
  EXPECT_EQ(element->GetPreferredWidth(), 2 * 50);
  EXPECT_EQ(element->GetMinimumWidth(), 2 * 10);
}

TEST_F(ScrollAndLayoutPopulatorsTest, TheNodeOverridesTheAlignmentOfALayoutGroup) {
  Open(R"([ { "key": "UiDataStorageNodeLayoutGroup", "value": [
              { "identifier": "group", "childAlignment": "LowerRight" } ] } ])",
       R"({ "type": "GridLayoutGroup" },
          { "type": "UiLayoutGroupPopulator", "layoutGroup": "#View",
            "layoutGroupData": "panel#group" })");
  EXPECT_EQ(Get<engine::LayoutGroup>()->GetChildAlignment(), engine::TextAnchor::LowerRight);
}

TEST_F(ScrollAndLayoutPopulatorsTest, APageGetsTheSumOfTheNodesPriorityAndModifier) {
  Open(R"([ { "key": "UiDataStorageNodeScrollViewPagePriority", "value": [
              { "identifier": "priority", "priority": 2, "modifier": 3 } ] } ])",
       R"({ "type": "ScrollViewPagePriority" },
          { "type": "UiScrollViewPagePriorityPopulator", "scrollViewPagePriority": "#View",
            "scrollViewPagePagePriorityData": "panel#priority" })");
  EXPECT_EQ(Get<ScrollViewPagePriority>()->priority, 2 + 3);
}

TEST_F(ScrollAndLayoutPopulatorsTest, TheNodeOverridesTheModeOfAnAspectRatioFitter) {
  // The view has 100 x 100 pixels.
  Open(R"([ { "key": "UiDataStorageNodeAspectRatioFitter", "value": [
              { "identifier": "ratio", "aspectMode": "WidthControlsHeight" } ] } ])",
       R"({ "type": "AspectRatioFitter", "aspectRatio": 2 },
          { "type": "UiAspectRatioFitterPopulator", "aspectRatioFitter": "#View",
            "aspectRatioFitterData": "panel#ratio" })");
  // With an aspect ratio of 2, the height is half the width.
  EXPECT_EQ(Get<engine::RectTransform>()->GetSizeDelta(), glm::vec2(100, 50));
}

}  // namespace ScrollAndLayoutPopulatorsTests
}  // namespace Brumbold::Ui
