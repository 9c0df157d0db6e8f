#include <algorithm>

#include "engine/accounts/cloud_saves.h"
#include "engine/platform/files.h"
#include "engine/text/culture.h"
#include "engine/text/text.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "game/economy/wallet.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/hud.h"
#include "game/idle/menus.h"
#include "game/idle/settings.h"
#include "game/menus/stadium/info_menu.h"
#include "template/analytics/game_analytics_sdk.h"
#include "template/game/game_notifications.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace PromptsTests {

using Template::DeviceNotifications;

// Tests what the game asks and tells the player.
class PromptsTest : public tests::StadiumFixture {
 protected:
  static const auto& GetReminders() { return engine::GetService<DeviceNotifications>().scheduled; }
  static std::string GetReminderTitle() { return GetReminders().begin()->second.title; }

  // Lets the game run for some minutes. It saves once a minute. Returns how often it tells the
  // player that saving fails.
  int CountSaveWarningsInMinutes(int minutes) {
    int count = 0;
    for (int minute = 0; minute < minutes; ++minute) {
      clock_->Advance(engine::TimeSpan::FromSeconds(60));
      RunSeconds(1);
      if (FindLabel("Not saved!")) {
        ++count;
        Tap("Got it!");
      }
    }
    return count;
  }

  // Returns how often the player has chosen a uniform since the last call, according to the reports
  // that the game sends.
  static std::ptrdiff_t TakeUniformReportCount() {
    using namespace Brumbold::Analytics::Sdk;
    return std::ranges::count_if(
        engine::GetService<GameAnalytics>().TakeEvents(), [](const Event& event) {
          const auto* const design = std::get_if<DesignEvent>(&event);
          return design != nullptr && design->id.find("Uniform") != std::string::npos;
        });
  }
  engine::Ref<InfoMenu> OpenUniformMenu() {
    const auto menu = GetGame().menus->OpenMenu("Info").As<InfoMenu>();
    menu->OpenUniformMenu();
    RunSeconds(1);
    return menu;
  }

  // Lets the game offer to load another saved game, which is empty.
  static void OfferEmptySavedGame() {
    using Brumbold::TemplateSaveGameManager;
    auto& saves = dynamic_cast<TemplateSaveGameManager&>(GetGame().GetSaveGameManager());
    // This is an option of the debug menu.
    engine::TypeOf<TemplateSaveGameManager>()
        .FindMember("DebugFakeLoad")
        ->Change(&saves, [](void* value) { *static_cast<bool*>(value) = true; });
  }
};

// The game reminds the player three times to come back.
constexpr std::size_t reminderCount = 3;

TEST_F(PromptsTest, SettingSwitchesRemindersOffAndOn) {
  Boot();
  EXPECT_EQ(GetReminders().size(), reminderCount);
  Press(GetScreen().settingsButton);
  Press(GetScreen().notificationsButton);
  EXPECT_TRUE(GetReminders().empty());
  Press(GetScreen().notificationsButton);
  LeaveGameFor(1);
  EXPECT_EQ(GetReminders().size(), reminderCount);
}

TEST_F(PromptsTest, NotificationsFollowTheLanguage) {
  Boot();
  IdleGame& game = GetGame();
  const std::string englishTitle = GetReminderTitle();
  game.settings->SetLanguage("fr");
  // The game schedules its reminders anew whenever the player returns.
  LeaveGameFor(1);
  const std::string frenchTitle = GetReminderTitle();
  EXPECT_NE(frenchTitle, englishTitle);
  EXPECT_EQ(engine::Culture::GetCurrent().GetName(), "en-US")
      << "The form of numbers changes at the next start.";

  // The popup that asks the player to allow notifications is in French, too.
  game.SetNotificationsEnabled(false);
  ASSERT_TRUE(GetReminders().empty());
  game.RequestEnableNotifications("enable_notifications_title", "enable_construction_notifications",
                                  "enable_button");
  RunSeconds(1);
  Tap("Oui, volontiers");
  LeaveGameFor(1);
  ASSERT_EQ(GetReminders().size(), reminderCount);
  EXPECT_EQ(GetReminderTitle(), frenchTitle);
}

TEST_F(PromptsTest, SavesTheChosenUniformAndReportsItOnce) {
  constexpr int uniform = 3;
  Boot();
  OpenUniformMenu()->ToggleSelected(uniform);
  EXPECT_EQ(TakeUniformReportCount(), 1);
  GetGame().SaveProgress();
  KillAndBoot();
  OpenUniformMenu();
  EXPECT_EQ(GetGame().customisation->GetCustomChosenUniform(), uniform);
  EXPECT_EQ(TakeUniformReportCount(), 0) << "Opening the menu again is no new choice.";
}

TEST_F(PromptsTest, LoadsAnotherSaveOnlyIfThePlayerConfirms) {
  Boot();
  constexpr double currentMoney = 1e9;
  // The player first says no, and must then choose which of the two games to keep.
  const auto refuseAndPress = [this](const auto& button) {
    GetGame().wallet->SetCurrency(currentMoney);
    OfferEmptySavedGame();
    Press(GetScreen().loadGameNoButton);
    Press(button);
    // Wait until the game has restarted, in case it loads the other save.
    RunSeconds(3);
  };
  refuseAndPress(GetScreen().saveGameLoadButton);
  EXPECT_LT(GetGame().wallet->GetCurrency(), currentMoney) << "The empty save must be loaded.";
  refuseAndPress(GetScreen().saveGameOverwriteButton);
  EXPECT_GE(GetGame().wallet->GetCurrency(), currentMoney) << "The current game must go on.";
}

TEST_F(PromptsTest, OffersTheSaveFromTheCloudAgainIfTheRestartFails) {
  // A copy of the game's data without the scene that restarts the game.
  const std::filesystem::path data = folder_.GetPath() / "incomplete";
  std::filesystem::create_directory(data);
  std::filesystem::copy("data/scenes", data / "scenes", std::filesystem::copy_options::recursive);
  std::filesystem::remove(data / "scenes/Restart.json");
  std::filesystem::create_directory_symlink(std::filesystem::absolute("data/resources"),
                                            data / "resources");
  engine::GetService<engine::ApplicationFacts>().authoredDataFolder = data;
  engine::CloudSaves& cloud = engine::GetService<engine::CloudSaves>();
  cloud.SignIn({});
  cloud.Commit({"SaveGame", ""}, "Monday", engine::AsBytes(std::string_view(R"({"coins": 400})")),
               {});
  Boot();
  ASSERT_EQ(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::LoadGame);
  Press(GetScreen().loadGameYesButton);
  RunSeconds(3);
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The missing scene must be reported.";
  EXPECT_EQ(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::LoadGame);
}

TEST_F(PromptsTest, WarnsOnceIfTheGameCannotBeSaved) {
  Boot();
  // The game saves once a minute. It warns the player when two saves in a row have failed.
  EXPECT_EQ(CountSaveWarningsInMinutes(4), 0);
  // When the disk is full for the second time, the player is warned again.
  for (int time = 0; time < 2; ++time) {
    FillDisk();
    EXPECT_EQ(CountSaveWarningsInMinutes(4), 1);
    EXPECT_FALSE(TakeExceptions().empty()) << "The game must report the failed saves.";
    FreeDiskSpace();
    EXPECT_EQ(CountSaveWarningsInMinutes(4), 0);
  }
}

TEST_F(PromptsTest, DoesNotWarnIfASingleSaveFails) {
  Boot();
  FillDisk();
  // The game saves once a minute.
  EXPECT_EQ(CountSaveWarningsInMinutes(1), 0);
  EXPECT_FALSE(TakeExceptions().empty()) << "The save must have failed.";
  FreeDiskSpace();
  EXPECT_EQ(CountSaveWarningsInMinutes(4), 0) << "The next save stores everything.";
}

TEST_F(PromptsTest, WarnsOnceAboutADamagedSave) {
  const std::filesystem::path folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder;
  constexpr std::string_view incompleteJson = "{ \"coins";
  engine::WriteFileAtomically(folder / "preferences.json", engine::AsBytes(incompleteJson));
  Boot();
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The game must report the damaged file.";
  EXPECT_TRUE(FindLabel("Damaged game"));
  Tap("Got it!");
  EXPECT_FALSE(FindLabel("Damaged game"));
  GetGame().SaveProgress();
  KillAndBoot();
  EXPECT_FALSE(FindLabel("Damaged game"));
}

TEST_F(PromptsTest, AsksForAReviewUntilItsButtonIsPressedIfNoCommunityExists) {
  Boot();
  // The game doesn't ask for a review on the first two days.
  constexpr double secondsPerDay = 86400;
  LeaveGameFor(3 * secondsPerDay);
  IMainScreen& screen = *GetGame().hud->GetMainScreen();
  // Close the popup that welcomes the player back.
  screen.CloseAll();
  RunSeconds(1);
  // There is no link to a community, so the game asks for a review instead.
  GetGame().CheckForSocialDialog();
  ASSERT_EQ(screen.GetCurrentMenuState(), MenuState::Review);
  screen.CloseAll();
  EXPECT_TRUE(screen.ShowReview()) << "The player has not answered yet.";
  Press(GetScreen().reviewButton);
  EXPECT_FALSE(screen.ShowReview());
}

TEST_F(PromptsTest, ReviewButtonShowsTheStore) {
  Boot();
  IMainScreen& screen = *GetGame().hud->GetMainScreen();
  screen.SetCurrentMenuState(MenuState::Review);
  Press(GetScreen().reviewButton);
  EXPECT_EQ(screen.GetCurrentMenuState(), MenuState::None);
  EXPECT_TRUE(engine::GetService<engine::Scenes>().FindComponent<Template::StandInScreen>())
      << "The screen that stands in for the store must open.";
}

}  // namespace PromptsTests
}  // namespace Game
