/*
 * Checks how a UiPrefabController carries values from a panel's data nodes into one copy of a card
 * prefab, and how its Progress type moves a value towards a target. The card fixture writes the
 * prefab, opens a panel with nodes, binds the two with SetupInstance and refreshes once. A test
 * then sets a node's value and has to call Refresh before it looks at the card. Clicks and
 * messages travel the other way, from the card to listeners, without a refresh. The Progress tests
 * need no card, only the time of the latest frame.
 */
#include "framework/ui/binding/lists/ui_prefab_controller.h"

#include "engine/assets/instantiate.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace UiPrefabControllerTests {

using engine::Ref;
using Progress = UiPrefabController::Progress;

// A controller that shows data in a card. The card has texts, an image, a button, a badge and an
// animator.
class UiPrefabControllerTest : public tests::UiDataFixture {
 protected:
  UiPrefabControllerTest() {
    // The parameter names join a kind and an entry's id: "progress_hp" takes the progress entry
    // "hp", and "count_stars" the count entry "stars". The initial values 0.25 and 3 make an
    // unwanted reset to 0 visible.
    WriteData("resources/CardAnimator.json", R"({ "type": "AnimatorController", "parameters": [
        { "name": "progress_hp", "value": 0.25 }, { "name": "progress_xp" },
        { "name": "progressbar" }, { "name": "count_stars", "type": "Integer", "value": 3 },
        { "name": "enable_new", "type": "Boolean", "value": 1 } ] })");
    // The entry "hp" has two targets, the child of that name and an animator parameter. The
    // badge's disabler is found by its own id "new", not by the object's name.
    WriteData("resources/Card.json", R"({ "object": { "name": "Card", "components": [
          { "type": "Animator", "controller": "CardAnimator" } ], "children": [
        { "name": "Title", "transform": { "type": "RectTransform" },
          "components": [ { "type": "MeshText", "text": "loc_title" } ] },
        { "name": "Hint", "transform": { "type": "RectTransform" },
          "components": [ { "type": "MeshText", "text": "loc_hint" } ] },
        { "name": "Capital", "transform": { "type": "RectTransform" },
          "components": [ { "type": "MeshText", "text": "Loc_capital" } ] },
        { "name": "hp", "transform": { "type": "RectTransform" },
          "components": [ { "type": "BrumboldImage", "fillAmount": 0.5 } ] },
        { "name": "Buy", "transform": { "type": "RectTransform" },
          "components": [ { "type": "Button" } ] },
        { "name": "Badge", "components": [ { "type": "SceneObjectDisabler", "id": "new" } ] }
        ] } })");
    // No node has a value yet, and the first test relies on that. An entry's "id" names the target
    // in the card, and "data" names the node that feeds it.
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
    // The card must exist before it is bound. The refresh below runs with unassigned nodes, so
    // each test starts with a card that has been through one refresh.
    controller_.SetupInstance(Find<UiDataStorageNodePrefab>("card"), card_, nullptr);
    controller_.Refresh();
  }

  // Returns a component of the card's part with this name.
  template <typename Class>
  Ref<Class> GetPart(std::string_view name) const {
    // Only direct children are searched. The result is null if no child has the name, so callers
    // that use it at once must pass a name from Card.json.
    for (std::size_t index = 0; index < card_->GetChildCount(); ++index) {
      if (card_->GetChild(index)->GetName() == name) {
        return card_->GetChild(index)->GetComponent<Class>();
      }
    }
    return nullptr;
  }
  std::string GetText(std::string_view part) const {
    return GetPart<engine::MeshText>(part)->GetText();
  }

  Ref<engine::SceneObject> card_;
  UiPrefabController controller_;
};

// The fixture has already refreshed the card, so a refresh must skip unassigned nodes. If it wrote
// 0 for them, the fill amount would no longer be 0.5 here.
TEST_F(UiPrefabControllerTest, KeepsTheOriginalValuesAsLongAsTheNodesHaveNone) {
  // These are the values that the card's prefab and its animator are written with.
  const auto animator = card_->GetComponent<engine::Animator>();
  // This text starts with "loc_" but stays untranslated, because a text entry ties "Title" to a
  // node. "Hint" has no entry and is translated.
  EXPECT_EQ(GetText("Title"), "loc_title");
  EXPECT_EQ(animator->GetFloat("progress_hp"), 0.25f);
  EXPECT_EQ(animator->GetInteger("count_stars"), 3);
  EXPECT_EQ(GetPart<BrumboldImage>("hp")->GetFillAmount(), 0.5f);
  EXPECT_TRUE(GetPart<engine::Button>("Buy")->IsInteractable());
}

TEST_F(UiPrefabControllerTest, ShowsTheTextOfANode) {
  Find<UiDataStorageNodeRawText>("name")->text.SetValue("Bat");
  controller_.Refresh();
  EXPECT_EQ(GetText("Title"), "Bat");
}

TEST_F(UiPrefabControllerTest, TranslatesTranslationKeysWithoutANode) {
  EXPECT_EQ(GetText("Hint"), "en:loc_hint");
  // After the first refresh the label reads "en:loc_hint", which no longer starts with "loc_". The
  // controller therefore needs the original key, not the shown text, to reach "fr:loc_hint".
  manager_->ChangeLanguage("fr");
  controller_.Refresh();
  EXPECT_EQ(GetText("Hint"), "fr:loc_hint");
  EXPECT_EQ(GetText("Capital"), "Loc_capital") << "Only texts with \"loc_\" are translation keys.";
}

TEST_F(UiPrefabControllerTest, SetsAnimatorParameters) {
  Find<UiDataStorageNodeProgress>("health")->progressValue.SetValue(0.75f);
  Find<UiDataStorageNodeCount>("stars")->countValue.SetValue(5);
  controller_.Refresh();
  const auto animator = card_->GetComponent<engine::Animator>();
  EXPECT_EQ(animator->GetFloat("progress_hp"), 0.75f);
  EXPECT_EQ(animator->GetInteger("count_stars"), 5);
  // The node has an entry for "xp" too, but it is a count, not a progress.
  EXPECT_EQ(animator->GetFloat("progress_xp"), 0);
}

TEST_F(UiPrefabControllerTest, FillsAnImage) {
  Find<UiDataStorageNodeProgress>("health")->progressValue.SetValue(0.75f);
  controller_.Refresh();
  EXPECT_EQ(GetPart<BrumboldImage>("hp")->GetFillAmount(), 0.75f);
}

TEST_F(UiPrefabControllerTest, DisablesAButton) {
  Find<UiDataStorageNodeButton>("buy")->pressEnabled.SetValue(false);
  controller_.Refresh();
  EXPECT_FALSE(GetPart<engine::Button>("Buy")->IsInteractable());
}

// Each hiding is a handle of the disabler, and the part stays hidden while one is left. If two
// refreshes both took a handle, one would be left behind when the node turns true.
TEST_F(UiPrefabControllerTest, HidesAndShowsAPart) {
  const Ref<engine::SceneObject> badge = GetPart<SceneObjectDisabler>("Badge")->GetSceneObject();
  const auto node = Find<UiDataStorageNodeEnable>("badge");
  node->enabledSelf.SetValue(false);
  controller_.Refresh();
  // Refresh again, although nothing has changed.
  controller_.Refresh();
  EXPECT_FALSE(badge->IsActiveSelf());
  node->enabledSelf.SetValue(true);
  controller_.Refresh();
  EXPECT_TRUE(badge->IsActiveSelf()) << "The second refresh must not hide the part once more.";
}

TEST_F(UiPrefabControllerTest, DoesNotShowAPartThatOtherCodeHides) {
  const auto disabler = GetPart<SceneObjectDisabler>("Badge");
  const auto node = Find<UiDataStorageNodeEnable>("badge");
  node->enabledSelf.SetValue(false);
  controller_.Refresh();
  // Now two handles hide the part, the controller's and this one. The next refresh gives up only
  // the controller's, so the part stays hidden until this one is disposed too.
  const auto otherHandle = disabler->Disable();
  node->enabledSelf.SetValue(true);
  controller_.Refresh();
  EXPECT_TRUE(disabler->Disabled());
  otherHandle->Dispose();
  EXPECT_TRUE(disabler->GetSceneObject()->IsActiveSelf());
}

TEST_F(UiPrefabControllerTest, IgnoresADestroyedCard) {
  engine::Destroy(card_);
  EXPECT_NO_THROW(controller_.ShutdownInstance());
  // Wait until any use of the destroyed object throws an exception.
  RunFrames(3);
  EXPECT_NO_THROW(controller_.Refresh());
}

TEST_F(UiPrefabControllerTest, ForwardsAnimationEvents) {
  std::vector<std::string> events;
  controller_.OnEvent().Add([&events](UiPrefabEventHandler::Event event) {
    events.push_back("event " + engine::GetEnumerationName(event));
  });
  controller_.OnAnimationEvent().Add(
      [&events](const std::string& text) { events.push_back("text " + text); });
  // Each text is reported as it is. If it is the name of an Event, in any letter case, that event
  // is reported first.
  for (const char* text : {"OFFSCREEN", "onscreen", "Off"}) {
    card_->SendMessage("Trigger", text);
  }
  // "Off" is only the start of "Offscreen" and matches no whole name, so three texts give five
  // entries and not six. Both listeners write to one list, which makes their order visible.
  EXPECT_EQ(events, (std::vector<std::string>{"event Offscreen", "text OFFSCREEN", "event Onscreen",
                                              "text onscreen", "text Off"}));
}

TEST_F(UiPrefabControllerTest, ForwardsButtonPresses) {
  int presses = 0;
  // The listener sits on the node, not on the controller: a click on the card's button has to
  // travel through the binding to the node's action.
  Find<UiDataStorageNodeButton>("buy")->PressedAction().Add([&presses] { ++presses; });
  engine::PointerEventData data;
  GetPart<engine::Button>("Buy")->OnPointerClick(data);
  EXPECT_EQ(presses, 1);
}

// With a smoothing of 0.5, half of a change is left after the frame of one second.
class UiPrefabProgressTest : public tests::UiDataFixture {
 protected:
  // Evaluate takes no time as an argument, so its result depends on the frame that ran last. This
  // one lasts one second, which keeps the expected numbers simple.
  UiPrefabProgressTest() { RunFrames(1, 1.0); }
};

TEST_F(UiPrefabProgressTest, ShowsAChangeAtOnceWithoutSmoothing) {
  EXPECT_EQ(Progress().Evaluate(0, 1), 1);
}

TEST_F(UiPrefabProgressTest, CanInvertTheProgress) {
  EXPECT_EQ(Progress{.inverted = true}.Evaluate(0, 0.25f), 0.75f);
}

TEST_F(UiPrefabProgressTest, SmoothsAChange) {
  EXPECT_FLOAT_EQ(Progress{.smoothing = 0.5f}.Evaluate(0, 1), 0.5f);
}

TEST_F(UiPrefabProgressTest, CanSmoothOnlyIncreases) {
  const Progress progress{.smoothing = 0.5f,
                          .smoothingDirection = Progress::SmoothingDirection::Positive};
  EXPECT_FLOAT_EQ(progress.Evaluate(0, 1), 0.5f);
  EXPECT_FLOAT_EQ(progress.Evaluate(1, 0), 0);
}

TEST_F(UiPrefabProgressTest, CanSmoothOnlyDecreases) {
  const Progress progress{.smoothing = 0.5f,
                          .smoothingDirection = Progress::SmoothingDirection::Negative};
  EXPECT_FLOAT_EQ(progress.Evaluate(1, 0), 0.5f);
  EXPECT_FLOAT_EQ(progress.Evaluate(0, 1), 1);
}

// The part of a change that is left behaves like the smoothing raised to the elapsed seconds. In a
// frame of 1 s that is 0^1 = 0, so the target is reached. With a time scale of 0 it is 0^0 = 1, so
// the whole change is left and the value stays at 0.
TEST_F(UiPrefabProgressTest, AnIncreaseWaitsWhileTheGameIsPausedEvenIfSmoothingIs0) {
  const Progress progress{.smoothing = 0,
                          .smoothingDirection = Progress::SmoothingDirection::Positive};
  EXPECT_EQ(progress.Evaluate(0, 1), 1);
  engine::GetService<engine::FrameTime>().timeScale = 0;
  RunFrames(1);
  EXPECT_EQ(progress.Evaluate(0, 1), 0);
}

}  // namespace UiPrefabControllerTests
}  // namespace Brumbold::Ui
