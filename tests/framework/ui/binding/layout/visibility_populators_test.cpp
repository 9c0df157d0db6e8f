#include "engine/platform/input.h"
#include "engine/platform/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/world/sorting_group.h"
#include "framework/ui/binding/layout/drawing_order_nodes.h"
#include "framework/ui/binding/layout/ui_data_storage_node_canvas_group.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace Brumbold::Ui {
namespace VisibilityPopulatorsTests {

using engine::Ref;
using engine::SceneObject;
using Reports = std::vector<std::string>;

class VisibilityPopulatorsTest : public tests::PopulatorFixture {
 protected:
  VisibilityPopulatorsTest() {
    engine::Screen& screen = engine::GetService<engine::Screen>();
    screen.width = 400;
    screen.height = 400;
    const Ref<SceneObject> events = engine::GetService<engine::Scenes>().CreateObject("Events");
    events->AddComponent<engine::EventSystem>();
    manager_->inputModule = events->AddComponent<StandaloneInputModuleExtended>();
  }

  void Tap(const glm::vec2& position) {
    for (const engine::TouchAction action : {engine::TouchAction::Down, engine::TouchAction::Up}) {
      engine::TouchEvent event{0, action, {}};
      event.contact.position = position;
      engine::GetService<engine::Input>().Queue(event);
      RunFrames(1);
    }
  }

  // Shows a canvas group that fades from 0 to 1 within half a second.
  void ShowFadingGroup() {
    OpenPanel(R"([ { "key": "UiDataStorageNodeCanvasGroup", "value": [
        { "identifier": "popup", "alphaChangeDuration": 0.5 } ] } ])");
    Show(R"([ { "name": "Popup", "components": [ { "type": "CanvasGroup", "alpha": 0 },
        { "type": "UiCanvasGroupPopulator", "canvasGroupData": "panel#popup",
          "canvasGroup": "#Popup" } ] } ])");
  }

  // Shows a canvas that is controlled by this node, which must have the identifier "canvas".
  Ref<engine::Canvas> ShowCanvas(const std::string& node) {
    OpenPanel(R"([ { "key": "UiDataStorageNodeCanvas", "value": [ )" + node + " ] } ]");
    Show(R"([ { "name": "Canvas", "components": [ { "type": "Canvas" } ] },
      { "name": "Binding", "components": [
        { "type": "UiCanvasPopulator", "canvasData": "panel#canvas", "canvas": "#Canvas" } ] } ])");
    return FindComponent<engine::Canvas>("Canvas");
  }

  // Shows four images of 100 x 100 pixels, side by side: the canvas group "Popup", its children
  // "Item" and "Inner", and "Background", which doesn't belong to the group. "Inner" is a canvas
  // group too, and ignores taps on its own child "Leaf". The combined group "all" only contains
  // "Popup". No canvas group uses the node "unbound", so it
  // must never report a tap.
  void ShowNestedGroups() {
    OpenPanel(R"([
        { "key": "UiDataStorageNodeCanvasGroup", "value": [
          { "identifier": "popup" }, { "identifier": "inner" }, { "identifier": "unbound" } ] },
        { "key": "UiDataStorageNodeCombinedCanvasGroup", "value": [ { "identifier": "all" } ] } ])");
    Show(R"([ { "name": "Canvas", "transform": { "type": "RectTransform" },
      "components": [ { "type": "Canvas" }, { "type": "CanvasRaycaster" },
        { "type": "UiCanvasGroupCombinedPopulator", "canvasGroupCombinedData": "panel#all",
          "combinedCanvasGroup": [ "#Canvas/Popup" ] } ],
      "children": [
        { "name": "Popup", "transform": { "type": "RectTransform", "anchorMin": [0, 0],
            "anchorMax": [0, 0], "pivot": [0, 0], "sizeDelta": [100, 100] },
          "components": [ { "type": "CanvasGroup" }, { "type": "Image" },
            { "type": "UiCanvasGroupPopulator", "canvasGroupData": "panel#popup",
              "canvasGroup": "#Canvas/Popup" } ],
          "children": [
            { "name": "Item", "transform": { "type": "RectTransform", "anchorMin": [1, 0],
                "anchorMax": [1, 0], "pivot": [0, 0], "sizeDelta": [100, 100] },
              "components": [ { "type": "Image" } ] },
            { "name": "Inner", "transform": { "type": "RectTransform", "anchorMin": [2, 0],
                "anchorMax": [2, 0], "pivot": [0, 0], "sizeDelta": [100, 100] },
              "components": [ { "type": "CanvasGroup" }, { "type": "Image" },
                { "type": "UiCanvasGroupPopulator", "canvasGroupData": "panel#inner",
                  "canvasGroup": "#Canvas/Popup/Inner", "allowTouchTraverse": false } ],
              "children": [ { "name": "Leaf" } ] } ] },
        { "name": "Background", "transform": { "type": "RectTransform", "anchorMin": [0, 0],
            "anchorMax": [0, 0], "pivot": [0, 0], "position": [300, 0, 0],
            "sizeDelta": [100, 100] }, "components": [ { "type": "Image" } ] } ] } ])");
    RecordTapReports();
  }

  void RecordTapReports() {
    for (const char* const name : {"popup", "inner", "unbound"}) {
      Find<UiDataStorageNodeCanvasGroup>(name)->ValidUiTapAction().Add(
          [this, name](bool isInside, const auto& /*info*/) {
            tapReports_.push_back(std::string(isInside ? "inside " : "outside ") + name);
          });
    }
    const auto all = Find<UiDataStorageNodeCombinedCanvasGroup>("all");
    all->OnCanvasGroupCombinedClicked().Add([this] { tapReports_.push_back("inside all"); });
    all->OnOutsideCanvasGroupClicked().Add([this] { tapReports_.push_back("outside all"); });
  }
  // Returns what the canvas groups of ShowNestedGroups report when the player taps there.
  Reports TapAndTakeReports(const glm::vec2& position) {
    Tap(position);
    return std::exchange(tapReports_, {});
  }

  Reports tapReports_;
};

TEST_F(VisibilityPopulatorsTest, TheNodeShowsHidesOrResetsTheObject) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeEnable", "value": [ { "identifier": "lamp" } ] } ])");
  Show(R"([ { "name": "Lamp" }, { "name": "Switch", "components": [
      { "type": "UiEnablePopulator", "enableData": "panel#lamp", "enableSceneObject": "#Lamp" }
    ] } ])");
  const auto node = Find<UiDataStorageNodeEnable>("lamp");
  const Ref<SceneObject> lamp = FindObject("Lamp");
  EXPECT_TRUE(lamp->IsActiveSelf());
  EXPECT_EQ(node->GetCurrentState(), EnableState::Default);
  // A first value takes effect even if it is the type's default.
  node->enabledSelf.SetValue(false);
  EXPECT_FALSE(lamp->IsActiveSelf());
  EXPECT_EQ(node->GetCurrentState(), EnableState::Disabled);
  node->enabledSelf.SetValue(true);
  EXPECT_TRUE(lamp->IsActiveSelf());
  EXPECT_EQ(node->GetCurrentState(), EnableState::Enabled);
  // Without a value, the object returns to its original state.
  node->enabledSelf.SetValue(false);
  node->enabledSelf.Unset();
  EXPECT_TRUE(lamp->IsActiveSelf());
  EXPECT_EQ(node->GetCurrentState(), EnableState::Default);
}

TEST_F(VisibilityPopulatorsTest, FadesACanvasGroupAtAConstantRate) {
  // Each frame takes a quarter of the fade's duration, which is half a second.
  manager_->deltaTime = 0.125f;
  ShowFadingGroup();
  const auto node = Find<UiDataStorageNodeCanvasGroup>("popup");
  const auto group = FindComponent<engine::CanvasGroup>("Popup");
  const auto fadeTo = [&](float target, int frames) {
    node->alpha.SetValue(target);
    std::vector<float> alphas;
    for (int frame = 0; frame < frames; ++frame) {
      RunFrames(1);
      alphas.push_back(group->GetAlpha());
    }
    return alphas;
  };
  EXPECT_EQ(fadeTo(1, 2), std::vector<float>({0.25f, 0.5f}));
  // A new target continues from the current alpha.
  EXPECT_EQ(fadeTo(0.125f, 3), std::vector<float>({0.25f, 0.125f, 0.125f}));
  node->alphaChangeDuration.SetValue(0);
  EXPECT_EQ(fadeTo(1, 1), std::vector<float>({1}));
}

TEST_F(VisibilityPopulatorsTest, TheNodeCanLetTouchesPassThroughACanvasGroup) {
  ShowFadingGroup();
  const auto group = FindComponent<engine::CanvasGroup>("Popup");
  EXPECT_TRUE(group->BlocksRaycasts());
  Find<UiDataStorageNodeCanvasGroup>("popup")->blocksRaycasts.SetValue(false);
  RunFrames(1);
  EXPECT_FALSE(group->BlocksRaycasts());
  EXPECT_TRUE(group->IsInteractable());
}

TEST_F(VisibilityPopulatorsTest, CanvasGroupsReportWhichTapsAreInside) {
  ShowNestedGroups();
  // The four images are side by side, each 100 pixels wide. "Item" and "Inner" are children of
  // "Popup", which is the only group in the combined group "all".
  struct Case {
    const char* image;
    float x;
    Reports reports;
  };
  for (const Case& each : {
           Case{"Popup", 50, {"inside popup", "outside inner", "inside all"}},
           Case{"Item", 150, {"inside popup", "outside inner", "inside all"}},
           Case{"Inner", 250, {"inside popup", "inside inner", "inside all"}},
           Case{"Background", 350, {"outside popup", "outside inner", "outside all"}},
       }) {
    EXPECT_EQ(TapAndTakeReports({each.x, 50}), each.reports) << each.image;
  }
}

TEST_F(VisibilityPopulatorsTest, CanvasGroupsOfAClosedPanelReportNoTaps) {
  ShowNestedGroups();
  const glm::vec2 popup{50, 50};
  EXPECT_NE(TapAndTakeReports(popup), Reports());
  container_->Shutdown();
  EXPECT_EQ(TapAndTakeReports(popup), Reports());
}

TEST_F(VisibilityPopulatorsTest, ChecksWhetherATapIsOnAChildOfTheGroup) {
  ShowNestedGroups();
  const auto isOnChild = [this](const char* group, const char* object) {
    return Find<UiDataStorageNodeCanvasGroup>(group)->CheckValidUiTapOnChild(
        {FindObject(object), {}});
  };
  // "Item" and "Inner" are children of "Popup", and "Leaf" is a child of "Inner". No canvas group
  // uses the node "unbound".
  EXPECT_TRUE(isOnChild("popup", "Item"));
  EXPECT_FALSE(isOnChild("unbound", "Item"));
  // "Inner" ignores taps on its children, and also hides these taps from the groups above it.
  EXPECT_FALSE(isOnChild("inner", "Leaf"));
  EXPECT_FALSE(isOnChild("popup", "Leaf"));
}

TEST_F(VisibilityPopulatorsTest, ReadsTheOrderOfACanvasUnderItsFormerName) {
  // "sortingOrder" is the former name of sortOrder.
  const Ref<engine::Canvas> canvas = ShowCanvas(R"({ "identifier": "canvas", "sortingOrder": 5 })");
  EXPECT_EQ(canvas->GetSortingOrder(), 5);
}

TEST_F(VisibilityPopulatorsTest, TheNodeHidesACanvas) {
  const Ref<engine::Canvas> canvas = ShowCanvas(R"({ "identifier": "canvas" })");
  EXPECT_TRUE(canvas->GetSceneObject()->IsActiveSelf());
  const auto node = Find<UiDataStorageNodeCanvas>("canvas");
  node->disabled.SetValue(true);
  EXPECT_FALSE(canvas->GetSceneObject()->IsActiveSelf());
  node->disabled.Unset();
  EXPECT_TRUE(canvas->GetSceneObject()->IsActiveSelf());
}

TEST_F(VisibilityPopulatorsTest, TheNodeOverridesTheOrderOfASortingGroup) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeSortingGroup", "value": [
      { "identifier": "group" } ] } ])");
  Show(R"([ { "name": "Group", "components": [ { "type": "SortingGroup", "sortingOrder": 3 } ] },
    { "name": "Binding", "components": [ { "type": "UiSortingGroupPopulator",
      "sortingGroupData": "panel#group", "sortingGroup": "#Group" } ] } ])");
  const auto group = FindComponent<engine::SortingGroup>("Group");
  EXPECT_EQ(group->sortingOrder, 3);
  Find<UiDataStorageNodeSortingGroup>("group")->sortingOrder.SetValue(-1);
  RunFrames(1);
  EXPECT_EQ(group->sortingOrder, -1);
}

}  // namespace VisibilityPopulatorsTests
}  // namespace Brumbold::Ui
