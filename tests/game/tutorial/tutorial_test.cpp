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
#include "engine/world/camera.h"
#include "framework/ui/data/selector_nodes.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/wallet.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/match_switches.h"
#include "game/idle/menus.h"
#include "game/idle/played_matches.h"
#include "game/idle/settings.h"
#include "game/idle/world_input.h"
#include "game/match/field_manager.h"
#include "game/match/home_team_manager.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/league/match_end_menu.h"
#include "game/menus/league/match_making_menu.h"
#include "game/rules/areas.h"
#include "game/soak/tutorial_player.h"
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

// If a lesson points at a missing button, the game shows nothing and goes on. So only this test
// notices a wrong name.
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
  // Waits until the tutorial has reached this step, without doing what the coach asks for. Returns
  // false if that takes too long.
  bool WaitForStep(const std::string& step, double maxSeconds, double frameTime = 0.05) {
    return RunUntil(maxSeconds, frameTime, [&step] { return GetStep() == step; });
  }
  // Does what the coach asks for, until the condition holds. Returns false if it doesn't hold after
  // many steps.
  bool FollowTutorialUntil(const std::function<bool()>& done) {
    constexpr int maxSteps = 400;
    for (int stepCount = 0; stepCount < maxSteps && !done(); ++stepCount) {
      tutorialPlayer_.DoCurrentStep(GetTutorial());
      if (!GetTutorial().IsRunning()) {
        // The next lesson starts when the player earns money, but not while the result of a match
        // is open.
        GetGame().menus->CloseAllMenus();
        GetGame().wallet->SetCurrency(GetGame().wallet->GetCurrency() + 1);
        // The lesson may take minutes to come. With long frames, the test takes less time.
        RunSeconds(1, 0.5);
      }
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
  void PlayMatch() {
    const auto field = WaitForMatch();
    // A match has one inning, so it ends when the home team has batted.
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

  // After this many seconds, the break between two lessons is over.
  static constexpr double lessonBreak = 3;

  Soak::TutorialPlayer tutorialPlayer_{[this](double seconds) { RunSeconds(seconds); }};
};

TEST_F(TutorialTest, FollowingTheCoachTeachesTheWholeGame) {
  Begin();
  const IdleGame& game = GetGame();
  ASSERT_TRUE(FollowTutorialUntil([] { return GetTutorial().AllTutorialsDone(); })) << GetStep();
  EXPECT_EQ(game.areaUpgrades->GetUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_b1"), 1);
  EXPECT_TRUE(game.areas->GetAreaUnlocked(AreaId::Area_Vendor_SA1));
  RunSeconds(0.2);
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, ResumesWithTheUnfinishedLessonAfterARestart) {
  Begin();
  struct Restart {
    const char* lastStep;
    // The first step after the restart at which the player has something to do.
    const char* nextStep;
  };
  for (const auto& [lastStep, nextStep] :
       std::vector<Restart>{{"seats", "stand"},
                            // The lesson about seats is complete once the player has bought some.
                            {"seats_back", "build"},
                            {"hire", "build"}}) {
    ASSERT_TRUE(FollowTutorialUntilStep(lastStep))
        << "Expected step " << lastStep << ", but got " << GetStep();
    GetGame().RestartTemplate();
    WaitForTutorial();
    ASSERT_TRUE(FollowTutorialUntilStep(nextStep))
        << "Expected step " << nextStep << ", but got " << GetStep();
  }
}

TEST_F(TutorialTest, OtherBuildingsDoNotReactWhileTheCoachAsksForTheStand) {
  Begin();
  const auto touchStore = [this] {
    const auto store =
        GetGame().scene->GetBuildingsController()->GetBuildingById(AreaId::Area_Store_W2);
    Touch(glm::vec2(engine::Camera::GetMain()->WorldToScreen(
        store->GetBuildingObject()->GetTransform()->GetPosition())));
  };
  ASSERT_TRUE(FollowTutorialUntilStep("stand"));
  touchStore();
  EXPECT_FALSE(IsMenuOpen());
  GetTutorial().SkipCurrent();
  RunSeconds(1);
  touchStore();
  EXPECT_TRUE(IsMenuOpen()) << "Without the lesson, the touch must open a menu.";
}

TEST_F(TutorialTest, BackKeyDoesNotCloseTheMenuOfALesson) {
  Begin();
  ASSERT_TRUE(FollowTutorialUntilStep("seats"));
  // The tutorial's mask, which darkens the screen, blocks the taps that would close the menu. So
  // the back key must not close the menu either.
  PressBack();
  EXPECT_TRUE(IsMenuOpen());
}

TEST_F(TutorialTest, DropsStuckLessons) {
  Begin();
  const IdleGame& game = GetGame();
  ASSERT_TRUE(FollowTutorialUntilStep("seats"));
  // The seats now cost more than the player has.
  game.wallet->SetCurrency(1);
  RunSeconds(2);
  EXPECT_TRUE(IsComplete("seats"));
  EXPECT_FALSE(IsMenuOpen());
  ExpectNothingBlocked();

  // The pitcher's icon disappears when the opponents have batted.
  CompletePhases({"vendor"});
  ASSERT_TRUE(WaitForStep("power", 60)) << GetStep();
  WaitForMatch()->ChangeTeams();
  RunSeconds(10);
  EXPECT_TRUE(IsComplete("power"));
  ExpectNothingBlocked();
}

TEST_F(TutorialTest, EachSkipEndsOneLesson) {
  Begin();
  const Wallet& wallet = *GetGame().wallet;
  for (const auto& [phase, step] :
       std::vector<std::pair<const char*, const char*>>{{"seats", "stand"}, {"vendor", "build"}}) {
    ASSERT_TRUE(WaitForStep(step, 10)) << GetStep();
    // Wait until the coach has appeared.
    RunSeconds(1);
    EXPECT_TRUE(tutorialPlayer_.TapOn("Skip"));
    EXPECT_TRUE(IsComplete(phase));
    ExpectNothingBlocked();
    // The next lesson comes with the next change of the balance.
    EXPECT_EQ(GetStep(), "");
    GetGame().wallet->SetCurrency(wallet.GetCurrency() + 1);
  }
  EXPECT_FALSE(GetTutorial().AllTutorialsDone());
}

TEST_F(TutorialTest, OffersDoNotOpenWhileALessonHidesTheButtons) {
  Begin();
  const auto car = GetInvestorCar();
  car->Appear();
  ASSERT_TRUE(FollowTutorialUntilStep("stand"));
  // Wait until the car has arrived.
  RunSeconds(10);
  const auto place = engine::FindDescendant(*car->GetSceneObject(), "Tap");
  EXPECT_TRUE(place->IsActiveInHierarchy());
  GetGame().worldInput->Tap(
      glm::vec2(engine::Camera::GetMain()->WorldToScreen(place->GetTransform()->GetPosition())));
  RunSeconds(1);
  EXPECT_FALSE(IsMenuOpen());
}

TEST_F(TutorialTest, MatchResultsWaitForTheEndOfALesson) {
  Begin();
  ASSERT_TRUE(FollowTutorialUntilStep("build"));
  PlayMatch();
  RunSeconds(5);
  EXPECT_FALSE(IsMenuOpen());
  GetTutorial().SkipCurrent();
  RunSeconds(1);
  const auto menus = GetGame().scene->GetGameMenuController().As<GameMenuController>();
  EXPECT_TRUE(menus->GetCurrentMenu().As<MatchEndMenu>());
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
  ASSERT_TRUE(FollowTutorialUntilStep("stand"));
  const auto menu = GetGame().menus->OpenMenu("MatchMaking").As<MatchMakingMenu>();
  RunSeconds(1);
  PressBack();
  EXPECT_TRUE(menus->IsMenuOpen());
  menu->MatchMake();
  menu->StartGameButton();
  RunSeconds(1);
  EXPECT_FALSE(menus->IsMenuOpen());
}

TEST_F(TutorialTest, TheNextLessonWaitsForTheWelcomePopup) {
  Begin();
  GetTutorial().SkipCurrent();
  // When the player comes back, a popup shows what they have earned.
  LeaveGameFor(7200);
  RunSeconds(lessonBreak);
  ASSERT_NE(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);
  EXPECT_FALSE(GetTutorial().IsRunning());
  Press(GetScreen().offlineReward.collectButton);
  EXPECT_TRUE(WaitForStep("build", 10));
}

TEST_F(TutorialTest, TheNextLessonWaitsForThePrivacyPanel) {
  Begin();
  GetTutorial().SkipCurrent();
  GetGame().ShowGdprSettings(nullptr);
  RunSeconds(1);
  ASSERT_TRUE(GetGame().IsShowingGdpr());
  // The next lesson comes with the next change of the balance.
  GetGame().wallet->SetCurrency(1000);
  RunSeconds(lessonBreak);
  EXPECT_FALSE(GetTutorial().IsRunning());
}

TEST_F(TutorialTest, TheCoachWaitsUntilPopupsAreClosed) {
  Begin();
  // While a lesson is running, no popup welcomes the player back.
  ASSERT_TRUE(FollowTutorialUntilStep("stand"));
  LeaveGameFor(3600);
  EXPECT_EQ(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);

  // A popup between two lessons delays the next one.
  GetTutorial().SkipCurrent();
  ASSERT_TRUE(GetGame().hud->GetMainScreen()->ShowPopup("News", nullptr, nullptr));
  GetGame().wallet->SetCurrency(1000);
  RunSeconds(lessonBreak);
  EXPECT_FALSE(GetTutorial().IsRunning());
  Press(GetScreen().closeMenuButton);
  EXPECT_TRUE(WaitForStep("build", 10));
}

TEST_F(TutorialTest, TheCoachPointsAtNoButtonThatAPopupCovers) {
  Begin();
  GetTutorial().SkipCurrent();
  // The next lesson starts when the player earns money.
  GetGame().wallet->SetCurrency(1000);
  ASSERT_TRUE(WaitForStep("vendor_start", 10));
  ASSERT_TRUE(GetGame().hud->GetMainScreen()->ShowPopup("News", nullptr, nullptr));
  RunSeconds(3);
  EXPECT_EQ(GetStep(), "vendor_start");
  Press(GetScreen().closeMenuButton);
  EXPECT_TRUE(WaitForStep("build", 10));
}

TEST_F(TutorialTest, CoachDoesNotCoverTheButtonToPress) {
  Begin();
  const auto panel = FindPanel()->GetTransform().As<engine::RectTransform>();
  const auto coach = panel->GetSceneObject()->GetComponentInParent<TutorialCharacter>();
  const auto whole = coach->GetTransform().As<engine::RectTransform>();
  // The coach's usual place overlaps both buttons.
  constexpr engine::Rectangle upperButton{300, 555, 400, 130};
  constexpr engine::Rectangle lowerButton{300, 200, 400, 130};
  for (const engine::Rectangle& button : {upperButton, lowerButton}) {
    coach->KeepClearOf(button);
    const float centre = whole->GetAnchoredPosition().y + panel->GetAnchoredPosition().y;
    const float bottom = centre - panel->GetSizeDelta().y / 2;
    const float top = centre + panel->GetSizeDelta().y / 2;
    EXPECT_GE(bottom, 0) << "The coach is partly below the screen.";
    EXPECT_TRUE(top <= button.y || bottom >= button.MaxY())
        << "The coach at " << bottom << " covers the button at " << button.y << ".";
  }
  // Without a button, the coach returns to the usual place.
  coach->KeepClearOf(std::nullopt);
  EXPECT_EQ(whole->GetAnchoredPosition().y, 0);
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
  focus.PointAt(blocker_, element, element, canvas_, BlockerPointer::Arrow);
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
       std::vector<Case>{{{100, 100}, {200, 105}, downLeft},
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
  focus.PointAt(blocker_, element, element, canvas_, BlockerPointer::Arrow);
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

TEST_F(MaskTest, LosesFocusWhenTheElementDisappears) {
  const engine::Ref<engine::RectTransform> element = AddElement({100, 80});
  TutorialFocus focus;
  focus.PointAt(blocker_, element, element, canvas_, BlockerPointer::Arrow);
  EXPECT_EQ(focus.GetState(), TutorialFocus::State::Enabled);
  element->GetSceneObject()->SetActive(false);
  EXPECT_EQ(focus.GetState(), TutorialFocus::State::Lost);
}

}  // namespace TutorialTests
}  // namespace Game
