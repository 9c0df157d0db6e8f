#include <gtest/gtest.h>

#include <map>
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
#include "game/club/cards.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/idle_keys.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/match_switches.h"
#include "game/idle/menus.h"
#include "game/idle/opponents.h"
#include "game/idle/played_matches.h"
#include "game/idle/sessions.h"
#include "game/idle/settings.h"
#include "game/idle/world_input.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/match/opponent_team_manager.h"
#include "game/match/player.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/cards/team_menu.h"
#include "game/menus/league/match_end_menu.h"
#include "game/menus/league/match_making_menu.h"
#include "game/program/touch_targets.h"
#include "game/rules/areas.h"
#include "game/rules/player_index.h"
#include "game/soak/tutorial_player.h"
#include "game/stadium/buildings/shop_building.h"
#include "game/tutorial/tutorial_controller.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace TutorialTests {

// Creates a condition or action of the tutorial, as a data file would.
template <typename Kind>
engine::Ref<Kind> Make(const char* type, const char* members) {
  const auto made = engine::CreateDataAsset(*engine::Type::Find(type)).As<Kind>();
  engine::JsonContext().ReadMembers(*made, engine::ParseJson(members));
  return made;
}

// Collects the tags that objects have, and the tags of the buttons that lessons refer to.
void CollectTags(const nlohmann::json& data, std::set<std::string>& objectTags,
                 std::set<std::string>& lessonTags) {
  for (const auto& [member, value] : data.items()) {
    if (member == "tag") {
      objectTags.insert(value);
    } else if (member == "focusOnButtonByTag" || member == "arrowOnTag" ||
               member == "buttonClicked") {
      lessonTags.insert(value);
    } else if (value.is_structured()) {
      CollectTags(value, objectTags, lessonTags);
    }
  }
}

// If a lesson points at a missing button, the game skips the lesson and counts it as completed. So
// only this test notices a wrong name.
TEST(LessonsTest, ButtonsNamedByLessonsExist) {
  std::set<std::string> objectTags;
  std::set<std::string> lessonTags;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("data")) {
    // Tables contain no objects.
    const bool isTable = entry.path().parent_path().filename() == "tables";
    if (entry.path().extension() == ".json" && !isTable) {
      CollectTags(nlohmann::json::parse(engine::ReadFileText(entry.path())), objectTags,
                  lessonTags);
    }
  }
  EXPECT_FALSE(lessonTags.empty());
  for (const std::string& tag : lessonTags) {
    EXPECT_TRUE(objectTags.contains(tag)) << "No object has the tag " << tag << ".";
  }
}

// Plays like a new player who does exactly what the tutorial asks for. The lessons (phases) and
// their steps (states) are in data/resources/tutorial/tutorial.json.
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
  // Returns the ID of the current step, or an empty string if no lesson is running.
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

  static bool IsMenuOpen() { return GetGame().scene->GetGameMenuController()->IsMenuOpen(); }

  // Returns the panel with the coach and the text.
  static engine::Ref<engine::SceneObject> FindPanel() {
    return engine::FindDescendant(
        *engine::GetService<engine::Scenes>().FindActiveObject("Tutorial"), "Screen/Coach/Panel");
  }
  void DoubleTapSkipButton() {
    engine::Input& input = engine::GetService<engine::Input>();
    engine::TouchEvent touch;
    touch.contact.position =
        glm::vec2(engine::FindDescendant(*FindPanel(), "Skip")->GetTransform()->GetPosition());
    for (const double time : {0.0, 0.25}) {
      touch.action = engine::TouchAction::Down;
      input.Queue(touch, time);
      touch.action = engine::TouchAction::Up;
      input.Queue(touch, time + 0.1);
    }
    RunSeconds(2);
  }
  // Waits until the tutorial has reached this step, without doing what the coach asks for. Returns
  // false if that takes too long.
  bool WaitForStep(const std::string& step, double maxSeconds, double frameTime = 0.05) {
    return RunUntil(maxSeconds, frameTime, [&step] { return GetStep() == step; });
  }
  // Does what the coach asks for, until the condition holds. Returns false if it doesn't hold after
  // many steps.
  bool FollowTutorialUntil(const std::function<bool()>& done) {
    constexpr int maxSteps = 150;
    for (int stepCount = 0; stepCount < maxSteps && !done(); ++stepCount) {
      tutorialPlayer_.DoCurrentStep(GetTutorial());
    }
    return done();
  }
  bool FollowTutorialUntilStep(const std::string& step) {
    return FollowTutorialUntil([&step] { return GetStep() == step; });
  }
  // Marks these lessons as complete, and skips the one that is running.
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
  // Some lessons only begin while the opponents bat.
  void LetHomeTeamField() { WaitForMatch()->GetHomeTeam()->StartGame(TurnState::Fielding); }
  void LetHomeTeamBatWithTwoOuts(const engine::Ref<FieldManager>& field) {
    field->ChangeTeams();
    ASSERT_TRUE(RunUntil(10, 0.05, [&field] { return field->IsHomeTeamBatting(); }));
    field->GetHomeTeam()->AddOuted();
    field->GetHomeTeam()->AddOuted();
  }
  void PlayMatch() {
    const auto field = WaitForMatch();
    // A match has one inning, so it ends when the home team has batted.
    field->GetHomeTeam()->StartGame(TurnState::Batting);
    field->ChangeTeams();
    EXPECT_TRUE(RunUntil(10, 0.05, [&field] { return !field->IsInGame(); }));
  }
  static void AddMatches(int count) {
    for (int match = 0; match < count; ++match) {
      GetGame().playedMatches->AddToMatchCount();
    }
  }
  // Fulfils the conditions of the lesson about vendors: the first match is over, the opponents bat
  // in the next one, and there is enough money for a vendor.
  void MakeVendorLessonDue() {
    AddMatches(2);
    LetHomeTeamField();
    GetGame().wallet->SetCurrency(1000);
  }
  // Starts another match. Lessons that hold the match begin only before the opponents' first out,
  // and only one of them in each match.
  void BeginNextMatch() {
    // The result of the last match may be open.
    GetGame().menus->CloseAllMenus();
    WaitForMatch()->StartNewGame();
    AddMatches(1);
    WaitForMatch();
  }
  // Hires a vendor, and starts a match as soon as the vendor has coins.
  void MakeCoinsLessonDue() {
    // Matches end in the meantime, so the lesson about the wheel would take the place of this one.
    CompletePhases({"wheel"});
    GetGame().areas->UnlockAreaNoCost("Area_Vendor_SA1");
    const auto takingsWait =
        Make<TutorialCondition>("TutorialConditionTakingsWait", R"({"areaId": "Area_Vendor_SA1"})");
    ASSERT_TRUE(
        RunUntil(180, 0.5, [&takingsWait] { return takingsWait->GetIsVerified(GetTutorial()); }));
    BeginNextMatch();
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

  // There is a short break between two lessons. After this many seconds, it is over.
  static constexpr double lessonBreak = 4;

  Soak::TutorialPlayer tutorialPlayer_{[this](double seconds) { RunSeconds(seconds); }};
};

TEST_F(TutorialTest, FollowingTheCoachLeadsToAMatch) {
  Begin();
  IdleGame& game = GetGame();
  ASSERT_TRUE(FollowTutorialUntil([] { return IsComplete("match") && !GetTutorial().IsRunning(); }))
      << GetStep();
  // The coach has asked for a new block of seats.
  EXPECT_EQ(game.areaUpgrades->GetUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_b1"), 1);
  // The player has started the match against the opponent whom they have found. The match that was
  // interrupted for it doesn't count.
  EXPECT_FALSE(game.opponents->IsChoosenOpponent());
  EXPECT_EQ(game.playedMatches->GetMatchCount(), 0);
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, FollowingTheCoachLeadsToAVendor) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match"});
  // The lesson doesn't interrupt the first match, even if the player has enough money for a vendor.
  game.wallet->SetCurrency(1000);
  RunSeconds(lessonBreak);
  EXPECT_FALSE(GetTutorial().IsRunning());
  MakeVendorLessonDue();
  ASSERT_TRUE(FollowTutorialUntil([] {
    return IsComplete("vendor") && !GetTutorial().IsRunning();
  })) << GetStep();
  EXPECT_TRUE(game.areas->GetAreaUnlocked(AreaId::Area_Vendor_SA1));
  RunSeconds(0.2);
  ExpectNothingBlocked();
  // The next lesson shows how to collect the vendor's coins, which need two minutes.
  RunSeconds(120);
  // Matches have ended in the meantime, so the lesson about the wheel would take the place of this
  // one.
  CompletePhases({"wheel"});
  BeginNextMatch();
  EXPECT_TRUE(FollowTutorialUntil([] { return IsComplete("coins"); })) << GetStep();
}

TEST_F(TutorialTest, ResumesWithTheUnfinishedLessonAfterARestart) {
  Begin();
  struct Restart {
    const char* lastStep;
    // The first step after the restart at which the player has something to do.
    const char* nextStep;
  };
  for (const auto& [lastStep, nextStep] :
       std::vector<Restart>{{"hello_tap", "hello_tap"},
                            {"seats", "stand"},
                            // The lesson about seats is complete once the player has bought some.
                            {"seats_back", "league"},
                            {"match", "league"}}) {
    ASSERT_TRUE(FollowTutorialUntilStep(lastStep))
        << "Expected step " << lastStep << ", but got " << GetStep();
    GetGame().RestartTemplate();
    WaitForTutorial();
    ASSERT_TRUE(FollowTutorialUntilStep(nextStep))
        << "Expected step " << nextStep << ", but got " << GetStep();
  }
  ASSERT_TRUE(
      FollowTutorialUntil([] { return IsComplete("match") && !GetTutorial().IsRunning(); }));
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, BackKeyDoesNotCloseTheMenuOfALesson) {
  Begin();
  ASSERT_TRUE(FollowTutorialUntilStep("seats"));
  // The tutorial's mask, which darkens the screen, blocks the taps that would close the menu. So
  // the back key must not close the menu either.
  PressBack();
  EXPECT_TRUE(IsMenuOpen());
}

TEST_F(TutorialTest, RestartsOrDropsStuckLessons) {
  Begin();
  IdleGame& game = GetGame();
  ASSERT_TRUE(FollowTutorialUntilStep("seats"));
  // A moment after its menu has been closed, or another one opened, the lesson starts again. Its
  // first step is "stand".
  game.menus->CloseAllMenus();
  RunSeconds(3);
  EXPECT_EQ(GetStep(), "stand");
  game.menus->OpenPanel("Info");
  RunSeconds(3);
  EXPECT_EQ(GetStep(), "stand");
  EXPECT_FALSE(IsMenuOpen());

  // If the player has too little money, the lesson is dropped.
  ASSERT_TRUE(FollowTutorialUntilStep("seats"));
  game.wallet->SetCurrency(1);
  RunSeconds(2);
  EXPECT_TRUE(IsComplete("seats"));
  EXPECT_FALSE(IsMenuOpen());
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, EachSkipEndsOneLesson) {
  Begin();
  IdleGame& game = GetGame();
  // This step ends with any touch. The same touch must not skip the next lesson, too.
  ASSERT_TRUE(FollowTutorialUntilStep("hello_tap"));
  EXPECT_TRUE(tutorialPlayer_.TapOn("Skip"));
  EXPECT_TRUE(IsComplete("welcome"));
  ASSERT_TRUE(FollowTutorialUntilStep("stand"));

  // A double tap skips only one lesson, and opens nothing behind the button.
  DoubleTapSkipButton();
  EXPECT_FALSE(IsMenuOpen());
  EXPECT_TRUE(IsComplete("seats"));
  EXPECT_EQ(GetStep(), "league");
  EXPECT_FALSE(IsComplete("match"));
  // Hits may have earned enough for a vendor. Their lesson would start at once.
  game.wallet->SetCurrency(1);
  DoubleTapSkipButton();
  EXPECT_FALSE(IsMenuOpen());
  EXPECT_TRUE(IsComplete("match"));
  EXPECT_FALSE(GetTutorial().IsRunning());
  ExpectNothingBlocked();

  // The lesson about a vendor's coins still comes, because no menu explains them.
  MakeCoinsLessonDue();
  ASSERT_TRUE(WaitForStep("coins", 20)) << GetStep();
  DoubleTapSkipButton();
  EXPECT_FALSE(IsMenuOpen());
  EXPECT_TRUE(IsComplete("coins"));
  // The other lessons are still to come.
  EXPECT_FALSE(GetTutorial().AllTutorialsDone());
}

TEST_F(TutorialTest, TapsThatNoLessonAsksForOpenNothing) {
  Begin();
  for (const char* const step : {"hello_tap", "stand"}) {
    ASSERT_TRUE(FollowTutorialUntilStep(step));
    TouchPlayer();
    EXPECT_FALSE(IsMenuOpen()) << step;
    Press(GetScreen().skillsButton);
    EXPECT_FALSE(IsMenuOpen()) << step;
  }

  // The player can still collect the money that a store has earned.
  IdleGame& game = GetGame();
  game.areas->UnlockAreaNoCost("Area_Store_W1");
  RunSeconds(245);
  const auto store = game.scene->GetBuildingsController()->GetBuildingById(AreaId::Area_Store_W1);
  const double takings = store.As<ShopBuilding>()->GetCurrentValue();
  EXPECT_TRUE(tutorialPlayer_.TapOn("Store_W1"));
  EXPECT_LT(store.As<ShopBuilding>()->GetCurrentValue(), takings);
  EXPECT_FALSE(IsMenuOpen());

  // Without a lesson, a tap on a team member opens a menu, but not in the second after a
  // collection.
  CompletePhases({"team", "match", "strikes", "power", "homerun"});
  GetTutorial().SkipCurrent();
  RunSeconds(1.1);
  TouchPlayer();
  EXPECT_TRUE(IsMenuOpen());
}

TEST_F(TutorialTest, ArrowPointsAtTheStandInAnyWindow) {
  Begin();
  engine::Screen& screen = engine::GetService<engine::Screen>();
  for (const auto& [width, height] :
       std::vector<std::pair<int, int>>{{720, 1600}, {1080, 1440}, {1920, 1080}}) {
    screen.width = width;
    screen.height = height;
    ASSERT_TRUE(FollowTutorialUntilStep("stand"));
    // Wait until the camera has moved to the stand.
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
  // This lesson asks the player to open a menu.
  ASSERT_TRUE(FollowTutorialUntilStep("stand"));
  // Wait until the car has arrived.
  RunSeconds(10);
  tapCar();
  EXPECT_FALSE(IsMenuOpen());
}

TEST_F(TutorialTest, SkipsALessonThePlayerHasJustDone) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "homerun"});
  // While a menu is open, the lesson about vendors starts, but the coach waits.
  game.menus->OpenPanel("Management");
  MakeVendorLessonDue();
  RunSeconds(lessonBreak);
  ASSERT_EQ(GetStep(), "vendor_start");
  // The player hires a vendor without the coach's help.
  game.areas->UnlockArea("Area_Vendor_SA1");
  game.menus->CloseAllMenus();
  RunSeconds(1);
  EXPECT_EQ(GetStep(), "");
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, RepeatsTheVendorLessonUntilAVendorIsHired) {
  Begin();
  IdleGame& game = GetGame();
  // Leave only this lesson, because the others would come up during the long waits below.
  CompletePhases({"welcome", "seats", "team", "match", "strikes", "homerun", "power", "wheel",
                  "club", "gems", "world", "tomorrow"});
  MakeVendorLessonDue();
  const auto lookAtOtherMenu = [&game, this] {
    ASSERT_TRUE(WaitForStep("build", 10)) << GetStep();
    // Vendors cannot be hired in the menu of a stand.
    game.menus->OpenPanel(AreaId::Area_Stand_S);
    RunSeconds(1);
    EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
    game.scene->GetGameMenuController()->CloseMenu();
  };
  lookAtOtherMenu();
  RunSeconds(lessonBreak);
  // The lesson does not come back at once, because the player may have other plans for the money.
  EXPECT_FALSE(GetTutorial().IsRunning());
  ExpectNothingBlocked();
  // The first pause lasts a minute.
  RunSeconds(60);
  BeginNextMatch();

  // After the second time, the lesson stays away for ten minutes.
  lookAtOtherMenu();
  // With long frames, the test takes less time.
  constexpr double longFrame = 0.5;
  RunSeconds(70, longFrame);
  EXPECT_FALSE(IsComplete("vendor"));
  EXPECT_FALSE(GetTutorial().IsRunning());
  RunSeconds(530, longFrame);
  BeginNextMatch();
  EXPECT_TRUE(WaitForStep("build", 10));
}

TEST_F(TutorialTest, PlayersWhoHaveTrainedOrSpunNeedNoLesson) {
  Begin();
  IdleGame& game = GetGame();
  game.skillPoints->SetSkillPoints(2);
  game.sessions->SetDailySpinCount(0);
  game.skills->Upgrade(game.teamSlots->GetPlayerInTeam(0), Skill::Player_Skill_Running_01);
  CompletePhases({"welcome", "seats", "match", "strikes", "homerun", "power", "vendor"});
  AddMatches(3);
  BeginNextMatch();
  // The first lesson that is left is the one about the club.
  EXPECT_TRUE(RunUntil(20, 0.05, [] { return GetTutorial().HasSpoken(); }));
  EXPECT_EQ(GetStep(), "club");
  EXPECT_TRUE(IsComplete("team"));
  // The player keeps the button of the wheel.
  EXPECT_TRUE(GetTutorial().IsButtonIntroduced(LessonButton::Spin));
}

TEST_F(TutorialTest, ButtonsAppearWithTheirLessons) {
  Begin();
  const std::map<LessonButton, std::string> lessons{{LessonButton::Spin, "wheel"},
                                                    {LessonButton::Gems, "gems"},
                                                    {LessonButton::Club, "club"},
                                                    {LessonButton::World, "world"}};
  CompletePhases(
      {"welcome", "seats", "team", "match", "strikes", "homerun", "power", "vendor", "tomorrow"});
  GetGame().wallet->SetHardCurrency(1);
  AddMatches(10);
  for (const auto& [button, lesson] : lessons) {
    EXPECT_FALSE(GetTutorial().IsButtonIntroduced(button)) << lesson;
  }
  EXPECT_FALSE(FindLabel("SPIN"));
  for (int count = 0; count < static_cast<int>(lessons.size()); ++count) {
    BeginNextMatch();
    ASSERT_TRUE(RunUntil(20, 0.05, [] { return GetTutorial().HasSpoken(); })) << count;
    EXPECT_TRUE(GetTutorial().IsButtonIntroduced(GetTutorial().GetCurrentPhase()->GetNewButton()));
    GetTutorial().SkipCurrent();
  }
  for (const auto& [button, lesson] : lessons) {
    EXPECT_TRUE(GetTutorial().IsButtonIntroduced(button)) << lesson;
  }
  EXPECT_TRUE(FindLabel("SPIN"));
}

TEST_F(TutorialTest, GamesOlderThanALessonKeepItsButton) {
  // The player has completed the first lesson, but the saved game doesn't know the others.
  Begin();
  Brumbold::SaveGameManager& save = GetGame().GetSaveGameManager();
  CompletePhases({"welcome"});
  save.DeleteKey("tutorial_phase_wheel");
  GetGame().RestartTemplate();
  WaitForTutorial();
  EXPECT_TRUE(GetTutorial().IsButtonIntroduced(LessonButton::Spin));
  // This game began with the lesson about the stadiums, so the button is still to come.
  EXPECT_FALSE(GetTutorial().IsButtonIntroduced(LessonButton::World));
}

TEST_F(TutorialTest, ExperiencedPlayersOfOlderGamesGetNoNewLessons) {
  Begin();
  CompletePhases({"welcome"});
  const auto openAsOlderGame = [this] {
    GetGame().GetSaveGameManager().DeleteKey("tutorial_phase_wheel");
    GetGame().RestartTemplate();
    WaitForTutorial();
  };
  AddMatches(3);
  openAsOlderGame();
  EXPECT_FALSE(IsComplete("strikes"));
  AddMatches(7);
  openAsOlderGame();
  EXPECT_TRUE(IsComplete("strikes"));
  EXPECT_TRUE(IsComplete("tomorrow"));
}

TEST_F(TutorialTest, CardsOfOlderGamesKeepTheirBoughtLevels) {
  Begin();
  CompletePhases({"welcome"});
  constexpr PlayerIndex card = PlayerIndex::Player_T1_Pitcher_1;
  constexpr Skill skill = Skill::Player_Skill_Pitching_01;
  constexpr int boughtLevels = 5;
  const int formerStart = GetGame().cards->GetPlayer(card)->formerStartingLevels.front();
  // The player has trained this card in two stadiums, before there was a lesson about the wheel.
  Brumbold::SaveGameManager& save = GetGame().GetSaveGameManager();
  for (const int world : {0, 1}) {
    save.SetInt(GetGame().keys->GetUpgradeLevelKey(skill, card, world, 0),
                formerStart + boughtLevels);
  }
  save.DeleteKey("tutorial_phase_wheel");
  // The second start must not raise the levels again.
  for (const char* start : {"first start", "second start"}) {
    GetGame().RestartTemplate();
    WaitForTutorial();
    const Skills& skills = *GetGame().skills;
    for (const int world : {0, 1}) {
      EXPECT_EQ(skills.GetUpgradeLevel(card, skill, world, 0),
                skills.GetUpgradeDefaultLevel(card, skill) + boughtLevels)
          << start << ", world " << world;
    }
    const auto field = GetGame().scene->GetFieldManager().As<FieldManager>();
    const auto& team = field->GetHomeTeam()->GetPlayers();
    const auto pitcher = std::ranges::find(team, card, &Player::GetPlayerIndex);
    ASSERT_NE(pitcher, team.end());
    EXPECT_EQ((*pitcher)->stats.GetPitching(),
              static_cast<float>(skills.GetSkillModifier(card, skill)))
        << "On the field, the pitcher must have the same level.";
  }
}

TEST_F(TutorialTest, TheFirstOpponentsMissAllPitchesAfterTheirFirstOut) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match"});
  const auto field = WaitForMatch();
  field->GetAwayTeam()->AddOuted();
  ASSERT_TRUE(WaitForStep("strikes_hit", 60)) << GetStep();
  const MatchSwitches& switches = *GetGame().matchSwitches;
  EXPECT_TRUE(switches.IsUsingDebugBatterHitChance());
  EXPECT_EQ(switches.GetDebugBatterHitChance(), 0);
  // The home team must not miss, too.
  field->ChangeTeams();
  ASSERT_TRUE(RunUntil(10, 0.05, [&field] { return field->IsHomeTeamBatting(); }));
  RunSeconds(0.2);
  EXPECT_FALSE(switches.IsUsingDebugBatterHitChance());
  EXPECT_FALSE(switches.IsUsingDebugBallChance());
}

TEST_F(TutorialTest, NobodyMissesOnPurposeWhileTheLessonWaitsBehindAMenu) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match"});
  WaitForMatch()->GetAwayTeam()->AddOuted();
  ASSERT_TRUE(WaitForStep("strikes", 60)) << GetStep();
  EXPECT_TRUE(GetGame().matchSwitches->IsUsingDebugBatterHitChance());
  GetGame().menus->OpenPanel("Management");
  RunSeconds(1);
  EXPECT_FALSE(GetGame().matchSwitches->IsUsingDebugBatterHitChance());
}

TEST_F(TutorialTest, TappingAVendorWithoutACoinDoesNotReplaceTheLesson) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match", "strikes", "homerun", "power", "wheel"});
  GetGame().areas->UnlockAreaNoCost("Area_Vendor_SA1");
  // The first coin comes after two minutes.
  RunSeconds(2);
  GetGame().worldInput->Tap(FindTouchTarget("Vendor_SA1/Built/Figure").position);
  RunSeconds(2);
  EXPECT_FALSE(GetGame().worldInput->HasCollected());
  EXPECT_FALSE(IsComplete("coins"));
}

TEST_F(TutorialTest, MenusAndNewMatchesCancelTheHomeRun) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "vendor"});
  const auto field = WaitForMatch();
  // Before the home team's last out, the lesson makes the batter hit a home run.
  LetHomeTeamBatWithTwoOuts(field);
  ASSERT_TRUE(WaitForStep("homerun_hit", 60)) << GetStep();
  EXPECT_TRUE(game.matchSwitches->GetBatterHomeRun());
  // The player would not see the home run behind a menu.
  game.menus->OpenPanel("Info");
  RunSeconds(1);
  EXPECT_FALSE(game.matchSwitches->GetBatterHomeRun());

  // The lesson starts again, but a new match begins before the home run.
  game.menus->CloseAllMenus();
  // Despite its name, this starts the next lesson that isn't complete: the same one.
  GetTutorial().GetNextPhase();
  ASSERT_TRUE(WaitForStep("homerun_hit", 60)) << GetStep();
  EXPECT_TRUE(game.matchSwitches->GetBatterHomeRun());
  field->StartNewGame();
  RunSeconds(0.2);
  EXPECT_EQ(GetStep(), "");
  EXPECT_FALSE(game.matchSwitches->GetBatterHomeRun());
  EXPECT_FALSE(game.matchSwitches->IsUsingDebugBatterHitChance());
  EXPECT_FALSE(game.matchSwitches->IsUsingDebugBallChance());
  // The player has not seen the home run yet.
  EXPECT_FALSE(IsComplete("homerun"));
}

TEST_F(TutorialTest, PowerUpLessonWaitsUntilThePitchIsOver) {
  Begin();
  IdleGame& game = GetGame();
  CompletePhases({"welcome", "seats", "team", "match", "homerun", "vendor", "coins", "club"});
  const auto field = WaitForMatch();
  // The popup keeps the lesson from starting before the pitch.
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

TEST_F(TutorialTest, PowerUpLessonReplacesAWaitingLesson) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match", "strikes", "power", "vendor"});
  LetHomeTeamBatWithTwoOuts(WaitForMatch());
  // This lesson waits until the next batter is at the plate.
  ASSERT_TRUE(WaitForStep("homerun_start", 60)) << GetStep();
  int endedLessonCount = 0;
  const auto lessonEnds =
      GetTutorial().OnPhaseEnded().Subscribe([&endedLessonCount] { ++endedLessonCount; });
  GetGame().GetSaveGameManager().SetInt("tutorial_phase_power", 0);
  EXPECT_TRUE(WaitForStep("power", 10)) << GetStep();
  EXPECT_EQ(endedLessonCount, 1);
  EXPECT_FALSE(IsComplete("homerun"));
}

TEST_F(TutorialTest, PowerUpLessonDarkensTheScreenForTenSecondsAtMost) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match", "strikes", "homerun", "vendor"});
  WaitForMatch()->ChangeTeams();
  ASSERT_TRUE(WaitForStep("power", 60)) << GetStep();
  RunSeconds(9);
  EXPECT_TRUE(Soak::TutorialPlayer::FindMaskHole());
  RunSeconds(2);
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, CoachSpeaksTheChosenLanguage) {
  Begin();
  ASSERT_TRUE(FollowTutorialUntilStep("stand"));
  GetGame().settings->SetLanguage("fr");
  EXPECT_EQ(FindPanel()->GetComponentInChildren<engine::TextGraphic>()->GetText(),
            GetGame().Localise("stand", "tutorial"));
  EXPECT_EQ(engine::FindDescendant(*FindPanel(), "Skip/Label")
                ->GetComponent<engine::TextGraphic>()
                ->GetText(),
            "Passer")
      << "The skip button isn't in French.";
}

TEST_F(TutorialTest, LessonsKeepTheMatchMenuOpenUntilAMatchStarts) {
  Begin();
  const auto menus = GetGame().scene->GetGameMenuController().As<GameMenuController>();
  ASSERT_TRUE(FollowTutorialUntilStep("match"));
  RunSeconds(1);
  EXPECT_FALSE(menus->GetCurrentMenu()->GetCloseButton()->IsInteractable());
  PressBack();
  EXPECT_TRUE(menus->IsMenuOpen());
  const auto menu = menus->GetCurrentMenu().As<MatchMakingMenu>();
  menu->MatchMake();
  menu->StartGameButton();
  RunSeconds(1);
  EXPECT_FALSE(menus->IsMenuOpen());
}

TEST_F(TutorialTest, TheNextLessonWaitsForTheWelcomePopup) {
  Begin();
  CompletePhases({"welcome", "seats", "team", "match", "homerun"});
  // When the player comes back, a popup shows what they have earned.
  LeaveGameFor(7200);
  // The lesson about vendors begins, but the coach waits.
  MakeVendorLessonDue();
  RunSeconds(lessonBreak);
  ASSERT_NE(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);
  EXPECT_EQ(GetStep(), "vendor_start");
  EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  Press(GetScreen().offlineReward.collectButton);
  // The coach also waits for the end of the play.
  EXPECT_TRUE(WaitForStep("build", 20)) << GetStep();
}

TEST_F(TutorialTest, TheCoachWaitsUntilPopupsAreClosed) {
  Begin();
  // While a lesson is running, no popup welcomes the player back.
  ASSERT_TRUE(FollowTutorialUntilStep("hello_tap"));
  LeaveGameFor(3600);
  EXPECT_EQ(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);

  // A popup between two lessons delays the coach.
  ASSERT_TRUE(FollowTutorialUntilStep("watch"));
  GetTutorial().SkipCurrent();
  ASSERT_TRUE(GetGame().hud->GetMainScreen()->ShowPopup("News", nullptr, nullptr));
  MakeVendorLessonDue();
  RunSeconds(lessonBreak);
  EXPECT_TRUE(GetTutorial().IsRunning());
  EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  Press(GetScreen().closeMenuButton);
  // The coach also waits for the end of the play.
  EXPECT_TRUE(RunUntil(20, 0.05, [] { return FindPanel()->IsActiveInHierarchy(); }));
}

TEST_F(TutorialTest, CoachDoesNotCoverTheButtonToPress) {
  Begin();
  const auto panel = FindPanel()->GetTransform().As<engine::RectTransform>();
  const auto coach = panel->GetSceneObject()->GetComponentInParent<TutorialCharacter>();
  const auto whole = coach->GetTransform().As<engine::RectTransform>();
  using DefaultPlace = TutorialCharacter::DefaultPlace;
  // The coach's usual place overlaps both buttons.
  constexpr engine::Rectangle upperButton{300, 555, 400, 130};
  constexpr engine::Rectangle lowerButton{300, 200, 400, 130};
  for (const DefaultPlace defaultPlace : {DefaultPlace::AboveButtons, DefaultPlace::ScreenBottom}) {
    for (const engine::Rectangle& button : {upperButton, lowerButton}) {
      coach->KeepClearOf(button, defaultPlace);
      const float centre = whole->GetAnchoredPosition().y + panel->GetAnchoredPosition().y;
      const float bottom = centre - panel->GetSizeDelta().y / 2;
      const float top = centre + panel->GetSizeDelta().y / 2;
      EXPECT_GE(bottom, 0) << "The coach is partly below the screen.";
      EXPECT_TRUE(top <= button.y || bottom >= button.MaxY())
          << "The coach at " << bottom << " covers the button at " << button.y << ".";
    }
  }
  // Without a button, the coach returns to the usual place.
  coach->KeepClearOf(std::nullopt, DefaultPlace::AboveButtons);
  EXPECT_EQ(whole->GetAnchoredPosition().y, 0);

  // In a menu, the coach moves down so that the things that the text describes stay visible.
  ASSERT_TRUE(FollowTutorialUntilStep("seats_back"));
  RunSeconds(1);
  EXPECT_LT(whole->GetAnchoredPosition().y, 0);
}

TEST_F(TutorialTest, CoachHidesWhileAnotherPageIsOpen) {
  Begin();
  // At this step, the coach describes the menu of a stand.
  ASSERT_TRUE(FollowTutorialUntilStep("seats_back"));
  RunSeconds(1);
  EXPECT_TRUE(FindPanel()->IsActiveInHierarchy());
  GetGame().menus->OpenPanel("Info");
  RunSeconds(1);
  EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  EXPECT_EQ(GetStep(), "seats_back");

  // The details of a card are part of the team's menu, but also hide what the coach describes.
  GetGame().menus->CloseAllMenus();
  RunSeconds(1);
  GetGame().menus->OpenPanel("TeamManagement");
  RunSeconds(1);
  const auto state = Make<TutorialState>("TutorialState", "{}");
  state->Setup(engine::Ref<TutorialController>(&GetTutorial()));
  state->Start();
  EXPECT_FALSE(state->IsInterrupted());
  GetTutorial().GetMenu().As<TeamMenu>()->OpenCard();
  EXPECT_TRUE(state->IsInterrupted());
}

TEST_F(TutorialTest, RemarksEndAfterFiveSecondsHoweverOftenThePlayerOpensMenus) {
  Begin();
  ASSERT_TRUE(FollowTutorialUntilStep("watch"));
  const Menus& menus = *GetGame().menus;
  for (int menuCount = 0; menuCount < 2; ++menuCount) {
    RunSeconds(2);
    EXPECT_EQ(GetStep(), "watch");
    GetGame().menus->OpenPanel("Info");
    // While the menu hides the coach, the time doesn't count.
    RunSeconds(10);
    ASSERT_TRUE(menus.IsAnythingOpen());
    GetGame().menus->CloseAllMenus();
  }
  // The player has seen the remark for 4 seconds.
  RunSeconds(2);
  EXPECT_NE(GetStep(), "watch");
}

TEST_F(TutorialTest, TapsReachTheParkThroughTheSpeechBubble) {
  Begin();
  const auto isBubbleTouchable = [] {
    const auto bubble = engine::FindDescendant(*FindPanel(), "Bubble");
    return bubble->GetComponent<engine::CanvasGroup>()->BlocksRaycasts();
  };
  // In a menu, a tap on the bubble must not press what is behind it.
  ASSERT_TRUE(FollowTutorialUntilStep("seats_back"));
  RunSeconds(1);
  EXPECT_TRUE(isBubbleTouchable());
  ASSERT_TRUE(FollowTutorialUntilStep("watch"));
  RunSeconds(1);
  EXPECT_FALSE(isBubbleTouchable());
}

TEST_F(TutorialTest, TutorialActionsChangeTheGame) {
  Boot();
  IdleGame& game = GetGame();
  // Switches that `members` leaves out are off.
  const auto execute = [](const char* type, const char* members) {
    Make<TutorialAction>(type, members)->Execute(GetTutorial());
  };

  // The match
  const MatchSwitches& match = *game.matchSwitches;
  execute("TutorialActionSetHitChance", R"({"SetHitChance100": true})");
  EXPECT_TRUE(match.GetBatterHit100());
  execute("TutorialActionSetHitChance", "{}");
  EXPECT_TRUE(match.GetBatterHit0());
  execute("TutorialActionSetHomeRun", "{}");
  EXPECT_TRUE(match.GetBatterHomeRun());
  execute("TutorialActionResetHitChance", "{}");
  EXPECT_FALSE(match.IsUsingDebugBatterHitChance());
  EXPECT_FALSE(match.GetBatterHomeRun());
  execute("TutorialActionSetBall100", R"({"SetBall100": true})");
  EXPECT_TRUE(match.GetBallChance100());
  execute("TutorialActionSetBall100", "{}");
  EXPECT_TRUE(match.GetBallChance0());
  execute("TutorialActionResetBallChance", "{}");
  EXPECT_FALSE(match.IsUsingDebugBallChance());

  // What the player can touch
  execute("TutorialActionBlockAllBuildingTaps", R"({"blockAllBuildingTaps": true})");
  EXPECT_FALSE(game.worldInput->AreBuildingTapsAllowed());
  execute("TutorialActionSetHUDInteractable", "{}");
  EXPECT_FALSE(game.hud->CanTapHUD());
  execute("TutorialActionSetInputEnabled", "{}");
  EXPECT_FALSE(game.worldInput->IsInputEnabled());

  // Game time
  const engine::FrameTime& time = engine::GetService<engine::FrameTime>();
  execute("TutorialActionPauseGame", R"({"pauseGame": true})");
  EXPECT_EQ(time.timeScale, 0);
  execute("TutorialActionPauseGame", "{}");
  EXPECT_EQ(time.timeScale, 1);

  // The arrow
  const auto arrow = engine::FindDescendant(*GetTutorial().GetSceneObject(), "Arrow");
  const auto store = game.scene->GetBuildingsController()->GetBuildingById(AreaId::Area_Store_W1);
  execute("TutorialActionSetArrowToBuilding",
          R"({"buildingToPointAt": "Area_Store_W1", "offset": [1, 0, 0]})");
  EXPECT_TRUE(arrow->IsActiveSelf());
  EXPECT_EQ(arrow->GetTransform()->GetPosition().x,
            store->GetBuildingObject()->GetTransform()->GetPosition().x + 1);
  execute("TutorialActionSetArrowLocation", R"({"showArrowLocation": "Nowhere"})");
  EXPECT_FALSE(arrow->IsActiveSelf());

  // Upgrades. New players start with one row of seats.
  game.areaUpgrades->UpgradeMaxNoCost("stand_seats_a1", AreaId::Area_Stand_S, 0, 0);
  execute("TutorialActionResetUpgrade",
          R"({"areaId": "Area_Stand_S", "upgradeId": "stand_seats_a1"})");
  EXPECT_EQ(game.areaUpgrades->GetUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_a1"), 1);
}

TEST_F(TutorialTest, TutorialConditionsRecogniseTheGamesState) {
  Boot();
  IdleGame& game = GetGame();
  const auto holds = [](const engine::Ref<TutorialCondition>& condition) {
    return condition->GetIsVerified(GetTutorial());
  };

  // Waits for a second, but not while the game is paused.
  const auto wait = Make<TutorialCondition>("TutorialConditionWait", "{}");
  EXPECT_FALSE(holds(wait));
  engine::GetService<engine::FrameTime>().timeScale = 0;
  RunSeconds(2);
  EXPECT_FALSE(holds(wait));
  engine::GetService<engine::FrameTime>().timeScale = 1;
  RunSeconds(1.2);
  EXPECT_TRUE(holds(wait));

  const auto earned = Make<TutorialCondition>("TutorialConditionMoneyEarned", "{}");
  EXPECT_FALSE(holds(earned));
  game.wallet->SetCurrency(game.wallet->GetCurrency() + 1);
  EXPECT_TRUE(holds(earned));

  // Only holds after exactly one match.
  const auto played =
      Make<TutorialCondition>("TutorialConditionMatchesPlayed", R"({"matchesPlayed": 1})");
  EXPECT_FALSE(holds(played));
  game.playedMatches->AddToMatchCount();
  EXPECT_TRUE(holds(played));
  game.playedMatches->AddToMatchCount();
  EXPECT_FALSE(holds(played));

  const auto playedOrMore = Make<TutorialCondition>("TutorialConditionMatchesPlayed",
                                                    R"({"matchesPlayed": 2, "orMore": true})");
  EXPECT_TRUE(holds(playedOrMore));
  game.playedMatches->AddToMatchCount();
  EXPECT_TRUE(holds(playedOrMore));

  const auto leads = Make<TutorialCondition>("TutorialConditionHomeTeamLeads", "{}");
  const engine::Ref<HomeTeamManager> team =
      game.scene->GetFieldManager().As<FieldManager>()->GetHomeTeam();
  team->StartGame(TurnState::Batting);
  EXPECT_FALSE(holds(leads));
  team->AddScore();
  EXPECT_TRUE(holds(leads));

  // The main screen's buttons open no menus now, but their clicks still count.
  const auto clickedTwice = Make<TutorialCondition>(
      "TutorialConditionButtonClicked", R"({"buttonClicked": "TeamButton", "numberOfTimes": 2})");
  const auto touched = Make<TutorialCondition>("TutorialConditionTap", "{}");
  game.hud->SetCanTapHUD(false);
  clickedTwice->Start();
  tutorialPlayer_.TapOn("Bottom/Team");
  EXPECT_FALSE(holds(clickedTwice));
  // Only a finger that is on the screen during the check counts.
  EXPECT_FALSE(holds(touched));
  tutorialPlayer_.TapOn("Bottom/Team");
  EXPECT_TRUE(holds(clickedTwice));

  // While a menu slides in, it is neither open nor closed.
  const auto opened = Make<TutorialCondition>("TutorialConditionWaitForMenuOpen", "{}");
  const auto closed = Make<TutorialCondition>("TutorialConditionWaitForMenuClose", "{}");
  EXPECT_TRUE(holds(closed));
  game.menus->OpenPanel("Info");
  EXPECT_FALSE(holds(closed));
  EXPECT_FALSE(holds(opened));
  RunSeconds(1);
  EXPECT_TRUE(holds(opened));

  const auto forSale = Make<TutorialCondition>(
      "TutorialConditionForSale", R"({"areaId": "Area_Stand_S", "upgradeId": "stand_seats_b1"})");
  game.wallet->SetCurrency(1000);
  EXPECT_TRUE(holds(forSale));
  // Players learn this in the first stadium, so the condition holds only there.
  game.worlds->SelectWorld(1);
  EXPECT_FALSE(holds(forSale));
}

// The size of the canvas that the mask covers.
constexpr float canvasWidth = 1080;
constexpr float canvasHeight = 1920;

class MaskTest : public tests::StadiumFixture {
 protected:
  MaskTest() {
    StartEmptyScene();
    const auto canvas = engine::GetService<engine::Scenes>().CreateObject("Canvas");
    canvas->AddComponent<engine::RectTransform>();
    canvas_ = canvas->AddComponent<engine::Canvas>();
    mask_ = engine::Instantiate(
        engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>("tutorial/mask"));
    blocker_ = mask_->GetComponent<UIBlocker>();
    RunFrames(1);
  }

  engine::Ref<engine::RectTransform> FindPart(const std::string& name) const {
    return engine::FindDescendant(*mask_, name)->GetTransform().As<engine::RectTransform>();
  }
  // Returns the place of one of the mask's four panels.
  engine::Rectangle GetPlace(const std::string& panel) const {
    const engine::Ref<engine::RectTransform> part = FindPart(panel);
    const glm::vec2 corner = part->GetAnchoredPosition();
    return engine::Rectangle::FromCorners(corner, corner + part->GetSizeDelta());
  }

  // Creates an element that the player could press.
  engine::Ref<engine::RectTransform> AddElement(const glm::vec2& size) const {
    const auto object = engine::GetService<engine::Scenes>().CreateObject("Element");
    const auto element = object->AddComponent<engine::RectTransform>();
    object->SetParent(canvas_->GetSceneObject(), engine::KeepPose::Local);
    element->SetAnchorMin({0, 0});
    element->SetAnchorMax({0, 0});
    element->SetPivot({0, 0});
    element->SetSizeDelta(size);
    return element;
  }

  engine::Ref<engine::Canvas> canvas_;
  engine::Ref<engine::SceneObject> mask_;
  engine::Ref<UIBlocker> blocker_;
};

TEST_F(MaskTest, CoversEverythingAroundTheHole) {
  constexpr engine::Rectangle hole{100, 200, 50, 40};
  constexpr glm::vec2 handPosition(0);
  constexpr float handRotation = 0;
  blocker_->Show(canvas_, hole, handPosition, handRotation, BlockerPointer::Hand);
  using engine::Rectangle;
  EXPECT_EQ(GetPlace("Below"), Rectangle::FromEdges(0, 0, canvasWidth, hole.y));
  EXPECT_EQ(GetPlace("Above"), Rectangle::FromEdges(0, hole.MaxY(), canvasWidth, canvasHeight));
  EXPECT_EQ(GetPlace("Left"), Rectangle::FromEdges(0, hole.y, hole.x, hole.MaxY()));
  EXPECT_EQ(GetPlace("Right"), Rectangle::FromEdges(hole.MaxX(), hole.y, canvasWidth, hole.MaxY()));
}

TEST_F(MaskTest, PointsAtTheElementFromTheSideWithMoreRoom) {
  constexpr glm::vec2 size(100, 80);
  const engine::Ref<engine::RectTransform> element = AddElement(size);
  TutorialFocus focus;
  focus.PointAt(blocker_, element, canvas_, BlockerPointer::Arrow);
  const engine::Ref<engine::RectTransform> arrow = FindPart("Arrow");
  EXPECT_TRUE(arrow->GetSceneObject()->IsActiveSelf());
  EXPECT_FALSE(FindPart("Hand")->GetSceneObject()->IsActiveSelf());
  struct Case {
    glm::vec2 lowerLeftCorner;
    // Where the arrow points: up to 5 units away from one of the element's corners.
    glm::vec2 tip;
    float angle;
  };
  constexpr float upLeft = 45;
  constexpr float downLeft = 135;
  constexpr float downRight = 225;
  constexpr float upRight = 315;
  for (const auto& [lowerLeftCorner, tip, angle] :
       std::vector<Case>{{{100, 100}, {200, 185}, downLeft},
                         {{800, 100}, {805, 185}, downRight},
                         {{100, 900}, {200, 905}, upLeft},
                         {{800, 900}, {805, 905}, upRight}}) {
    element->SetAnchoredPosition(lowerLeftCorner);
    focus.Follow();
    EXPECT_EQ(arrow->GetAnchoredPosition(), tip);
    EXPECT_NEAR(engine::EulerFromRotation(arrow->GetRotation()).z, angle, 1e-2);
    EXPECT_EQ(GetPlace("Below").height, lowerLeftCorner.y) << "The hole isn't at the element.";
  }
}

TEST_F(MaskTest, StaysInPlaceWhenTheResolutionDoubles) {
  const engine::Ref<engine::RectTransform> element = AddElement({100, 80});
  element->SetAnchoredPosition({800, 900});
  TutorialFocus focus;
  focus.PointAt(blocker_, element, canvas_, BlockerPointer::Arrow);
  const glm::vec2 tip = FindPart("Arrow")->GetAnchoredPosition();
  engine::Screen& screen = engine::GetService<engine::Screen>();
  screen.width *= 2;
  screen.height *= 2;
  canvas_->SetScaleFactor(2);
  RunFrames(1);
  focus.Follow();
  EXPECT_EQ(FindPart("Arrow")->GetAnchoredPosition(), tip);
  EXPECT_EQ(GetPlace("Right").MaxX(), canvasWidth) << "The mask must still cover the canvas.";
}

TEST_F(MaskTest, DisappearsWhileAMenuSlides) {
  TutorialFocus focus;
  focus.PointAt(blocker_, AddElement({100, 80}), canvas_, BlockerPointer::Arrow);
  for (const bool isMenuSliding : {true, false}) {
    focus.Follow(isMenuSliding);
    EXPECT_EQ(mask_->IsActiveSelf(), !isMenuSliding);
  }
}

TEST_F(MaskTest, LosesFocusWhenTheElementDisappears) {
  const engine::Ref<engine::RectTransform> element = AddElement({100, 80});
  TutorialFocus focus;
  focus.PointAt(blocker_, element, canvas_, BlockerPointer::Arrow);
  EXPECT_EQ(focus.GetState(), TutorialFocus::State::Enabled);
  element->GetSceneObject()->SetActive(false);
  EXPECT_EQ(focus.GetState(), TutorialFocus::State::Lost);
}

}  // namespace TutorialTests
}  // namespace Game
