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

class TemplateWidgetsTest : public tests::PopulatorFixture {};

TEST_F(TemplateWidgetsTest, ABounceRunsOnceForEachTrigger) {
  WriteData("resources/Animation/animation_bounce_alert.json",
            R"({ "type": "AnimationClip", "length": 1, "tracks": [
      { "component": "Transform", "member": "position.x", "curve": [[0, 0, 4, 4], [1, 4, 4, 4]] }
    ] })");
  OpenPanel(R"([ { "key": "UiDataStorageNodeBounce", "value": [ { "identifier": "it" } ] } ])");
  Show(R"([ { "name": "It", "components": [
      { "type": "UiBouncePopulator", "bounceData": "panel#it" } ] } ])");
  const auto node = Find<UiDataStorageNodeBounce>("it");
  int finished = 0;
  const engine::Subscription subscription = node->FinishedAction().Subscribe([&] { ++finished; });
  const auto place = [this] { return FindObject("It")->GetTransform()->GetLocalPosition().x; };
  // The panel's time runs twice as fast as the game's.
  manager_->deltaTime = 0.25f;
  const auto run = [this](int frames) { RunFrames(frames, 0.125); };

  node->animation.SetValue(BounceAnimation::Alert);
  run(2);
  EXPECT_GT(place(), 0);
  run(6);
  EXPECT_EQ(finished, 1);
  EXPECT_EQ(place(), 4);
  node->animation.SetValue(BounceAnimation::Alert);
  run(1);
  EXPECT_EQ(place(), 4);

  node->Trigger();
  node->Trigger();
  run(3);
  const float moving = place();
  EXPECT_LT(moving, 4);
  // The animation continues where it was interrupted.
  FindObject("It")->SetActive(false);
  run(3);
  FindObject("It")->SetActive(true);
  run(1);
  EXPECT_GT(place(), moving);
  run(6);
  EXPECT_EQ(finished, 2);

  // Wiggle has no clip, so the object returns to its original position.
  node->Trigger();
  run(2);
  node->animation.SetValue(BounceAnimation::Wiggle);
  run(2);
  EXPECT_EQ(place(), 0);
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
    EXPECT_EQ(FindObject("Badge")->IsActiveSelf(), shown);
  }
  EXPECT_EQ(FindComponent<engine::MeshText>("Badge")->GetText(), "12");
}

class TestRandomAdvert final : public UiRandomAdvertPopulator {
 public:
  ENGINE_BASES(TestRandomAdvert, UiRandomAdvertPopulator);
  Ref<Brumbold::Ui::UiDataStorageNode> GetNode() const override { return {}; }
  void Register(const Ref<Brumbold::Ui::UiDataStorageNode>&) override {}
  void Show() override { log += "show "; }
  void Hide() override { log += "hide "; }
  std::string log;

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
  Find<UiDataStorageNodeSelectorDebugMenuMode>("it")->SetCurrentState(DebugMenuMode::Stats);
  RunFrames(3);
  EXPECT_EQ(FindComponent<TestRandomAdvert>("It")->log, "hide show ");
}

class TabViewTest : public TemplateWidgetsTest {
 protected:
  // Shows three tabs in front of their background. The second tab is the current one.
  void ShowTabs(const std::string& node) {
    OpenPanel(R"([ { "key": "UiDataStorageNodeTabView", "value": [ { "identifier": "it" )" + node +
              " } ] } ]");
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
  std::string GetOrder() const {
    std::string order;
    const Ref<engine::SceneObject> bar = FindObject("Bar");
    for (std::size_t index = 0; index < bar->GetChildCount(); ++index) {
      order += bar->GetChild(index)->GetName()[0];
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

TEST_F(TabViewTest, TheCurrentTabComesForward) {
  ShowTabs("");
  EXPECT_EQ(view_->GetCurrent(), 1);
  EXPECT_EQ(node_->GetFirstInstanceCurrent(), 1);
  EXPECT_EQ(GetPosition("A"), glm::vec2(100, -8));
  EXPECT_EQ(GetPosition("B"), glm::vec2(200, 0));
  int changes = 0;
  const engine::Subscription subscription =
      view_->CurrentHasChanged().Subscribe([&](int) { ++changes; });
  Press("A");
  Press("A");
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(GetOrder(), "CBGA");
  EXPECT_EQ(node_->current.GetValue(), 0);
  RunFrames(3, 0.125);
  EXPECT_EQ(GetPosition("A"), glm::vec2(100, 0));
  EXPECT_EQ(GetPosition("B"), glm::vec2(200, -8));

  node_->current.SetValue(3);
  RunFrames(1);
  EXPECT_EQ(view_->GetCurrent(), -1);
  EXPECT_EQ(GetOrder()[0], 'G');

  node_->count.SetValue(2);
  RunFrames(1);
  EXPECT_EQ(view_->GetEnabledCount(), 2);
  EXPECT_FALSE(FindObject("C")->IsActiveSelf());
}

TEST_F(TabViewTest, ChosenTabStaysWithoutChangeTracking) {
  ShowTabs(R"(, "trackChanges": false, "current": 0)");
  Press("C");
  RunFrames(2);
  EXPECT_EQ(view_->GetCurrent(), 2);
  EXPECT_EQ(node_->GetInstanceCurrent("top"), 2);
  EXPECT_EQ(node_->current.GetValue(), 0);
}

TEST_F(TabViewTest, TheTabBarSlidesAwayAndBack) {
  ShowTabs("");
  node_->minimised.SetValue(true);
  RunFrames(1, 0.125);
  EXPECT_EQ(GetPosition("Bar").y, -20);
  // The bar slides back from its hidden position, even if it had not reached that position yet.
  node_->minimised.SetValue(false);
  RunFrames(1, 0.0625);
  EXPECT_EQ(GetPosition("Bar").y, -30);
  RunFrames(3, 0.125);
  EXPECT_EQ(GetPosition("Bar"), glm::vec2(5, 0));

  // A copy of the bar keeps the position that is set right after copying.
  const Ref<engine::SceneObject> bar = FindObject("Bar");
  const auto copy =
      engine::Instantiate(bar, bar->GetParent())->GetComponent<engine::RectTransform>();
  copy->SetAnchoredPosition({50, 60});
  RunFrames(1);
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
  EXPECT_FALSE(node->RebuildFeatureSet());
  game.manager = false;
  game.campaign = true;
  EXPECT_EQ(node->GetCurrentStateString(), "Banners|Campaign");
  game.manager = true;
  EXPECT_EQ(node->GetCurrentStateString(), "Banners|Campaign|Manager");
}

}  // namespace TemplateWidgetsTests
}  // namespace Template
