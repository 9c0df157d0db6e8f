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
  node->enabledSelf.SetValue(false);
  node->enabledSelf.Unset();
  EXPECT_TRUE(lamp->IsActiveSelf());
  EXPECT_EQ(node->GetCurrentState(), EnableState::Default);
}

TEST_F(VisibilityPopulatorsTest, FadesACanvasGroupAtAConstantRate) {
  manager_->deltaTime = 0.125f;
  OpenPanel(R"([ { "key": "UiDataStorageNodeCanvasGroup", "value": [
      { "identifier": "popup", "alphaChangeDuration": 0.5 } ] } ])");
  Show(R"([ { "name": "Popup", "components": [ { "type": "CanvasGroup", "alpha": 0 },
      { "type": "UiCanvasGroupPopulator", "canvasGroupData": "panel#popup",
        "canvasGroup": "#Popup" } ] } ])");
  const auto node = Find<UiDataStorageNodeCanvasGroup>("popup");
  const auto group = FindComponent<engine::CanvasGroup>("Popup");
  const auto fadeTo = [&](float target, int count) {
    node->alpha.SetValue(target);
    std::vector<float> alphas;
    while (count-- > 0) {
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
  node->blocksRaycasts.SetValue(false);
  RunFrames(1);
  EXPECT_FALSE(group->BlocksRaycasts());
  EXPECT_TRUE(group->IsInteractable());
}

TEST_F(VisibilityPopulatorsTest, CanvasGroupsReportWhichTapsAreInside) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeCanvasGroup", "value": [
        { "identifier": "popup" }, { "identifier": "inner" }, { "identifier": "unbound" } ] },
      { "key": "UiDataStorageNodeCombinedCanvasGroup", "value": [ { "identifier": "all" } ] } ])");
  // Four images of 100 x 100 pixels, side by side.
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
  std::string taps;
  using Info = UiDataStorageNodeCanvasGroup::TouchedObjectInfo;
  for (const char* const name : {"popup", "inner", "unbound"}) {
    Find<UiDataStorageNodeCanvasGroup>(name)->ValidUiTapAction().Add(
        [&taps, name](bool isInside, const Info& /*info*/) {
          taps += std::string(name) + (isInside ? "+ " : "- ");
        });
  }
  const auto all = Find<UiDataStorageNodeCombinedCanvasGroup>("all");
  all->OnCanvasGroupCombinedClicked().Add([&taps] { taps += "all+"; });
  all->OnOutsideCanvasGroupClicked().Add([&taps] { taps += "all-"; });

  struct Case {
    float x;
    const char* taps;
  };
  for (const Case& each : {Case{50, "popup+ inner- all+"}, Case{150, "popup+ inner- all+"},
                           Case{250, "popup+ inner+ all+"}, Case{350, "popup- inner- all-"}}) {
    Tap({each.x, 50});
    EXPECT_EQ(std::exchange(taps, {}), each.taps) << each.x;
  }
  const Info item{FindObject("Item"), {}};
  EXPECT_TRUE(Find<UiDataStorageNodeCanvasGroup>("popup")->CheckValidUiTapOnChild(item));
  EXPECT_FALSE(Find<UiDataStorageNodeCanvasGroup>("unbound")->CheckValidUiTapOnChild(item));
  // A group that ignores taps on its children also hides these taps from the groups above.
  const Info leaf{FindObject("Leaf"), {}};
  EXPECT_FALSE(Find<UiDataStorageNodeCanvasGroup>("popup")->CheckValidUiTapOnChild(leaf));
  EXPECT_FALSE(Find<UiDataStorageNodeCanvasGroup>("inner")->CheckValidUiTapOnChild(leaf));
  container_->Shutdown();
  Tap({50, 50});
  EXPECT_EQ(taps, "");
}

TEST_F(VisibilityPopulatorsTest, SetsTheSortingOrderOfCanvasesAndGroups) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeCanvas", "value": [
        { "identifier": "canvas", "sortingOrder": 5 } ] },
      { "key": "UiDataStorageNodeSortingGroup", "value": [ { "identifier": "group" } ] } ])");
  Show(R"([ { "name": "Canvas", "components": [ { "type": "Canvas" } ] },
    { "name": "Group", "components": [ { "type": "SortingGroup", "sortingOrder": 3 } ] },
    { "name": "Binding", "components": [
      { "type": "UiCanvasPopulator", "canvasData": "panel#canvas", "canvas": "#Canvas" },
      { "type": "UiSortingGroupPopulator", "sortingGroupData": "panel#group",
        "sortingGroup": "#Group" } ] } ])");
  const auto canvas = FindComponent<engine::Canvas>("Canvas");
  const auto node = Find<UiDataStorageNodeCanvas>("canvas");
  EXPECT_EQ(canvas->GetSortingOrder(), 5);
  node->disabled.SetValue(true);
  EXPECT_FALSE(canvas->GetSceneObject()->IsActiveSelf());
  node->disabled.Unset();
  EXPECT_TRUE(canvas->GetSceneObject()->IsActiveSelf());

  const auto group = FindComponent<engine::SortingGroup>("Group");
  EXPECT_EQ(group->sortingOrder, 3);
  Find<UiDataStorageNodeSortingGroup>("group")->sortingOrder.SetValue(-1);
  RunFrames(1);
  EXPECT_EQ(group->sortingOrder, -1);
}

}  // namespace VisibilityPopulatorsTests
}  // namespace Brumbold::Ui
