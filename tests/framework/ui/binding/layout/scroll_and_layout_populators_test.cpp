#include "framework/ui/binding/layout/layout_populators.h"
#include "framework/ui/binding/layout/scroll_view_populators.h"
#include "tests/engine/ui/pointer_fixture.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace ScrollAndLayoutPopulatorsTests {

using engine::Ref;

class ScrollAndLayoutPopulatorsTest : public tests::UiDataFixture {
 protected:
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
  template <typename Class>
  static Ref<Class> Get() {
    return engine::GetService<engine::Scenes>().FindComponent<Class>();
  }
};

TEST_F(ScrollAndLayoutPopulatorsTest, TurnsPagesAndReportsThem) {
  Open(R"([ { "key": "UiDataStorageNodeScrollViewPageSnap", "value": [
              { "identifier": "pages", "targetPage": 1 } ] },
            { "key": "UiDataStorageNodeScrollView", "value": [ { "identifier": "view" } ] } ])",
       R"({ "type": "ScrollRect", "vertical": false, "content": "#View/Content" },
          { "type": "ScrollViewPageSnap", "scrollRect": "#View", "content": "#View/Content" },
          { "type": "UiScrollViewPopulator", "scrollRect": "#View", "scrollViewData": "panel#view" },
          { "type": "UiScrollViewPageSnapPopulator", "scrollViewPageSnap": "#View",
            "scrollViewPageSnapData": "panel#pages", "id": "shop" })",
       R"({ "name": "Content", "transform": { "type": "RectTransform", "sizeDelta": [300, 100] },
            "children": [
              { "name": "0", "transform": { "type": "RectTransform", "sizeDelta": [100, 100],
                "position": [-100, 0, 0] } },
              { "name": "1", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] } },
              { "name": "2", "transform": { "type": "RectTransform", "sizeDelta": [100, 100],
                "position": [100, 0, 0] } } ] })");
  const auto node = Find<UiDataStorageNodeScrollViewPageSnap>("pages");
  EXPECT_EQ(node->GetInstanceCount(), 1);
  EXPECT_EQ(node->GetFirstInstancePage(), 1);
  EXPECT_EQ(node->GetFirstInstancePageCount(), 3);

  std::string events;
  node->InstancePageChanged().Add([&events](const std::string& id) { events += id; });
  node->InstancePageHasChanged().Add([&events](const std::string&, const auto& view) {
    events += std::to_string(view.page) + " ";
  });
  const auto snap = Get<ScrollViewPageSnap>();
  node->targetPage.SetValue(2);
  RunFrames(3);
  snap->SetActivePage(0);
  RunFrames(3);
  node->targetPage.SetValue(2);
  RunFrames(3);
  EXPECT_EQ(events, "shop2 shop0 shop2 ");

  // A first value takes effect even if it is the type's default.
  const auto view = Find<UiDataStorageNodeScrollView>("view");
  EXPECT_TRUE(Get<ScrollRect>()->IsInteractable());
  view->interactable.SetValue(false);
  RunFrames(1);
  EXPECT_FALSE(view->interactable.GetValue());
  view->resetNormalizedPosition = true;
  RunFrames(1);
  EXPECT_EQ(Get<ScrollRect>()->GetNormalisedPosition().x, 0);
}

TEST_F(ScrollAndLayoutPopulatorsTest, ScrollsToTheNodesPositionOnlyOnce) {
  Open(
      R"([ { "key": "UiDataStorageNodeScrollView", "value": [ { "identifier": "view" } ] } ])",
      R"({ "type": "ScrollRect", "content": "#View/Content" },
          { "type": "UiScrollViewPopulator", "scrollRect": "#View", "scrollViewData": "panel#view" })",
      R"({ "name": "Content", "transform": { "type": "RectTransform", "sizeDelta": [100, 300] } })");
  const auto view = Get<ScrollRect>();
  view->SetNormalisedPosition({0, 1});
  Find<UiDataStorageNodeScrollView>("view")->normalizedVerticalPosition.SetValue(0);
  EXPECT_EQ(view->GetNormalisedPosition().y, 0);
  view->SetNormalisedPosition({0, 1});
  RunFrames(1);
  EXPECT_EQ(view->GetNormalisedPosition().y, 1);
}

TEST_F(ScrollAndLayoutPopulatorsTest, ReportsWhenAnElementHasResized) {
  Open(R"([ { "key": "UiDataStorageNodeResizableLayoutElement", "value": [
              { "identifier": "drawer" } ] } ])",
       R"({ "type": "ResizableLayoutElement", "preferredHeight": 200 },
          { "type": "UiResizableLayoutElementPopulator", "layoutElement": "#View",
            "layoutElementData": "panel#drawer" })");
  const auto node = Find<UiDataStorageNodeResizableLayoutElement>("drawer");
  std::string events;
  node->ElementHasResized().Add([&events](bool expanded) { events += expanded ? "out " : "in "; });
  EXPECT_EQ(node->GetCurrentState(), ResizableLayoutState::Contracted);
  node->expanded.SetValue(true);
  RunFrames(2);
  EXPECT_EQ(node->GetCurrentState(), ResizableLayoutState::Uncontracted);
  EXPECT_EQ(events, "");
  // Resizing takes a third of a second, and each frame of the manager is 1/16 s.
  RunFrames(6);
  EXPECT_EQ(Get<ResizableLayoutElement>()->GetPreferredHeight(), 200);
  node->expanded.SetValue(false);
  RunFrames(8);
  EXPECT_EQ(events, "out in ");
  EXPECT_EQ(node->GetCurrentState(), ResizableLayoutState::Contracted);
}

TEST_F(ScrollAndLayoutPopulatorsTest, NodeValuesOverrideTheAuthoredLayout) {
  Open(R"([ { "key": "UiDataStorageNodeLayoutElement", "value": [ { "identifier": "size" } ] },
            { "key": "UiDataStorageNodeScrollViewPagePriority", "value": [
              { "identifier": "priority", "priority": 2, "modifier": 3 } ] },
            { "key": "UiDataStorageNodeLayoutGroup", "value": [
              { "identifier": "group", "childAlignment": "LowerRight" } ] },
            { "key": "UiDataStorageNodeAspectRatioFitter", "value": [
              { "identifier": "ratio", "aspectMode": "WidthControlsHeight" } ] } ])",
       R"({ "type": "ScaledLayoutElement", "preferredWidth": 50, "minimumWidth": 10,
            "referenceTransform": "#View", "mode": "Width", "targetSize": 50 },
          { "type": "GridLayoutGroup" }, { "type": "ScrollViewPagePriority" },
          { "type": "AspectRatioFitter", "aspectRatio": 2 },
          { "type": "UiLayoutElementPopulator", "layoutElement": "#View",
            "layoutElementData": "panel#size" },
          { "type": "UiLayoutGroupPopulator", "layoutGroup": "#View",
            "layoutGroupData": "panel#group" },
          { "type": "UiScrollViewPagePriorityPopulator", "scrollViewPagePriority": "#View",
            "scrollViewPagePagePriorityData": "panel#priority" },
          { "type": "UiAspectRatioFitterPopulator", "aspectRatioFitter": "#View",
            "aspectRatioFitterData": "panel#ratio" })");
  const auto element = Get<ScaledLayoutElement>();
  const auto node = Find<UiDataStorageNodeLayoutElement>("size");
  // Scaled only once, not at every refresh.
  EXPECT_EQ(element->GetPreferredWidth(), 100);
  node->preferredWidth.SetValue(0);
  EXPECT_EQ(element->GetPreferredWidth(), 0);
  node->preferredWidth.Unset();
  EXPECT_EQ(element->GetPreferredWidth(), 100);
  EXPECT_EQ(element->GetMinimumWidth(), 20);

  EXPECT_EQ(Get<engine::LayoutGroup>()->GetChildAlignment(), engine::TextAnchor::LowerRight);
  EXPECT_EQ(Get<ScrollViewPagePriority>()->priority, 5);
  EXPECT_EQ(Get<engine::RectTransform>()->GetSizeDelta(), glm::vec2(100, 50));
}

}  // namespace ScrollAndLayoutPopulatorsTests
}  // namespace Brumbold::Ui
