#include <algorithm>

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
class PromptsTest : public tests::StadiumFixture {};

TEST_F(PromptsTest, RemindersFollowNotificationAndLanguageSettings) {
  Boot();
  IdleGame& game = GetGame();
  const auto& reminders = engine::GetService<DeviceNotifications>().scheduled;
  const auto getTitle = [&reminders] { return reminders.begin()->second.title; };
  ASSERT_EQ(reminders.size(), 3u);
  const std::string english = getTitle();
  Press(GetScreen().settingsButton);
  Press(GetScreen().notificationsButton);
  EXPECT_TRUE(reminders.empty());
  Press(GetScreen().notificationsButton);
  ASSERT_EQ(reminders.size(), 3u);
  game.settings->SetLanguage("fr");
  const std::string french = getTitle();
  EXPECT_NE(french, english);
  EXPECT_EQ(engine::Culture::GetCurrent().GetName(), "fr-US");
  EXPECT_EQ(engine::GetService<DeviceNotifications>().channels.back().name,
            game.Localise("spin_name", "notifications"));

  game.SetNotificationsEnabled(false);
  game.hud->GetMainScreen()->CloseAll();
  RunSeconds(1);
  game.RequestEnableNotifications("enable_notifications_title", "enable_construction_notifications",
                                  "enable_button");
  RunSeconds(1);
  Tap("Oui, volontiers");
  ASSERT_EQ(reminders.size(), 3u);
  EXPECT_EQ(getTitle(), french);
}

TEST_F(PromptsTest, SavesTheChosenUniform) {
  using namespace Brumbold::Analytics::Sdk;
  const auto open = [this] {
    const auto menu = GetGame().menus->OpenMenu("Info").As<InfoMenu>();
    menu->OpenUniformMenu();
    RunSeconds(1);
    return menu;
  };
  const auto countChanges = [] {
    return std::ranges::count_if(
        engine::GetService<GameAnalytics>().TakeEvents(), [](const Event& event) {
          const auto* const design = std::get_if<DesignEvent>(&event);
          return design != nullptr && design->id.find("Uniform") != std::string::npos;
        });
  };
  Boot();
  open()->ToggleSelected(3);
  EXPECT_EQ(countChanges(), 1);
  GetGame().SaveProgress();
  KillAndBoot();
  open();
  EXPECT_EQ(GetGame().customisation->GetCustomChosenUniform(), 3);
  EXPECT_EQ(countChanges(), 0);
}

TEST_F(PromptsTest, LoadsAnotherSaveOnlyIfThePlayerConfirms) {
  using Brumbold::TemplateSaveGameManager;
  Boot();
  for (const bool isTaken : {true, false}) {
    GetGame().wallet->SetCurrency(1e9);
    auto& saves = dynamic_cast<TemplateSaveGameManager&>(GetGame().GetSaveGameManager());
    engine::TypeOf<TemplateSaveGameManager>()
        .FindMember("DebugFakeLoad")
        ->Change(&saves, [](void* value) { *static_cast<bool*>(value) = true; });
    Press(GetScreen().loadGameNoButton);
    Press(isTaken ? GetScreen().saveGameLoadButton : GetScreen().saveGameOverwriteButton);
    RunSeconds(3);
    EXPECT_EQ(GetGame().wallet->GetCurrency() < 1e9, isTaken);
  }
}

TEST_F(PromptsTest, WarnsOnceIfTheGameCannotBeSaved) {
  Boot();
  const auto countMessages = [this](int minutes = 4) {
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
  };
  EXPECT_EQ(countMessages(), 0);
  for (int time = 0; time < 2; ++time) {
    FillDisk();
    EXPECT_EQ(countMessages(), 1);
    EXPECT_FALSE(TakeExceptions().empty());
    FreeDiskSpace();
    EXPECT_EQ(countMessages(), 0);
  }
  // If a single save fails, the player is not warned, because the next save stores everything.
  FillDisk();
  EXPECT_EQ(countMessages(1), 0);
  EXPECT_FALSE(TakeExceptions().empty());
  FreeDiskSpace();
  EXPECT_EQ(countMessages(), 0);
}

TEST_F(PromptsTest, WarnsOnceAboutADamagedSave) {
  const std::filesystem::path folder =
      engine::GetService<engine::ApplicationFacts>().persistentDataFolder;
  engine::WriteFileAtomically(folder / "preferences.json", engine::AsBytes("{ \"coins"));
  Boot();
  EXPECT_EQ(TakeExceptions().size(), 1u);
  EXPECT_TRUE(FindLabel("Damaged game"));
  Tap("Got it!");
  EXPECT_FALSE(FindLabel("Damaged game"));
  GetGame().SaveProgress();
  KillAndBoot();
  EXPECT_FALSE(FindLabel("Damaged game"));
}

TEST_F(PromptsTest, AsksForAReviewOnceIfNoCommunityExists) {
  Boot();
  LeaveGameFor(3600);
  IMainScreen& screen = *GetGame().hud->GetMainScreen();
  screen.CloseAll();
  clock_->Advance(engine::TimeSpan::FromSeconds(3 * 86400));
  RunSeconds(1);
  screen.CloseAll();
  RunSeconds(1);
  // There is no link to a community, so the game asks for a review instead.
  GetGame().CheckForSocialDialog();
  ASSERT_EQ(screen.GetCurrentMenuState(), MenuState::Review);
  screen.CloseAll();
  EXPECT_FALSE(screen.ShowReview()) << "The game must ask only once, whatever the answer.";

  screen.SetCurrentMenuState(MenuState::Review);
  Press(GetScreen().reviewButton);
  EXPECT_EQ(screen.GetCurrentMenuState(), MenuState::None);
  WatchVideo();
}

}  // namespace PromptsTests
}  // namespace Game
