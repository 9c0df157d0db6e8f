#include "framework/ui/binding/lists/ui_prefab_controller.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace UiPrefabControllerTests {

using engine::Ref;

class UiPrefabControllerTest : public tests::UiDataFixture {
 protected:
  UiPrefabControllerTest() {
    WriteData("resources/CardAnimator.json", R"({ "type": "AnimatorController", "parameters": [
        { "name": "progress_hp", "value": 0.25 }, { "name": "progress_xp" },
        { "name": "progressbar" }, { "name": "count_stars", "type": "Integer", "value": 3 },
        { "name": "enable_new", "type": "Boolean", "value": 1 } ] })");
    WriteData("resources/Card.json", R"({ "object": { "name": "Card", "components": [
          { "type": "Animator", "controller": "CardAnimator" } ], "children": [
        { "name": "Title", "transform": { "type": "RectTransform" },
          "components": [ { "type": "MeshText", "text": "loc_title" } ] },
        { "name": "Hint", "transform": { "type": "RectTransform" },
          "components": [ { "type": "MeshText", "text": "loc_hint" } ] },
        { "name": "Big", "transform": { "type": "RectTransform" },
          "components": [ { "type": "MeshText", "text": "Loc_big" } ] },
        { "name": "hp", "transform": { "type": "RectTransform" },
          "components": [ { "type": "BrumboldImage", "fillAmount": 0.5 } ] },
        { "name": "Buy", "transform": { "type": "RectTransform" },
          "components": [ { "type": "Button" } ] },
        { "name": "Badge", "components": [ { "type": "SceneObjectDisabler", "id": "new" } ] }
        ] } })");
    OpenPanel(R"([
        { "key": "UiDataStorageNodeRawText", "value": [ { "identifier": "name" } ] },
        { "key": "UiDataStorageNodeProgress", "value": [ { "identifier": "health" } ] },
        { "key": "UiDataStorageNodeCount", "value": [ { "identifier": "stars" } ] },
        { "key": "UiDataStorageNodeButton", "value": [ { "identifier": "buy" } ] },
        { "key": "UiDataStorageNodeEnable", "value": [ { "identifier": "badge" } ] },
        { "key": "UiDataStorageNodePrefab", "value": [ { "identifier": "card",
            "textList": [ { "id": "Title", "data": "#name" } ],
            "progressList": [ { "id": "hp", "data": "#health" } ],
            "countList": [ { "id": "stars", "data": "#stars" }, { "id": "xp", "data": "#stars" } ],
            "buttonList": [ { "id": "Buy", "data": "#buy" } ],
            "enableList": [ { "id": "new", "data": "#badge" } ] } ] } ])");
    card_ = engine::Instantiate(
        engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>("Card"));
    controller_.SetupInstance(Find<UiDataStorageNodePrefab>("card"), card_, nullptr);
    controller_.Refresh();
  }

  template <typename Class>
  Ref<Class> Get(std::size_t child) const {
    return card_->GetChild(child)->GetComponent<Class>();
  }

  Ref<engine::SceneObject> card_;
  UiPrefabController controller_;
};

TEST_F(UiPrefabControllerTest, BindsPartsOfThePrefabByName) {
  const auto animator = card_->GetComponent<engine::Animator>();
  const auto getTexts = [this] {
    return Get<engine::MeshText>(0)->GetText() + " " + Get<engine::MeshText>(1)->GetText() + " " +
           Get<engine::MeshText>(2)->GetText();
  };
  // The authored values show as long as the nodes have none.
  EXPECT_EQ(getTexts(), "loc_title en:loc_hint Loc_big");
  EXPECT_EQ(animator->GetFloat("progress_hp"), 0.25f);
  EXPECT_EQ(animator->GetInteger("count_stars"), 3);
  EXPECT_EQ(Get<BrumboldImage>(3)->GetFillAmount(), 0.5f);
  EXPECT_TRUE(Get<engine::Button>(4)->IsInteractable());

  Find<UiDataStorageNodeRawText>("name")->text.SetValue("Bat");
  Find<UiDataStorageNodeProgress>("health")->progressValue.SetValue(0.75f);
  Find<UiDataStorageNodeCount>("stars")->countValue.SetValue(5);
  Find<UiDataStorageNodeButton>("buy")->pressEnabled.SetValue(false);
  manager_->ChangeLanguage("fr");
  controller_.Refresh();
  EXPECT_EQ(getTexts(), "Bat fr:loc_hint Loc_big");
  EXPECT_EQ(animator->GetFloat("progress_hp"), 0.75f);
  EXPECT_EQ(animator->GetFloat("progress_xp"), 0)
      << "The countList must not set a progress parameter.";
  EXPECT_EQ(animator->GetInteger("count_stars"), 5);
  EXPECT_EQ(Get<BrumboldImage>(3)->GetFillAmount(), 0.75f);
  EXPECT_FALSE(Get<engine::Button>(4)->IsInteractable());
}

TEST_F(UiPrefabControllerTest, RepeatedRefreshesHideAPartOnlyOnce) {
  const auto badge = Get<SceneObjectDisabler>(5);
  const auto node = Find<UiDataStorageNodeEnable>("badge");
  node->enabledSelf.SetValue(false);
  controller_.Refresh();
  controller_.Refresh();
  EXPECT_FALSE(badge->GetSceneObject()->IsActiveSelf());
  const auto other = badge->Disable();
  node->enabledSelf.SetValue(true);
  controller_.Refresh();
  EXPECT_TRUE(badge->Disabled());
  other->Dispose();
  EXPECT_TRUE(badge->GetSceneObject()->IsActiveSelf());

  // The controller must not touch the copy after its destruction.
  engine::Destroy(card_);
  controller_.ShutdownInstance();
  RunFrames(3);
  controller_.Refresh();
}

TEST_F(UiPrefabControllerTest, ForwardsAnimationAndButtonEvents) {
  std::string events;
  controller_.OnEvent().Add([&events](UiPrefabEventHandler::Event event) {
    events += engine::GetEnumerationName(event) + " ";
  });
  controller_.OnAnimationEvent().Add([&events](const std::string& text) { events += text + " "; });
  for (const char* text : {"OFFSCREEN", "onscreen", "Off"}) {
    card_->SendMessage("Trigger", text);
  }
  EXPECT_EQ(events, "Offscreen OFFSCREEN Onscreen onscreen Off ");

  int presses = 0;
  Find<UiDataStorageNodeButton>("buy")->PressedAction().Add([&presses] { ++presses; });
  engine::PointerEventData data;
  Get<engine::Button>(4)->OnPointerClick(data);
  EXPECT_EQ(presses, 1);
}

TEST_F(UiPrefabControllerTest, SmoothsProgressInTheGivenDirection) {
  RunFrames(1, 1.0);
  using Direction = UiPrefabController::Progress::SmoothingDirection;
  struct Case {
    bool inverted;
    float smoothing;
    Direction direction;
    float current;
    float target;
    float shown;
  };
  for (const Case& each :
       {Case{false, 0, Direction::Both, 0, 1, 1}, Case{true, 0, Direction::Both, 0, 0.25f, 0.75f},
        Case{false, 0.5f, Direction::Both, 0, 1, 0.5f},
        Case{false, 0.5f, Direction::Positive, 0, 1, 0.5f},
        Case{false, 0.5f, Direction::Positive, 1, 0, 0},
        Case{false, 0.5f, Direction::Negative, 1, 0, 0.5f}}) {
    const UiPrefabController::Progress progress{each.inverted, each.smoothing, each.direction};
    EXPECT_FLOAT_EQ(progress.Evaluate(each.current, each.target), each.shown);
  }
}

}  // namespace UiPrefabControllerTests
}  // namespace Brumbold::Ui
