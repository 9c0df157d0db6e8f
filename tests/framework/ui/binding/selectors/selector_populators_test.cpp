#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/selectors/selector_animation_populators.h"
#include "framework/ui/binding/selectors/ui_selector_populator_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace Brumbold::Ui {
namespace SelectorPopulatorsTests {

using engine::Ref;
using engine::SceneObject;

// Accepts any text as a state.
class TestSelector final : public UiDataStorageNodeSelector {
 public:
  ENGINE_BASES(TestSelector, UiDataStorageNodeSelector);

  std::vector<std::string> GetStateStringList() const override { return {}; }
  const std::string& GetCurrentStateString() const override { return state; }
  void SetCurrentStateString(const std::string& stateString) override {
    state = stateString;
    StateSet();
  }

  std::string state;
};
ENGINE_REGISTER_TYPE(TestSelector);

class SelectorPopulatorsTest : public tests::PopulatorFixture {
 protected:
  // `groups` adds further groups of nodes, each after a comma.
  void Open(const std::string& firstState, const std::string& groups = "") {
    OpenPanel(R"([ { "key": "TestSelector", "value": [ { "identifier": "mode" } ] } )" + groups +
              "]");
    node_ = Find<TestSelector>("mode");
    node_->state = firstState;
    node_->StateStartedAction().Add(
        [this](const std::string& s) { events_ += "started:" + s + " "; });
    node_->StateCompleteAction().Add(
        [this](const std::string& s) { events_ += "complete:" + s + " "; });
    node_->StateChangeHasStarted().Add(
        [this](const std::string& s) { events_ += "from:" + s + " "; });
    node_->StateChangeHasEnded().Add([this](const std::string& s) { events_ += "to:" + s + " "; });
  }
  void Set(const std::string& state, int frames = 1) {
    node_->SetCurrentStateString(state);
    RunFrames(frames);
  }
  std::string TakeEvents() { return std::exchange(events_, {}); }

  Ref<TestSelector> node_;
  std::string events_;
};

TEST_F(SelectorPopulatorsTest, ShowsTheObjectsOfTheCurrentStates) {
  Open("Locked");
  Show(R"([ { "name": "A" }, { "name": "B" }, { "name": "Both" }, { "name": "It", "components": [
      { "type": "UiSelectorPopulatorEnable", "selectorData": "panel#mode", "stateList": [
        { "state": "Locked", "enableList": ["#A", "#Both"] },
        { "state": "New", "enableList": ["#B", "#Both"] } ] } ] } ])");
  const auto getShown = [this] {
    std::string shown;
    for (const char* const name : {"A", "B", "Both"}) {
      shown += FindObject(name)->IsActiveSelf() ? std::string(name) + " " : "";
    }
    return shown;
  };
  EXPECT_EQ(getShown(), "A Both ");
  for (const auto& [state, shown] :
       {std::pair{"Locked,New", "A B Both "}, {"New", "B Both "}, {"Other", ""}}) {
    Set(state);
    EXPECT_EQ(getShown(), shown) << state;
  }
  const auto populator = FindComponent<UiSelectorPopulatorEnable>("It");
  populator->Dereference({FindObject("A")}, {});
  Set("Locked");
  EXPECT_EQ(getShown(), "Both ");
  populator->ReplaceAllInstancesOfSceneObjectWith(FindObject("Both"), FindObject("A"));
  Set("New");
  EXPECT_EQ(getShown(), "A B Both ");
}

TEST_F(SelectorPopulatorsTest, APopupCanReopenWhileItCloses) {
  Open("Open");
  Show(R"([ { "name": "Panel", "children": [
    { "name": "Popup", "transform": { "type": "RectTransform" },
      "components": [ { "type": "CanvasGroup" },
        { "type": "LeavingElement", "window": "#Panel/Popup/Window" } ],
      "children": [ { "name": "Window", "transform": { "type": "RectTransform" } } ] } ] },
    { "name": "It", "components": [
      { "type": "UiSelectorPopulatorEnable", "selectorData": "panel#mode", "stateList": [
        { "state": "Open", "enableList": ["#Panel/Popup"] } ] } ] } ])");
  const auto group = FindComponent<engine::CanvasGroup>("Popup");
  Set("");
  EXPECT_TRUE(FindObject("Popup")->IsActiveSelf());
  EXPECT_FALSE(group->BlocksRaycasts());
  Set("Open", 10);
  EXPECT_TRUE(FindObject("Popup")->IsActiveSelf());
  EXPECT_TRUE(group->BlocksRaycasts());
  EXPECT_EQ(group->GetAlpha(), 1);
  Set("", 10);
  EXPECT_FALSE(FindObject("Popup")->IsActiveSelf());
  Set("Open");
  EXPECT_TRUE(group->BlocksRaycasts());
  EXPECT_EQ(group->GetAlpha(), 1);
  // Deactivates the whole panel while the popup is closing.
  Set("");
  FindObject("Panel")->SetActive(false);
  FindObject("Panel")->SetActive(true);
  EXPECT_FALSE(FindObject("Popup")->IsActiveSelf());
}

TEST_F(SelectorPopulatorsTest, FadesACanvasGroupAndReportsTheChange) {
  manager_->deltaTime = 0.125f;
  Open("");
  Show(R"([ { "name": "It", "components": [ { "type": "CanvasGroup" },
      { "type": "UiSelectorPopulatorAlpha", "selectorData": "panel#mode", "canvasGroup": "#It",
        "duration": 0.5, "disableRaycastAtZero": true, "stateList": [
          { "state": "Hidden", "alphaData": 0 }, { "state": "Away", "alphaData": 0 } ] } ] } ])");
  const auto group = FindComponent<engine::CanvasGroup>("It");
  EXPECT_EQ(TakeEvents(), "");
  Set("Hidden", 2);
  EXPECT_EQ(group->GetAlpha(), 0.5f);
  EXPECT_EQ(TakeEvents(), "from:Hidden ");
  RunFrames(4);
  EXPECT_EQ(group->GetAlpha(), 0);
  EXPECT_FALSE(group->BlocksRaycasts());
  EXPECT_EQ(TakeEvents(), "to:Hidden ");
  Set("Away", 3);
  EXPECT_EQ(TakeEvents(), "");
  Set("", 5);
  EXPECT_EQ(group->GetAlpha(), 1);
  EXPECT_TRUE(group->BlocksRaycasts());
  EXPECT_EQ(TakeEvents(), "from: to: ");
}

TEST_F(SelectorPopulatorsTest, PanelsSlideOneAfterTheOther) {
  manager_->deltaTime = 0.25f;
  Open("A");
  // A must end at its authored position, although it is shown from the start.
  Show(R"([ { "name": "A", "transform": { "type": "RectTransform", "position": [1, 0, 0] } },
    { "name": "B", "active": false, "transform": { "type": "RectTransform" } },
    { "name": "It", "components": [ { "type": "UiSelectorPopulatorSlide",
      "selectorData": "panel#mode", "offset": [8, 0, 0], "stateList": [
        { "state": "A", "transform": "#A" }, { "state": "B", "transform": "#B" } ] } ] } ])");
  const auto getX = [this](const char* name) {
    return FindObject(name)->GetTransform()->GetLocalPosition().x;
  };
  RunFrames(6);
  EXPECT_EQ(getX("A"), 1);
  EXPECT_EQ(TakeEvents(), "started:A from:A complete:A to:A ");
  Set("B");
  EXPECT_EQ(getX("A"), -1);
  EXPECT_EQ(getX("B"), 6);
  // A waits until B has arrived.
  Set("A", 3);
  EXPECT_EQ(getX("B"), 0);
  EXPECT_FALSE(FindObject("A")->IsActiveSelf());
  RunFrames(4);
  EXPECT_TRUE(FindObject("A")->IsActiveSelf());
  EXPECT_FALSE(FindObject("B")->IsActiveSelf());
  EXPECT_EQ(TakeEvents(), "started:B from:B complete:A to:A started:A from:A complete:A to:A ");
}

TEST_F(SelectorPopulatorsTest, SlidesToTheNewPositionAfterAResize) {
  Open("A");
  Show(R"([ { "name": "Window", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "children": [ { "name": "A", "transform": { "type": "RectTransform", "anchorMin": [0.5, 1],
        "anchorMax": [0.5, 1] } } ] },
    { "name": "It", "components": [ { "type": "UiSelectorPopulatorSlide",
      "selectorData": "panel#mode", "offset": [8, 0, 0], "stateList": [
        { "state": "A", "transform": "#Window/A" } ] } ] } ])");
  RunFrames(20);
  const auto panel = FindComponent<engine::RectTransform>("A");
  FindComponent<engine::RectTransform>("Window")->SetSizeDelta({100, 300});
  Set("None", 20);
  Set("A", 20);
  EXPECT_EQ(panel->GetLocalPosition(), glm::vec3(0, 150, 0));
  // A panel that is deactivated while it slides must not mistake its current position for the
  // authored one.
  Set("None", 5);
  EXPECT_NE(panel->GetLocalPosition().x, 0);
  panel->GetSceneObject()->SetActive(false);
  RunFrames(20);
  Set("A", 5);
  panel->GetSceneObject()->SetActive(false);
  RunFrames(20);
  EXPECT_EQ(panel->GetLocalPosition(), glm::vec3(0, 150, 0));
}

TEST_F(SelectorPopulatorsTest, EndsAChangeAfterAllAnimationEvents) {
  WriteData("resources/Modes.json", R"({ "type": "AnimatorController", "parameters": [
      { "name": "A", "type": "Boolean" }, { "name": "B", "type": "Boolean" },
      { "name": "Loud", "type": "Boolean" } ], "layers": [ { "states": [ { "name": "Rest" } ] } ] })");
  Open("A");
  Show(R"([ { "name": "It", "components": [ { "type": "Animator", "controller": "Modes" },
      { "type": "UiSelectorPopulatorAnimator", "selectorData": "panel#mode",
        "defaultAnimator": "#It", "stateList": [ { "state": "A" }, { "state": "B" } ] },
      { "type": "UiSelectorPopulatorBoolAnimator", "selectorData": "panel#mode", "animator": "#It",
        "stateList": [ { "state": "B", "animatorTriggers": [
          { "parameter": "Loud", "parameterState": true } ] } ] } ] } ])");
  const auto animator = FindComponent<engine::Animator>("It");
  EXPECT_TRUE(animator->GetBool("A"));
  EXPECT_EQ(TakeEvents(), "from:A ");
  Set("B");
  EXPECT_FALSE(animator->GetBool("A"));
  EXPECT_TRUE(animator->GetBool("B"));
  EXPECT_TRUE(animator->GetBool("Loud"));
  const std::string started = TakeEvents();
  EXPECT_NE(started.find("from:B,A "), std::string::npos) << started;
  for (const char* const name : {"A", "A", "Other"}) {
    FindObject("It")->SendMessage("Trigger", name);
  }
  EXPECT_EQ(TakeEvents(), "");
  FindObject("It")->SendMessage("Trigger", "B");
  EXPECT_EQ(TakeEvents(), "to:B,A ");
}

TEST_F(SelectorPopulatorsTest, CanSkipTheAnimationAtStartup) {
  for (const char* const name : {"One", "Two"}) {
    WriteData(std::string("resources/") + name + ".json",
              R"({ "type": "AnimationClip", "length": 0.25 })");
  }
  Open("One");
  Show(R"([ { "name": "It", "components": [ { "type": "ClipPlayer" },
      { "type": "UiSelectorPopulatorAnimation", "selectorData": "panel#mode",
        "animationObject": "#It", "animateAtStartup": false, "stateList": [
          { "state": "One", "animation": "One" }, { "state": "Two", "animation": "Two" } ] } ] } ])");
  RunFrames(5);
  EXPECT_EQ(TakeEvents(), "started:One ");
  Set("Two");
  EXPECT_TRUE(FindComponent<engine::ClipPlayer>("It")->IsPlaying());
  RunFrames(5);
  EXPECT_EQ(TakeEvents(), "started:Two complete:Two ");
}

TEST_F(SelectorPopulatorsTest, ChangesImagesAndRestoresTheirAuthoredLook) {
  for (const char* const name : {"a", "b"}) {
    WriteData(std::string("resources/") + name + ".json", R"({ "type": "Sprite" })");
  }
  Open("On", R"(, { "key": "UiDataStorageNodeImage", "value": [
      { "identifier": "lit", "sprite": "b" } ] })");
  Show(R"([
    { "name": "It", "transform": { "type": "RectTransform" }, "components": [
      { "type": "Image", "sprite": "a" },
      { "type": "UiSelectorPopulatorImage", "selectorData": "panel#mode", "image": "#It",
        "stateList": [ { "state": "On", "imageData": "panel#lit" } ] } ] },
    { "name": "Tint", "transform": { "type": "RectTransform" }, "components": [
      { "type": "Image" }, { "type": "UiSelectorPopulatorImageColour",
        "selectorData": "panel#mode", "image": "#Tint",
        "stateList": [ { "state": "On", "colourData": [1, 0, 0, 1] } ] } ] } ])");
  const auto expect = [this](const char* sprite, const engine::Colour& colour) {
    EXPECT_EQ(FindComponent<engine::Image>("It")->GetSprite(),
              engine::GetService<engine::ResourceLibrary>().Load<engine::Sprite>(sprite));
    EXPECT_EQ(FindComponent<engine::Image>("Tint")->GetColour(), colour);
  };
  expect("b", {1, 0, 0, 1});
  Set("Off");
  expect("a", engine::white);
}

TEST_F(SelectorPopulatorsTest, StatesWithTheSamePrefabShareACopy) {
  for (const char* const name : {"Tree", "Bush"}) {
    WriteData(std::string("resources/") + name + ".json",
              R"({ "object": { "name": "Plant", "transform": { "type": "RectTransform" } } })");
  }
  Open("A", R"(, { "key": "UiDataStorageNodePrefab", "value": [
      { "identifier": "a", "prefab": "Tree" }, { "identifier": "b", "prefab": "Tree" },
      { "identifier": "c", "prefab": "Bush" } ] })");
  Show(R"([ { "name": "It", "transform": { "type": "RectTransform" }, "components": [
      { "type": "UiSelectorPopulatorPrefab", "selectorData": "panel#mode", "stateList": [
        { "state": "A", "prefabData": "panel#a" }, { "state": "B", "prefabData": "panel#b" },
        { "state": "C", "prefabData": "panel#c" } ] } ] } ])");
  std::string removed;
  for (const char* const name : {"a", "b", "c"}) {
    Find<UiDataStorageNodePrefab>(name)->InstanceWasRemoved().Add(
        [&removed, name](const auto& /*instance*/) { removed += name; });
  }
  const Ref<SceneObject> it = FindObject("It");
  ASSERT_EQ(it->GetChildCount(), 1u);
  const Ref<SceneObject> tree = it->GetChild(0);
  Set("B");
  EXPECT_TRUE(tree);
  Set("C");
  EXPECT_FALSE(tree);
  // The removal is reported to the node that the copy was bound to.
  EXPECT_EQ(removed, "a");
  EXPECT_EQ(it->GetChildCount(), 1u);
  Set("None");
  EXPECT_EQ(it->GetChildCount(), 0u);
  EXPECT_EQ(removed, "a");
}

}  // namespace SelectorPopulatorsTests
}  // namespace Brumbold::Ui
