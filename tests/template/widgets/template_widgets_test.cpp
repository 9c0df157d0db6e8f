#include "engine/assets/instantiate.h"
#include "engine/ui/controls/button.h"
#include "framework/kernel/manager.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "template/adverts/random_advert_selector.h"
#include "template/panels/template_selectors.h"
#include "template/panels/template_ui_manager.h"
#include "template/widgets/badge.h"
#include "template/widgets/bounce.h"
#include "template/widgets/tab_view_populator.h"
#include "tests/framework/manager_fixture.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace Template {
namespace TemplateWidgetsTests {

using engine::Ref;
using Words = std::vector<std::string>;

class TemplateWidgetsTest : public tests::PopulatorFixture {};

class BounceTest : public TemplateWidgetsTest {
 protected:
  // The Alert animation moves the object from x = 0 to x = endX.
  static constexpr float endX = 4;
  BounceTest() {
    WriteData("resources/Animation/animation_bounce_alert.json",
              R"({ "type": "AnimationClip", "length": 1, "tracks": [
        { "component": "Transform", "member": "position.x", "curve": [[0, 0, 4, 4], [1, 4, 4, 4]] }
      ] })");
    OpenPanel(R"([ { "key": "UiDataStorageNodeBounce", "value": [ { "identifier": "it" } ] } ])");
    Show(R"([ { "name": "It", "components": [
        { "type": "UiBouncePopulator", "bounceData": "panel#it" } ] } ])");
    node_ = Find<UiDataStorageNodeBounce>("it");
  }

  // Each frame plays a quarter of the animation in the panel's time, which runs twice as fast as
  // the game's.
  void RunQuarters(int count) {
    constexpr float quarter = 0.25f;
    manager_->deltaTime = quarter;
    RunFrames(count, quarter / 2);
  }
  float GetX() const { return FindObject("It")->GetTransform()->GetLocalPosition().x; }

  Ref<UiDataStorageNodeBounce> node_;
};

TEST_F(BounceTest, OnlyANewAnimationOrATriggerStartsABounce) {
  int timesFinished = 0;
  const engine::Subscription subscription =
      node_->FinishedAction().Subscribe([&] { ++timesFinished; });
  node_->animation.SetValue(BounceAnimation::Alert);
  // Each step of RunQuarters plays a quarter of the animation, so it ends after four.
  RunQuarters(2);
  EXPECT_GT(GetX(), 0);
  RunQuarters(6);
  EXPECT_EQ(timesFinished, 1);
  EXPECT_EQ(GetX(), endX);
  // Setting the same animation again doesn't restart it.
  node_->animation.SetValue(BounceAnimation::Alert);
  RunQuarters(1);
  EXPECT_EQ(GetX(), endX);

  // Two triggers in the same frame count as one.
  node_->Trigger();
  node_->Trigger();
  RunQuarters(3);
  EXPECT_LT(GetX(), endX);
  RunQuarters(6);
  EXPECT_EQ(timesFinished, 2);
}

TEST_F(BounceTest, ABounceContinuesAfterTheObjectWasDisabled) {
  int timesFinished = 0;
  const engine::Subscription subscription =
      node_->FinishedAction().Subscribe([&] { ++timesFinished; });
  node_->animation.SetValue(BounceAnimation::Alert);
  // Play three quarters of the animation.
  RunQuarters(3);
  const float xBeforeInterruption = GetX();
  EXPECT_LT(xBeforeInterruption, endX);

  FindObject("It")->SetActive(false);
  RunQuarters(3);
  FindObject("It")->SetActive(true);
  RunQuarters(1);
  EXPECT_GT(GetX(), xBeforeInterruption) << "The animation has started again from the beginning.";
  RunQuarters(6);
  EXPECT_EQ(timesFinished, 1);
}

TEST_F(BounceTest, AnAnimationWithoutAClipResetsTheObject) {
  node_->animation.SetValue(BounceAnimation::Alert);
  // Play half of the animation.
  RunQuarters(2);
  EXPECT_GT(GetX(), 0);
  // There is only a clip for Alert.
  node_->animation.SetValue(BounceAnimation::Wiggle);
  RunQuarters(2);
  EXPECT_EQ(GetX(), 0);
}

TEST_F(TemplateWidgetsTest, ABadgeShowsAllNumbersButZero) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeBadge", "value": [ { "identifier": "it" } ] } ])");
  Show(R"([ { "name": "It", "transform": { "type": "RectTransform" },
    "components": [ { "type": "UiBadgePopulator", "badgeData": "panel#it", "badge": "#It/Badge" } ],
    "children": [ { "name": "Badge", "transform": { "type": "RectTransform" }, "components": [
      { "type": "MeshText" }, { "type": "Badge", "text": "#It/Badge" } ] } ] } ])");
  const auto node = Find<UiDataStorageNodeBadge>("it");
  for (const auto& [count, shown] : {std::pair(0, false), {-2, true}, {0, false}, {12, true}}) {
    node->count.SetValue(count);
    RunFrames(1);
    EXPECT_EQ(FindObject("Badge")->IsActiveSelf(), shown) << count;
  }
  EXPECT_EQ(FindComponent<engine::MeshText>("Badge")->GetText(), "12");
}

class TestRandomAdvert final : public UiRandomAdvertPopulator {
 public:
  ENGINE_BASES(TestRandomAdvert, UiRandomAdvertPopulator);
  Ref<Brumbold::Ui::UiDataStorageNode> GetNode() const override { return {}; }
  void Register(const Ref<Brumbold::Ui::UiDataStorageNode>&) override {}
  void Show() override { calls.push_back("show"); }
  void Hide() override { calls.push_back("hide"); }
  Words calls;

 protected:
  bool Setup() override { return true; }
  void Refresh() override {}
};
ENGINE_REGISTER_TYPE(TestRandomAdvert);

TEST_F(TemplateWidgetsTest, ASelectorShowsAndHidesRandomAdverts) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeSelectorDebugMenuMode", "value": [
      { "identifier": "it" } ] } ])");
  Show(R"([ { "name": "It", "components": [ { "type": "TestRandomAdvert" },
      { "type": "UiSelectorPopulatorRandomAdvert", "selectorData": "panel#it", "onState": "Stats",
        "randomAdvert": "#It" } ] } ])");
  // The selector hid the advert at first, because its state was not "Stats".
  Find<UiDataStorageNodeSelectorDebugMenuMode>("it")->SetCurrentState(DebugMenuMode::Stats);
  RunFrames(3);
  EXPECT_EQ(FindComponent<TestRandomAdvert>("It")->calls, (Words{"hide", "show"}));
}

class TabViewTest : public TemplateWidgetsTest {
 protected:
  // Shows the tabs A, B and C. B is the current one, because it is in front of the background. More
  // members of the tabs' node can be given as JSON, each with a comma before it.
  void ShowTabs(const std::string& nodeMembers = "") {
    OpenPanel(R"([ { "key": "UiDataStorageNodeTabView", "value": [ { "identifier": "it" )" +
              nodeMembers + " } ] } ]");
    const auto element = [](const std::string& name, int x) {
      return R"({ "name": ")" + name +
             R"(", "transform": { "type": "RectTransform", "position": [)" + std::to_string(x) +
             R"(, 0, 0] }, "components": [ { "type": "Button" } ] })";
    };
    Show(R"([ { "name": "Bar", "transform": { "type": "RectTransform", "position": [5, 0, 0] },
      "components": [
        { "type": "TabView", "background": "#Bar/Ground", "tabs": [ "#Bar/A", "#Bar/B", "#Bar/C" ],
          "inactiveOffet": [0, -8], "minimisedOffset": [0, -40] },
        { "type": "UiTabViewPopulator", "tabViewData": "panel#it", "tabView": "#Bar", "id": "top" }
      ], "children": [ )" +
         element("A", 100) + "," + element("C", 300) + "," + element("Ground", 0) + "," +
         element("B", 200) + " ] } ]");
    node_ = Find<UiDataStorageNodeTabView>("it");
    view_ = FindComponent<TabView>("Bar");
  }
  // The names of the tabs and their background, from back to front.
  Words GetDrawingOrder() const {
    Words order;
    const Ref<engine::SceneObject> bar = FindObject("Bar");
    for (std::size_t index = 0; index < bar->GetChildCount(); ++index) {
      order.push_back(bar->GetChild(index)->GetName());
    }
    return order;
  }
  glm::vec2 GetPosition(std::string_view name) const {
    return FindComponent<engine::RectTransform>(name)->GetAnchoredPosition();
  }
  void Press(std::string_view name) const {
    engine::PointerEventData data;
    FindComponent<engine::Button>(name)->OnPointerClick(data);
  }

  Ref<UiDataStorageNodeTabView> node_;
  Ref<TabView> view_;
};

TEST_F(TabViewTest, TheCurrentTabIsHigherThanTheOthers) {
  ShowTabs();
  constexpr int indexOfB = 1;
  EXPECT_EQ(view_->GetCurrent(), indexOfB);
  EXPECT_EQ(node_->GetFirstInstanceCurrent(), indexOfB);
  // All tabs except the current one are 8 units lower.
  EXPECT_EQ(GetPosition("A"), glm::vec2(100, -8));
  EXPECT_EQ(GetPosition("B"), glm::vec2(200, 0));

  Press("A");
  // The tabs need 0.25 seconds to move.
  RunFrames(3, 0.125);
  EXPECT_EQ(GetPosition("A"), glm::vec2(100, 0));
  EXPECT_EQ(GetPosition("B"), glm::vec2(200, -8));
}

TEST_F(TabViewTest, ReportsANewCurrentTabOnce) {
  ShowTabs();
  int changes = 0;
  const engine::Subscription subscription =
      view_->CurrentHasChanged().Subscribe([&](int) { ++changes; });
  Press("A");
  Press("A");
  EXPECT_EQ(changes, 1) << "The second press should change nothing.";
  constexpr int indexOfA = 0;
  EXPECT_EQ(node_->current.GetValue(), indexOfA);
}

TEST_F(TabViewTest, OnlyTheCurrentTabIsDrawnInFrontOfTheBackground) {
  ShowTabs();
  // From back to front. "Ground" is the background of the bar.
  EXPECT_EQ(GetDrawingOrder(), (Words{"A", "C", "Ground", "B"}));
  Press("A");
  EXPECT_EQ(GetDrawingOrder(), (Words{"C", "B", "Ground", "A"}));
}

TEST_F(TabViewTest, AnInvalidIndexDeselectsTheCurrentTab) {
  ShowTabs();
  node_->current.SetValue(3);
  RunFrames(1);
  EXPECT_EQ(view_->GetCurrent(), TabView::noTab);
  EXPECT_EQ(GetDrawingOrder().front(), "Ground");
}

TEST_F(TabViewTest, HidesTheTabsBeyondTheCount) {
  ShowTabs();
  node_->count.SetValue(2);
  RunFrames(1);
  EXPECT_EQ(view_->GetEnabledCount(), 2);
  EXPECT_FALSE(FindObject("C")->IsActiveSelf());
}

TEST_F(TabViewTest, ChosenTabStaysWithoutChangeTracking) {
  ShowTabs(R"(, "trackChanges": false, "current": 0)");
  Press("C");
  // The populator must not put the tab back to the node's value.
  RunFrames(2);
  constexpr int indexOfC = 2;
  EXPECT_EQ(view_->GetCurrent(), indexOfC);
  EXPECT_EQ(node_->GetInstanceCurrent("top"), indexOfC);
  EXPECT_EQ(node_->current.GetValue(), 0) << "The node's own value should not change.";
}

TEST_F(TabViewTest, TheTabBarSlidesAwayAndBack) {
  ShowTabs();
  constexpr double slideDuration = 0.25;
  // The bar slides from its position (5, 0) to minimisedOffset, which is 40 units lower.
  node_->minimised.SetValue(true);
  RunFrames(1, slideDuration / 2);
  EXPECT_EQ(GetPosition("Bar").y, -20);
  // The bar slides back from its hidden position, even if it had not reached that position yet.
  node_->minimised.SetValue(false);
  RunFrames(1, slideDuration / 4);
  EXPECT_EQ(GetPosition("Bar").y, -30);
  RunFrames(3, slideDuration / 2);
  EXPECT_EQ(GetPosition("Bar"), glm::vec2(5, 0));
}

TEST_F(TabViewTest, ACopyOfTheBarKeepsThePositionSetRightAfterCopying) {
  ShowTabs();
  const Ref<engine::SceneObject> bar = FindObject("Bar");
  const auto copy =
      engine::Instantiate(bar, bar->GetParent())->GetComponent<engine::RectTransform>();
  copy->SetAnchoredPosition({50, 60});
  RunFrames(1);
  // Let the copy slide away. It returns at once, because the node's `minimised` is false, and must
  // remember its own position for that, not the position of the original.
  copy->GetComponent<TabView>()->SetMinimised(true);
  RunFrames(4, 0.125);
  EXPECT_EQ(copy->GetAnchoredPosition(), glm::vec2(50, 60));
}

class TestFeatures final : public Brumbold::Manager, public IGameFeatures {
 public:
  ENGINE_BASES(TestFeatures, Brumbold::Manager);

  bool SupportsManager() const override { return manager; }
  bool SupportsCrossPromotion() const override { return false; }
  bool SupportsBanners() const override { return true; }
  bool SupportsUnlocks() const override { return false; }
  bool SupportsGenericMenu1() const override { return false; }
  bool SupportsGenericMenu2() const override { return false; }
  bool SupportsGenericMenu3() const override { return false; }
  bool SupportsEarnEffect() const override { return false; }
  bool SupportsHardCurrency() const override { return false; }
  bool SupportsCampaign() const override { return campaign; }

  bool manager = true;
  bool campaign = false;
};

using GameFeaturesTest = tests::ManagerFixture;

TEST_F(GameFeaturesTest, ASelectorListsTheGamesFeatures) {
  WriteData("resources/panel.json", R"({ "type": "UiDataStorageAsset", "mapEntryList": [
      { "key": "UiDataStorageNodeSelectorSupport", "value": [ { "identifier": "it" } ] } ] })");
  StartScene<Brumbold::SceneManager, Brumbold::AssetManagement::AssetManager,
             Brumbold::Cache::CacheManager, TemplateUiManager, TestFeatures>();
  TestFeatures& game = Get<TestFeatures>();
  const auto container =
      engine::GetService<engine::ResourceLibrary>().Load<Brumbold::Ui::UiDataStorageAsset>("panel");
  container->Initialise(&Get<TemplateUiManager>());
  const auto node = container->FindPart("it", engine::TypeOf<UiDataStorageNodeSelectorSupport>())
                        .As<UiDataStorageNodeSelectorSupport>();
  EXPECT_EQ(node->GetCurrentStateString(), "Manager|Banners");
  EXPECT_FALSE(node->RebuildFeatureSet()) << "Nothing has changed since the last call.";
  // New features come last, even if they had been supported earlier.
  game.manager = false;
  game.campaign = true;
  EXPECT_EQ(node->GetCurrentStateString(), "Banners|Campaign");
  game.manager = true;
  EXPECT_EQ(node->GetCurrentStateString(), "Banners|Campaign|Manager");
}

}  // namespace TemplateWidgetsTests
}  // namespace Template
