#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "engine/assets/authored_reader.h"
#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/base/random.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/world/camera.h"
#include "framework/ui/data/selector_nodes.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/match_switches.h"
#include "game/idle/menus.h"
#include "game/idle/opponents.h"
#include "game/idle/played_matches.h"
#include "game/idle/settings.h"
#include "game/idle/world_input.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/player.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/cards/team_menu.h"
#include "game/menus/league/match_end_menu.h"
#include "game/rules/areas.h"
#include "game/soak/tutorial_player.h"
#include "game/stadium/buildings/shop_building.h"
#include "game/tutorial/tutorial_controller.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace TutorialTests {

template <typename Kind>
engine::Ref<Kind> Make(const char* type, const char* members) {
  const auto made = engine::CreateDataAsset(*engine::Type::Find(type)).As<Kind>();
  engine::JsonContext().ReadMembers(*made, engine::ParseJson(members));
  return made;
}

// If a lesson points at a missing button, the game skips the lesson and counts it as completed. So
// only this test notices a wrong name.
TEST(LessonsTest, ButtonsNamedByLessonsExist) {
  std::set<std::string> tags;
  std::set<std::string> wanted;
  const std::function<void(const nlohmann::json&)> collect = [&](const nlohmann::json& data) {
    for (const auto& [member, value] : data.items()) {
      if (member == "tag") {
        tags.insert(value);
      } else if (member == "focusOnButtonByTag" || member == "arrowOnTag" ||
                 member == "buttonClicked") {
        wanted.insert(value);
      } else if (value.is_structured()) {
        collect(value);
      }
    }
  };
  for (const auto& entry : std::filesystem::recursive_directory_iterator("data")) {
    if (entry.path().extension() == ".json" && entry.path().parent_path().filename() != "tables") {
      collect(nlohmann::json::parse(engine::ReadFileText(entry.path())));
    }
  }
  EXPECT_FALSE(wanted.empty());
  for (const std::string& tag : wanted) {
    EXPECT_TRUE(tags.contains(tag)) << "No object has the tag " << tag << ".";
  }
}

// Plays like a new player who does exactly what the tutorial asks for.
class TutorialTest : public tests::StadiumFixture {
 protected:
  void Begin() {
    // Without a fixed seed, a new batter or the pay for a match could start the next lesson at any
    // moment.
    engine::GetService<engine::Random>().SetSeed(5);
    application_.Start("First");
    WaitForTutorial();
  }
  void WaitForTutorial() {
    RunSeconds(6);
    // Visitors play no part here, but would take most of the test's time.
    engine::Destroy(engine::GetService<engine::Scenes>().FindActiveObject("Visitors"));
  }

  static TutorialController& GetTutorial() {
    return *GetGame().scene->GetTutorialController().As<TutorialController>();
  }
  static std::string GetStep() {
    return GetTutorial().IsRunning() ? GetTutorial().GetCurrentPhase()->GetCurrentState()->GetId()
                                     : std::string();
  }

  void PressBack() {
    engine::Input& input = engine::GetService<engine::Input>();
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, false}, 0.1);
    RunSeconds(1);
  }

  // Returns the panel with the coach and the text.
  static engine::Ref<engine::SceneObject> FindPanel() {
    return engine::FindDescendant(
        *engine::GetService<engine::Scenes>().FindActiveObject("Tutorial"), "Screen/Coach/Panel");
  }
  bool FollowTutorialUntil(const std::function<bool()>& done) {
    for (int stepCount = 0; stepCount < 150 && !done(); ++stepCount) {
      tutorialPlayer_.DoCurrentStep(GetTutorial());
    }
    return done();
  }
  bool FollowTutorialUntilStep(const std::string& step) {
    return FollowTutorialUntil([&step] { return GetStep() == step; });
  }
  static void CompletePhases(const std::vector<std::string>& phases) {
    for (const std::string& phase : phases) {
      GetGame().GetSaveGameManager().SetInt("tutorial_phase_" + phase, 1);
    }
    GetTutorial().SkipCurrent();
  }
  // Waits for the next match, unless one is being played already.
  engine::Ref<FieldManager> WaitForMatch() {
    const auto field = GetGame().scene->GetFieldManager().As<FieldManager>();
    EXPECT_TRUE(RunUntil(60, 0.05, [&field] { return field->IsInGame(); }));
    return field;
  }
  void PlayMatch() {
    const auto field = WaitForMatch();
    field->GetHomeTeam()->StartGame(TurnState::Batting);
    field->ChangeTeams();
    EXPECT_TRUE(RunUntil(10, 0.05, [&field] { return !field->IsInGame(); }));
  }
  static bool IsComplete(const char* phase) {
    return GetGame().GetSaveGameManager().GetInt(std::string("tutorial_phase_") + phase, 0) == 1;
  }
  static void ExpectNothingBlocked() {
    EXPECT_FALSE(Soak::TutorialPlayer::FindMaskHole());
    EXPECT_TRUE(GetGame().worldInput->IsInputEnabled());
    EXPECT_TRUE(GetScreen().uAButtonsActiveSelector->GetCurrentBooleanState());
    EXPECT_TRUE(GetScreen().settingsButton->pressEnabled.GetValue());
    EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  }

  Soak::TutorialPlayer tutorialPlayer_{[this](double seconds) { RunSeconds(seconds); }};
};

TEST_F(TutorialTest, FollowingTheCoachLeadsToMatchAndVendor) {
  Begin();
  IdleGame& game = GetGame();
  ASSERT_TRUE(FollowTutorialUntil([] { return IsComplete("match") && !GetTutorial().IsRunning(); }))
      << GetStep();
  EXPECT_EQ(game.areaUpgrades->GetUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_b1"), 1);
  EXPECT_EQ(game.areaUpgrades->GetUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_a1"), 2);
  // The lesson has started a new match. The match that was interrupted for it still counts.
  EXPECT_FALSE(game.opponents->GetNextOpponent());
  EXPECT_EQ(game.playedMatches->GetMatchCount(), 1);
  ExpectNothingBlocked();

  // The next lesson waits until the player has enough money and a match has just begun.
  game.wallet->SetCurrency(0);
  RunSeconds(3);
  EXPECT_FALSE(GetTutorial().IsRunning());
  game.scene->GetFieldManager().As<FieldManager>()->GetHomeTeam()->StartGame(TurnState::Fielding);
  game.wallet->SetCurrency(100);
  ASSERT_TRUE(FollowTutorialUntil([] {
    return IsComplete("vendor") && !GetTutorial().IsRunning();
  })) << GetStep();
  EXPECT_TRUE(game.areas->GetAreaUnlocked(AreaId::Area_Vendor_SA1));
  RunSeconds(0.2);
  ExpectNothingBlocked();
  EXPECT_TRUE(FollowTutorialUntil([] { return IsComplete("coins"); })) << GetStep();
}

TEST_F(TutorialTest, ResumesWithTheUnfinishedLessonAfterARestart) {
  Begin();
  for (const auto& [step, next] :
       std::vector<std::pair<const char*, const char*>>{{"look_swipe", "hello_tap"},
                                                        {"seats", "stand"},
                                                        {"row", "team"},
                                                        {"nine", "team"},
                                                        {"match", "league"}}) {
    ASSERT_TRUE(FollowTutorialUntilStep(step))
        << "Expected step " << step << ", but got " << GetStep();
    GetGame().RestartTemplate();
    WaitForTutorial();
    ASSERT_TRUE(FollowTutorialUntilStep(next))
        << "Expected step " << next << ", but got " << GetStep();
  }
  ASSERT_TRUE(
      FollowTutorialUntil([] { return IsComplete("match") && !GetTutorial().IsRunning(); }));
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, RestartsOrDropsStuckLessons) {
  Begin();
  IdleGame& game = GetGame();
  ASSERT_TRUE(FollowTutorialUntilStep("seats"));
  // The tutorial's mask, which darkens the screen, blocks the taps that would close the menu. So
  // the back key must not close the menu either.
  PressBack();
  EXPECT_TRUE(game.scene->GetGameMenuController()->IsMenuOpen());
  // The lesson starts again when its menu is closed or another one is opened.
  game.menus->CloseAllMenus();
  RunSeconds(3);
  EXPECT_EQ(GetStep(), "stand");
  game.menus->OpenPanel("Info");
  RunSeconds(3);
  EXPECT_EQ(GetStep(), "stand");
  EXPECT_FALSE(game.scene->GetGameMenuController()->IsMenuOpen());

  // If the player has too little money, the lesson is dropped.
  ASSERT_TRUE(FollowTutorialUntilStep("seats"));
  game.wallet->SetCurrency(1);
  RunSeconds(2);
  EXPECT_TRUE(IsComplete("seats"));
  EXPECT_FALSE(game.scene->GetGameMenuController()->IsMenuOpen());
  ExpectNothingBlocked();

  EXPECT_TRUE(game.worldInput->IsInputEnabled());
}

TEST_F(TutorialTest, EachSkipEndsOneLesson) {
  Begin();
  IdleGame& game = GetGame();
  ASSERT_TRUE(FollowTutorialUntilStep("look"));
  EXPECT_TRUE(tutorialPlayer_.TapOn("Skip"));
  EXPECT_TRUE(IsComplete("welcome"));
  ASSERT_TRUE(FollowTutorialUntilStep("team"));

  // A double tap skips only one lesson, and opens nothing behind the button.
  const auto tapTwice = [this] {
    engine::TouchEvent touch;
    touch.contact.position =
        glm::vec2(engine::FindDescendant(*FindPanel(), "Skip")->GetTransform()->GetPosition());
    for (const double time : {0.0, 0.25}) {
      touch.action = engine::TouchAction::Down;
      engine::GetService<engine::Input>().Queue(touch, time);
      touch.action = engine::TouchAction::Up;
      engine::GetService<engine::Input>().Queue(touch, time + 0.1);
    }
    RunSeconds(2);
    EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
  };
  tapTwice();
  EXPECT_TRUE(IsComplete("team"));
  EXPECT_EQ(GetStep(), "league");
  EXPECT_FALSE(IsComplete("match"));
  tapTwice();
  EXPECT_TRUE(IsComplete("match"));
  EXPECT_FALSE(GetTutorial().IsRunning());
  ExpectNothingBlocked();

  // The lesson about a vendor's coins still comes, because no menu explains them.
  game.areas->UnlockAreaNoCost("Area_Vendor_SA1");
  ASSERT_TRUE(RunUntil(120, 0.05, [] { return GetStep() == "coins"; })) << GetStep();
  tapTwice();
  EXPECT_TRUE(IsComplete("coins"));
  EXPECT_FALSE(GetTutorial().AllTutorialsDone());
}

TEST_F(TutorialTest, TapsThatNoLessonAsksForOpenNothing) {
  Begin();
  const auto tapOnPlayer = [this] {
    TouchPlayer();
    return GetGame().scene->GetGameMenuController()->IsMenuOpen();
  };
  for (const char* const step : {"look", "stand"}) {
    ASSERT_TRUE(FollowTutorialUntilStep(step));
    EXPECT_FALSE(tapOnPlayer()) << step;
    Press(GetScreen().skillsButton);
    EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen()) << step;
  }
  // The player can still collect the money that a store has earned.
  IdleGame& game = GetGame();
  game.areas->UnlockAreaNoCost("Area_Store_W1");
  RunSeconds(60);
  const auto store = game.scene->GetBuildingsController()->GetBuildingById(AreaId::Area_Store_W1);
  const double takings = store.As<ShopBuilding>()->GetCurrentValue();
  EXPECT_TRUE(tutorialPlayer_.TapOn("Store_W1"));
  EXPECT_LT(store.As<ShopBuilding>()->GetCurrentValue(), takings);
  EXPECT_FALSE(game.scene->GetGameMenuController()->IsMenuOpen());

  GetTutorial().SkipCurrent();
  EXPECT_TRUE(tapOnPlayer());
}

TEST_F(TutorialTest, ArrowPointsAtTheStandInAnyWindow) {
  Begin();
  engine::Screen& screen = engine::GetService<engine::Screen>();
  for (const auto& [width, height] :
       std::vector<std::pair<int, int>>{{720, 1600}, {1080, 1440}, {1920, 1080}}) {
    screen.width = width;
    screen.height = height;
    ASSERT_TRUE(FollowTutorialUntilStep("stand"));
    RunSeconds(2);
    ASSERT_TRUE(tutorialPlayer_.TapOn("Tutorial/Arrow/Model"));
    ASSERT_TRUE(GetGame().menus->GetCurrentBuilding()) << width;
    EXPECT_EQ(GetGame().menus->GetCurrentBuilding()->GetAreaId(), AreaId::Area_Stand_S) << width;
    GetGame().menus->CloseAllMenus();
    RunSeconds(2);
  }
}

TEST_F(TutorialTest, OffersOpenUnlessTheLessonNeedsAMenu) {
  Begin();
  const auto car = GetInvestorCar();
  car->Appear();
  const auto tapCar = [this, &car] {
    const auto place = engine::FindDescendant(*car->GetSceneObject(), "Tap");
    EXPECT_TRUE(place->IsActiveInHierarchy());
    GetGame().worldInput->Tap(
        glm::vec2(engine::Camera::GetMain()->WorldToScreen(place->GetTransform()->GetPosition())));
    RunSeconds(1);
  };
  ASSERT_TRUE(FollowTutorialUntilStep("stand"));
  RunSeconds(10);
  tapCar();
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());

  CompletePhases({"welcome", "seats", "team", "match", "homerun", "vendor"});
  GetGame().areas->UnlockAreaNoCost("Area_Vendor_SA1");
  ASSERT_TRUE(FollowTutorialUntilStep("coins"));
  tapCar();
  EXPECT_TRUE(GetGame().scene->GetGameMenuController()->IsVideoRewardPopupOpen());
}

TEST_F(TutorialTest, SkipsALessonThePlayerHasJustDone) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "homerun"});
  game.menus->OpenPanel("Management");
  game.wallet->SetCurrency(1000);
  RunSeconds(3);
  ASSERT_EQ(GetStep(), "vendor_start");
  game.areas->UnlockArea("Area_Vendor_SA1");
  game.menus->CloseAllMenus();
  RunSeconds(1);
  EXPECT_EQ(GetStep(), "");
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, RepeatsTheVendorLessonIfNoneWasHired) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "homerun"});
  game.wallet->SetCurrency(1000);
  ASSERT_TRUE(FollowTutorialUntilStep("vendor"));
  EXPECT_TRUE(FindPanel()->IsActiveInHierarchy());
  // Vendors cannot be hired in the menu of a stand.
  game.menus->OpenPanel(AreaId::Area_Stand_S);
  RunSeconds(1);
  EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  game.scene->GetGameMenuController()->CloseMenu();
  RunSeconds(4);
  // The lesson does not come back at once, because the player may have other plans for the money.
  EXPECT_FALSE(GetTutorial().IsRunning());
  ExpectNothingBlocked();
  RunSeconds(60);
  EXPECT_EQ(GetStep(), "build");

  // After the player has left the lesson a second time, it stays away longer, but still comes back.
  game.menus->OpenPanel(AreaId::Area_Stand_S);
  RunSeconds(1);
  game.scene->GetGameMenuController()->CloseMenu();
  constexpr double coarse = 0.5;
  RunSeconds(70, coarse);
  EXPECT_FALSE(IsComplete("vendor") || GetTutorial().IsRunning());
  EXPECT_TRUE(RunUntil(600, coarse, [] { return GetStep() == "build"; }));
}

TEST_F(TutorialTest, ShowsTheMatchResultBeforeTheNextLesson) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "homerun"});
  game.menus->OpenPanel("Management");
  game.wallet->SetCurrency(1000);
  RunSeconds(1);
  ASSERT_EQ(GetStep(), "vendor_start");
  PlayMatch();
  const auto menus = game.scene->GetGameMenuController().As<GameMenuController>();
  menus->CloseMenu();
  RunSeconds(4);
  EXPECT_TRUE(menus->GetCurrentMenu().As<MatchEndMenu>());
  EXPECT_EQ(GetStep(), "vendor_start");
  menus->CloseMenu();
  RunSeconds(1);
  EXPECT_EQ(GetStep(), "build");

  // If a match ends after the coach has spoken, its result waits until the lesson is over.
  PlayMatch();
  RunSeconds(4);
  EXPECT_FALSE(menus->IsMenuOpen());
  EXPECT_TRUE(
      Make<TutorialCondition>("TutorialConditionNothingOpen", "{}")->GetIsVerified(GetTutorial()));
}

TEST_F(TutorialTest, MenusAndNewMatchesCancelTheHomeRun) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "vendor"});
  const auto field = WaitForMatch();
  field->ChangeTeams();
  ASSERT_TRUE(RunUntil(60, 0.05, [] { return GetStep() == "homerun_hit"; })) << GetStep();
  EXPECT_TRUE(game.matchSwitches->GetBatterHomeRun());
  // The player would not see the home run behind a menu.
  game.menus->OpenPanel("Info");
  RunSeconds(1);
  EXPECT_FALSE(game.matchSwitches->GetBatterHomeRun());
  game.menus->CloseAllMenus();
  GetTutorial().GetNextPhase();
  ASSERT_TRUE(RunUntil(60, 0.05, [] { return GetStep() == "homerun_hit"; })) << GetStep();
  EXPECT_TRUE(game.matchSwitches->GetBatterHomeRun());
  field->StartNewGame();
  RunSeconds(0.2);
  EXPECT_EQ(GetStep(), "");
  EXPECT_FALSE(game.matchSwitches->GetBatterHomeRun() ||
               game.matchSwitches->IsUsingDebugBatterHitChance() ||
               game.matchSwitches->IsUsingDebugBallChance());
  // The player has not seen the home run yet.
  EXPECT_FALSE(IsComplete("homerun"));
}

TEST_F(TutorialTest, OpeningAMenuInterruptsThePowerUpLesson) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "homerun", "vendor", "coins", "club"});
  const auto field = WaitForMatch();
  ASSERT_TRUE(game.hud->GetMainScreen()->ShowPopup("News", nullptr, nullptr));
  field->ChangeTeams();
  ASSERT_TRUE(RunUntil(60, 0.05, [&field] {
    const engine::Ref<Player>& batter = field->GetCurrentBatter();
    return batter && batter->IsHomeTeam() && batter->powerUp.CanOfferPowerup();
  }));
  EXPECT_EQ(GetStep(), "");
  // The batter came to the plate while the popup was open.
  game.hud->GetMainScreen()->CloseAll();
  EXPECT_TRUE(RunUntil(1.5, 0.05, [] { return GetTutorial().IsRunning(); }));
  ASSERT_TRUE(RunUntil(60, 0.05, [] { return GetStep() == "power"; })) << GetStep();
  // The player has time to read the coach's text.
  RunSeconds(4);
  EXPECT_EQ(GetStep(), "power");

  // Slow the match down, so that everything below happens before the next pitch.
  constexpr float slow = 0.1f;
  game.matchSwitches->SetGameSpeed(slow);
  // Opening a menu ends the lesson, but does not complete it.
  game.menus->OpenPanel("Info");
  RunSeconds(1);
  EXPECT_EQ(GetStep(), "");
  EXPECT_FALSE(IsComplete("power") || game.matchSwitches->IsUsingDebugBallChance());
  ExpectNothingBlocked();
  // The lesson comes back once while the batter is still there, but not a second time.
  const auto comesAgain = [this] {
    PressBack();
    return RunUntil(3, 0.05, [] { return GetStep() == "power"; });
  };
  EXPECT_TRUE(comesAgain()) << GetStep();
  game.menus->OpenPanel("Info");
  RunSeconds(1);
  EXPECT_FALSE(comesAgain());
  EXPECT_TRUE(Make<TutorialCondition>("TutorialConditionBatterOffersAbility", "{}")
                  ->GetIsVerified(GetTutorial()));
}

TEST_F(TutorialTest, PowerUpLessonWaitsUntilThePitchIsOver) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "homerun", "vendor", "coins", "club"});
  const auto field = WaitForMatch();
  ASSERT_TRUE(game.hud->GetMainScreen()->ShowPopup("News", nullptr, nullptr));
  // This pitch is a ball, so the batter stays at the plate and keeps the power-up sign.
  game.matchSwitches->SetBallChance100(true);
  field->ChangeTeams();
  ASSERT_TRUE(RunUntil(60, 0.05, [&field] {
    const engine::Ref<Player>& batter = field->GetCurrentBatter();
    return batter && batter->IsHomeTeam() && batter->powerUp.CanOfferPowerup() &&
           field->IsBallInPlay();
  }));
  game.hud->GetMainScreen()->CloseAll();
  const auto isPowerUpLessonShown = [] { return GetStep() == "power"; };
  EXPECT_TRUE(RunUntil(10, 0.05, [&] { return isPowerUpLessonShown() || !field->IsBallInPlay(); }));
  EXPECT_FALSE(isPowerUpLessonShown());
  EXPECT_TRUE(RunUntil(3, 0.05, isPowerUpLessonShown)) << GetStep();
}

TEST_F(TutorialTest, PowerUpLessonReplacesAnIgnoredLesson) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match"});
  GetGame().wallet->SetCurrency(1000);
  ASSERT_TRUE(RunUntil(10, 0.05, [] { return GetStep() == "build"; })) << GetStep();
  const auto field = WaitForMatch();
  int ended = 0;
  const auto ends = GetTutorial().OnPhaseEnded().Subscribe([&ended] { ++ended; });
  field->ChangeTeams();
  ASSERT_TRUE(RunUntil(60, 0.05, [] { return GetStep() == "power"; })) << GetStep();
  EXPECT_EQ(ended, 1);
  // The lesson about the home run comes next, then the one that was ignored.
  EXPECT_TRUE(FollowTutorialUntilStep("homerun")) << GetStep();
  EXPECT_TRUE(IsComplete("power") && !IsComplete("vendor"));
  EXPECT_TRUE(FollowTutorialUntilStep("build")) << GetStep();
  // A lesson also cleans up after itself if no other one follows.
  GetTutorial().AbortPhase();
  RunSeconds(1);
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, PowerUpLessonWaitsForAPendingResult) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match"});
  GetGame().wallet->SetCurrency(1000);
  ASSERT_TRUE(RunUntil(10, 0.05, [] { return GetStep() == "build"; })) << GetStep();
  PlayMatch();
  WaitForMatch()->ChangeTeams();
  // The match result waits until this lesson is over, so no other lesson may end it.
  EXPECT_FALSE(RunUntil(20, 0.05, [] { return GetStep() != "build"; })) << GetStep();
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
}

TEST_F(TutorialTest, CoachSpeaksTheChosenLanguage) {
  Begin();
  ASSERT_TRUE(FollowTutorialUntilStep("look"));
  GetGame().settings->SetLanguage("fr");
  EXPECT_EQ(FindPanel()->GetComponentInChildren<engine::TextGraphic>()->GetText(),
            GetGame().Localise("look", "tutorial"));
  EXPECT_EQ(engine::FindDescendant(*FindPanel(), "Skip/Label")
                ->GetComponent<engine::TextGraphic>()
                ->GetText(),
            "Passer");
}

TEST_F(TutorialTest, OnlyTheMatchLessonKeepsItsMenuOpen) {
  Begin();
  IdleGame& game = GetGame();
  const auto menus = game.scene->GetGameMenuController().As<GameMenuController>();
  ASSERT_TRUE(FollowTutorialUntilStep("match"));
  RunSeconds(1);
  EXPECT_FALSE(menus->GetCurrentMenu()->GetCloseButton()->IsInteractable());
  PressBack();
  EXPECT_TRUE(menus->IsMenuOpen());

  // The next lesson has already begun, but must not stop the back key from closing the menu.
  game.RestartTemplate();
  WaitForTutorial();
  ASSERT_TRUE(FollowTutorialUntilStep("league"));
  EXPECT_TRUE(tutorialPlayer_.TapOn("Skip"));
  GetGame().menus->OpenMenu("MatchMaking");
  GetGame().wallet->SetCurrency(100);
  RunSeconds(2);
  EXPECT_TRUE(GetTutorial().IsRunning());
  PressBack();
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
}

TEST_F(TutorialTest, TheNextLessonWaitsForTheWelcomePopup) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match", "homerun"});
  LeaveGameFor(7200);
  GetGame().wallet->SetCurrency(1000);
  RunSeconds(4);
  ASSERT_NE(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);
  EXPECT_EQ(GetStep(), "vendor_start");
  EXPECT_FALSE(Soak::TutorialPlayer::FindMaskHole());
  Press(GetScreen().offlineReward.collectButton);
  RunSeconds(2);
  EXPECT_EQ(GetStep(), "build");
  EXPECT_TRUE(Soak::TutorialPlayer::FindMaskHole());
}

TEST_F(TutorialTest, TheCoachWaitsUntilPopupsAreClosed) {
  Begin();
  ASSERT_TRUE(FollowTutorialUntilStep("look_swipe"));
  LeaveGameFor(3600);
  EXPECT_EQ(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);

  ASSERT_TRUE(FollowTutorialUntil([] { return !GetTutorial().IsRunning(); }));
  ASSERT_TRUE(GetGame().hud->GetMainScreen()->ShowPopup("News", nullptr, nullptr));
  RunSeconds(4);
  EXPECT_TRUE(GetTutorial().IsRunning());
  EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  Press(GetScreen().closeMenuButton);
  EXPECT_TRUE(FindPanel()->IsActiveInHierarchy());
}

TEST_F(TutorialTest, CoachDoesNotCoverTheButtonToPress) {
  Begin();
  const auto panel = FindPanel()->GetTransform().As<engine::RectTransform>();
  const auto coach = panel->GetSceneObject()->GetComponentInParent<TutorialCharacter>();
  const auto whole = coach->GetTransform().As<engine::RectTransform>();
  using DefaultPlace = TutorialCharacter::DefaultPlace;
  for (const DefaultPlace defaultPlace : {DefaultPlace::AboveButtons, DefaultPlace::ScreenBottom}) {
    for (const engine::Rectangle& place :
         {engine::Rectangle{300, 555, 400, 130}, engine::Rectangle{300, 200, 400, 130}}) {
      coach->KeepClearOf(place, defaultPlace);
      const float middle = whole->GetAnchoredPosition().y + panel->GetAnchoredPosition().y;
      const float half = panel->GetSizeDelta().y / 2;
      EXPECT_GE(middle - half, 0);
      EXPECT_TRUE(middle + half <= place.y || middle - half >= place.MaxY()) << middle;
    }
  }
  coach->KeepClearOf(std::nullopt, DefaultPlace::AboveButtons);
  EXPECT_EQ(whole->GetAnchoredPosition().y, 0);
  // In a menu, the coach moves down so that the things that the text describes stay visible.
  ASSERT_TRUE(FollowTutorialUntilStep("nine"));
  RunSeconds(1);
  EXPECT_LT(whole->GetAnchoredPosition().y, 0);
}

TEST_F(TutorialTest, CoachHidesWhileACardIsOpen) {
  Begin();
  ASSERT_TRUE(FollowTutorialUntilStep("nine"));
  const auto menu = GetGame()
                        .scene->GetGameMenuController()
                        .As<GameMenuController>()
                        ->GetCurrentMenu()
                        .As<TeamMenu>();
  menu->OpenCard();
  RunSeconds(1);
  EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  menu->GoBack();
  RunSeconds(1);
  EXPECT_TRUE(FindPanel()->IsActiveInHierarchy());

  // The coach also stays hidden while the menu closes with the card.
  menu->OpenCard();
  RunSeconds(1);
  menu->Close();
  RunSeconds(0.2);
  EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  EXPECT_EQ(GetStep(), "nine");
  RunSeconds(0.5);
  EXPECT_NE(GetStep(), "nine");
}

TEST_F(TutorialTest, TutorialActionsChangeTheGame) {
  Boot();
  IdleGame& game = GetGame();
  const auto arrow = engine::FindDescendant(*GetTutorial().GetSceneObject(), "Arrow");
  const auto timeScale = [] { return engine::GetService<engine::FrameTime>().timeScale; };
  struct Case {
    const char* type;
    const char* members;
    std::function<bool()> holds;
  };
  for (const Case& entry : std::vector<Case>{
           {"SetHitChance", R"({"SetHitChance100": true})",
            [&] { return game.matchSwitches->GetBatterHit100(); }},
           {"SetHitChance", "{}", [&] { return game.matchSwitches->GetBatterHit0(); }},
           {"SetHomeRun", "{}", [&] { return game.matchSwitches->GetBatterHomeRun(); }},
           {"ResetHitChance", "{}",
            [&] {
              return !game.matchSwitches->IsUsingDebugBatterHitChance() &&
                     !game.matchSwitches->GetBatterHomeRun();
            }},
           {"SetBall100", R"({"SetBall100": true})",
            [&] { return game.matchSwitches->GetBallChance100(); }},
           {"SetBall100", "{}", [&] { return game.matchSwitches->GetBallChance0(); }},
           {"ResetBallChance", "{}", [&] { return !game.matchSwitches->IsUsingDebugBallChance(); }},
           {"BlockAllBuildingTaps", R"({"blockAllBuildingTaps": true})",
            [&] { return !game.worldInput->AreBuildingTapsAllowed(); }},
           {"SetHUDInteractable", "{}", [&] { return !game.hud->CanTapHUD(); }},
           {"SetInputEnabled", "{}", [&] { return !game.worldInput->IsInputEnabled(); }},
           {"PauseGame", R"({"pauseGame": true})", [&] { return timeScale() == 0; }},
           {"PauseGame", "{}", [&] { return timeScale() == 1; }},
           {"SetArrowToBuilding", R"({"buildingToPointAt": "Area_Store_W1", "offset": [1, 0, 0]})",
            [&] {
              const auto store =
                  game.scene->GetBuildingsController()->GetBuildingById(AreaId::Area_Store_W1);
              return arrow->IsActiveSelf() &&
                     arrow->GetTransform()->GetPosition().x ==
                         store->GetBuildingObject()->GetTransform()->GetPosition().x + 1;
            }},
           {"SetArrowLocation", R"({"showArrowLocation": "Nowhere"})",
            [&] { return !arrow->IsActiveSelf(); }},
           {"ResetUpgrade", R"({"areaId": "Area_Stand_S", "upgradeId": "stand_seats_a1"})", [&] {
              return game.areaUpgrades->GetUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_a1") ==
                     1;
            }}}) {
    game.areaUpgrades->UpgradeMaxNoCost("stand_seats_a1", AreaId::Area_Stand_S, 0, 0);
    Make<TutorialAction>((std::string("TutorialAction") + entry.type).c_str(), entry.members)
        ->Execute(GetTutorial());
    EXPECT_TRUE(entry.holds()) << entry.type << entry.members;
  }
}

TEST_F(TutorialTest, TutorialConditionsRecogniseTheGamesState) {
  Boot();
  IdleGame& game = GetGame();
  const auto expect = [](const engine::Ref<TutorialCondition>& condition, bool holds) {
    EXPECT_EQ(condition->GetIsVerified(GetTutorial()), holds)
        << TypeOfObject(*condition).GetShortName();
  };
  const auto wait = Make<TutorialCondition>("TutorialConditionWait", "{}");
  expect(wait, false);
  engine::GetService<engine::FrameTime>().timeScale = 0;
  RunSeconds(2);
  expect(wait, false);
  engine::GetService<engine::FrameTime>().timeScale = 1;
  RunSeconds(1.2);
  expect(wait, true);

  const auto earned = Make<TutorialCondition>("TutorialConditionMoneyEarned", "{}");
  expect(earned, false);
  game.wallet->SetCurrency(game.wallet->GetCurrency() + 1);
  expect(earned, true);

  const auto played =
      Make<TutorialCondition>("TutorialConditionMatchesPlayed", R"({"matchesPlayed": 1})");
  expect(played, false);
  game.playedMatches->AddToMatchCount();
  expect(played, true);
  game.playedMatches->AddToMatchCount();
  expect(played, false);

  const auto leads = Make<TutorialCondition>("TutorialConditionHomeTeamLeads", "{}");
  const engine::Ref<HomeTeamManager> team =
      game.scene->GetFieldManager().As<FieldManager>()->GetHomeTeam();
  team->StartGame(TurnState::Batting);
  expect(leads, false);
  team->AddScore();
  expect(leads, true);
  // Only a run that is scored after Start counts.
  leads->Start();
  expect(leads, false);

  const auto clicked = Make<TutorialCondition>(
      "TutorialConditionButtonClicked", R"({"buttonClicked": "TeamButton", "numberOfTimes": 2})");
  const auto tapped = Make<TutorialCondition>("TutorialConditionTap", "{}");
  const auto opened = Make<TutorialCondition>("TutorialConditionWaitForMenuOpen", "{}");
  const auto closed = Make<TutorialCondition>("TutorialConditionWaitForMenuClose", "{}");
  game.hud->SetCanTapHUD(false);
  clicked->Start();
  tutorialPlayer_.TapOn("Bottom/Team");
  expect(clicked, false);
  expect(tapped, false);
  tutorialPlayer_.TapOn("Bottom/Team");
  expect(clicked, true);
  expect(closed, true);
  game.menus->OpenPanel("Info");
  expect(closed, false);
  expect(opened, false);
  RunSeconds(1);
  expect(opened, true);

  const auto forSale = Make<TutorialCondition>(
      "TutorialConditionForSale", R"({"areaId": "Area_Stand_S", "upgradeId": "stand_seats_b1"})");
  game.wallet->SetCurrency(1000);
  expect(forSale, true);
  // Players learn this in the first stadium, so the condition holds only there.
  game.worlds->SelectWorld(1);
  expect(forSale, false);
}

TEST_F(TutorialTest, MaskLeavesAHoleAndPointsAtIt) {
  StartEmptyScene();
  const auto canvas = engine::GetService<engine::Scenes>().CreateObject("Canvas");
  canvas->AddComponent<engine::RectTransform>();
  const auto ground = canvas->AddComponent<engine::Canvas>();
  const auto mask = engine::Instantiate(
      engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>("tutorial/mask"));
  const auto blocker = mask->GetComponent<UIBlocker>();
  const auto getPlace = [&mask](std::size_t part) {
    const auto element = mask->GetChild(part)->GetTransform().As<engine::RectTransform>();
    const glm::vec2 corner = element->GetAnchoredPosition();
    return engine::Rectangle::FromCorners(corner, corner + element->GetSizeDelta());
  };
  RunFrames(1);
  blocker->Show(ground, {100, 200, 50, 40}, {0, 0}, 0, BlockerPointer::Hand);
  EXPECT_EQ(getPlace(0), (engine::Rectangle{0, 0, 1080, 200}));
  EXPECT_EQ(getPlace(1), (engine::Rectangle{0, 240, 1080, 1680}));
  EXPECT_EQ(getPlace(2), (engine::Rectangle{0, 200, 100, 40}));
  EXPECT_EQ(getPlace(3), (engine::Rectangle{150, 200, 930, 40}));

  const auto button = engine::GetService<engine::Scenes>().CreateObject("Button");
  const auto element = button->AddComponent<engine::RectTransform>();
  button->SetParent(canvas, engine::KeepPose::Local);
  element->SetAnchorMin({0, 0});
  element->SetAnchorMax({0, 0});
  element->SetPivot({0, 0});
  element->SetSizeDelta({100, 80});
  TutorialFocus focus;
  focus.PointAt(blocker, element, ground, BlockerPointer::Arrow);
  const auto hand = mask->GetChild(5)->GetTransform().As<engine::RectTransform>();
  for (const auto& [place, tip, angle] :
       std::vector<std::tuple<glm::vec2, glm::vec2, float>>{{{100, 100}, {200, 185}, 135},
                                                            {{800, 100}, {805, 185}, 225},
                                                            {{100, 900}, {200, 905}, 45},
                                                            {{800, 900}, {805, 905}, 315}}) {
    element->SetAnchoredPosition(place);
    focus.Follow();
    EXPECT_EQ(hand->GetAnchoredPosition(), tip);
    EXPECT_NEAR(engine::EulerFromRotation(hand->GetRotation()).z, angle, 1e-2);
    EXPECT_EQ(getPlace(0).height, place.y);
  }
  // On a screen with twice the resolution, the places on the canvas stay the same.
  engine::Screen& screen = engine::GetService<engine::Screen>();
  screen.width *= 2;
  screen.height *= 2;
  ground->SetScaleFactor(2);
  RunFrames(1);
  focus.Follow();
  EXPECT_EQ(hand->GetAnchoredPosition(), glm::vec2(805, 905));
  EXPECT_EQ(getPlace(3).MaxX(), 1080);
  EXPECT_FALSE(mask->GetChild(5)->IsActiveSelf());
  for (const bool menuSlides : {true, false}) {
    focus.Follow(menuSlides);
    EXPECT_EQ(mask->IsActiveSelf(), !menuSlides);
  }
  EXPECT_EQ(focus.GetState(), TutorialFocus::State::Enabled);
  button->SetActive(false);
  EXPECT_EQ(focus.GetState(), TutorialFocus::State::Lost);
}

}  // namespace TutorialTests
}  // namespace Game
