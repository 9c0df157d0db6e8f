#include <gtest/gtest.h>

#include <algorithm>

#include "engine/maths/vectors.h"
#include "engine/platform/preference_store.h"
#include "engine/platform/screen.h"
#include "engine/text/text.h"
#include "engine/type/json_context.h"
#include "engine/ui/canvas_group.h"
#include "engine/world/video_clip.h"
#include "framework/base/locale.h"
#include "framework/persistence/tables/localisation_string.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_video_player.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_count_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/ui_data_storage_node_list.h"
#include "framework/ui/layout/rect_transform_extensions.h"
#include "framework/ui/widgets/brumbold_image.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "framework/utilities/device/haptic_feedback.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/economy/offline_pay.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/hud/floating_advert.h"
#include "game/hud/flying_sign.h"
#include "game/hud/main_menu_panel.h"
#include "game/hud/spin_wheel.h"
#include "game/idle/absence_tracker.h"
#include "game/idle/campaign.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/home_team.h"
#include "game/idle/hud.h"
#include "game/idle/opponents.h"
#include "game/idle/played_matches.h"
#include "game/idle/sessions.h"
#include "game/idle/settings.h"
#include "game/rules/areas.h"
#include "game/stadium/camera/debug_ua_camera_controller.h"
#include "template/configuration/runtime_configuration.h"
#include "template/game/game_notifications.h"
#include "template/widgets/bounce.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace MainScreenTests {

// In seconds.
constexpr int hour = 3600;
constexpr int day = 24 * hour;

class MainScreenTest : public tests::StadiumFixture {
 protected:
  static MainMenuPanel& GetPanel() {
    return dynamic_cast<MainMenuPanel&>(*GetGame().hud->GetMainScreen());
  }
  static const UiDataPanelIdleMainMenuSpin& GetWheel() { return *GetPanel().GetSpinData(); }
};

TEST_F(MainScreenTest, PaysForAbsenceOnceHoweverThePopupCloses) {
  Boot();
  IdleGame& game = GetGame();
  const double before = game.wallet->GetCurrency();
  const double reward = game.offlinePay->GetOfflineReward(hour);
  ASSERT_GT(reward, 0);

  // The player presses the collect button.
  LeaveGameFor(hour);
  ASSERT_EQ(game.hud->GetMainScreen()->GetCurrentMenuState(), MenuState::OfflineRewards1);
  EXPECT_EQ(game.wallet->GetCurrency(), before);
  Press(GetScreen().offlineReward.collectButton);
  EXPECT_DOUBLE_EQ(game.wallet->GetCurrency(), before + reward);
  EXPECT_EQ(game.hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);

  // The popup closes without the button.
  LeaveGameFor(hour);
  game.hud->GetMainScreen()->CloseAll();
  RunSeconds(1);
  EXPECT_DOUBLE_EQ(game.wallet->GetCurrency(), before + 2 * reward);
  EXPECT_DOUBLE_EQ(GetScreen().currencyText->GetTargetValue(), game.wallet->GetCurrency());

  // Short absences are paid without a popup.
  LeaveGameFor(60);
  EXPECT_EQ(game.hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);
  EXPECT_GT(game.wallet->GetCurrency(), before + 2 * reward);
}

TEST_F(MainScreenTest, CoinsFlyToThePurseAndAreReused) {
  Boot();
  Wallet& wallet = *GetGame().wallet;
  constexpr glm::vec3 kiosk(500, 900, 0);
  const auto purse = engine::GetService<engine::Scenes>()
                         .FindComponent<Template::UiBouncePopulator>()
                         ->GetTransform();
  EXPECT_EQ(purse->GetLocalScale().x, 1);
  wallet.AwardUICurrency(1, "stores", "kiosk", kiosk);
  EXPECT_TRUE(RunUntil(3, 0.02, [&purse] { return purse->GetLocalScale().x > 1.01f; }))
      << "The purse must bounce when the coin lands.";

  // However much the player earns, at most five coins fly. The second award reuses them.
  for (const double amount : {1000, 3}) {
    wallet.AwardUICurrency(amount, "stores", "kiosk", kiosk);
    wallet.AwardUIHardCurrency(1, "stores", "kiosk", kiosk);
    RunSeconds(4);
  }
  EXPECT_EQ(GetScreen().earnSoftCurrencyUiList->GetNodeList().size(), 5);
  EXPECT_EQ(GetScreen().earnHardCurrencyUiList->GetNodeList().size(), 1);
  for (const auto& sign : engine::GetService<engine::Scenes>().FindComponents<FlyingSign>()) {
    EXPECT_FALSE(sign->GetComponent<engine::Graphic>()->IsEnabled())
        << "Coins must disappear when they have landed.";
  }
}

TEST_F(MainScreenTest, SettingTheClockBackCostsNothing) {
  Boot();
  IdleGame& game = GetGame();
  game.skillPoints->SetSkillPoints(4);
  const double before = game.wallet->GetCurrency();
  application_.SetPaused(true);
  clock_->SetUtcNow(clock_->GetUtcNow() - engine::TimeSpan::FromSeconds(1000 * day));
  application_.SetPaused(false);
  RunSeconds(1);
  EXPECT_EQ(game.wallet->GetCurrency(), before);
  EXPECT_EQ(game.skillPoints->GetSkillPoints(), 4);
}

TEST_F(MainScreenTest, PaysForAbsencesWithASleepOrReboot) {
  Boot();
  IdleGame& game = GetGame();
  const double before = game.wallet->GetCurrency();
  const double reward = game.offlinePay->GetOfflineReward(hour);
  // The device goes to sleep without pausing the game first.
  clock_->Advance(engine::TimeSpan::FromSeconds(hour));
  RunSeconds(0.5);
  EXPECT_EQ(game.hud->GetMainScreen()->GetCurrentMenuState(), MenuState::OfflineRewards1);
  game.hud->GetMainScreen()->CloseAll();
  EXPECT_DOUBLE_EQ(game.wallet->GetCurrency(), before + reward);

  // The device reboots 500 seconds before the player comes back, so only the date tells how long
  // they were away.
  application_.SetPaused(true);
  clock_->SetUtcNow(clock_->GetUtcNow() + engine::TimeSpan::FromSeconds(hour - 500));
  clock_->Reboot();
  clock_->Advance(engine::TimeSpan::FromSeconds(500));
  application_.SetPaused(false);
  RunSeconds(0.5);
  game.hud->GetMainScreen()->CloseAll();
  EXPECT_DOUBLE_EQ(game.wallet->GetCurrency(), before + 2 * reward);
}

TEST_F(MainScreenTest, LeavingDuringLoadingContinuesTheAbsence) {
  Boot();
  GetGame().skillPoints->SetSkillPoints(0);
  // The player is away for three periods, and starts the game between them, but never long enough
  // for it to load.
  constexpr int firstPeriod = 600;
  constexpr int secondPeriod = 300;
  constexpr int thirdPeriod = 300;
  constexpr int absence = firstPeriod + secondPeriod + thirdPeriod;
  const double reward = GetGame().offlinePay->GetOfflineReward(absence);
  ASSERT_GT(reward, 0);
  // Boot would wait until the game has loaded.
  const auto startLoading = [this] {
    engine::GetService<TutorialOptions>().isEnabled = false;
    application_.Start("First");
    ASSERT_TRUE(RunUntil(5, 0.05, [] {
      return static_cast<bool>(engine::GetService<engine::Scenes>().FindComponent<IdleGame>());
    }));
    ASSERT_FALSE(GetGame().absenceTracker->HasComeOnline());
  };
  application_.SetPaused(true);
  KillApplication(firstPeriod);
  // The player closes the game while it loads.
  startLoading();
  application_.SetPaused(true);
  application_.Quit();
  KillApplication(secondPeriod);
  // The player puts the game into the background while it loads.
  startLoading();
  LeaveGameFor(thirdPeriod);
  // The game finishes loading.
  RunSeconds(8);
  EXPECT_DOUBLE_EQ(GetGame().wallet->GetDeferredCurrency(), reward);
  EXPECT_EQ(GetGame().skillPoints->GetSkillPoints(),
            absence / GetGame().skillPoints->SkillPointFrequency());
}

TEST_F(MainScreenTest, StartsWithADamagedSave) {
  engine::GetService<engine::PreferenceStore>().SetString("TemplateSaveGameManager_Contents", R"({
      "IdleGameManager_SoundEnabled": null, "IdleGameManager_Haptic": "x",
      "IdleGameManager_FirstLaunchDay": 99999999999, "IdleGameManager_SpinDay": [],
      "IdleGameManager_OfflineRealTime": null, "IdleGameManager_OfflineUptime": -1e308,
      "IdleGameManager_CampaignEndTime": null, "IdleGameManager_World": -7,
      "IdleGameManager_SoftCurrency_0": -1e308, "IdleGameManager_DeferredSoftCurrency_0": "NaN",
      "IdleGameManager_HardCurrency_0": -3, "IdleGameManager_SkillPoints_0": null,
      "BuildingData_0_Area_Stand_S": null, "tutorial_phase_seats": 99999999999,
      "IdleGameManager_HasTeamNameBeenSetup": true, "IdleGameManager_customTeamName_0": "   ",
      "IdleGameManager_ELORating_0": 2147483647, "IdleGameManager_TotalSessionCount": 2147483647,
      "IdleGameManager_HomeTeamPlayerPositionFielding_0_Player_T1_Pitcher_1": -1 })");
  Boot();
  IdleGame& game = GetGame();
  EXPECT_TRUE(game.absenceTracker->HasComeOnline());
  EXPECT_GE(game.wallet->GetCurrency(), 0);
  EXPECT_LT(game.wallet->GetCurrency(), 1000) << "Damaged values must not make the player rich.";
  EXPECT_EQ(game.wallet->GetHardCurrency(), 0);
  EXPECT_TRUE(game.homeTeam->GetHomeTeamName().starts_with("guest_"));
  // The saved rating and number of sessions are the largest integers. Raising them must not fail.
  game.league->SetELORating(game.league->GetELORating() + 20);
  const double before = game.wallet->GetCurrency();
  LeaveGameFor(hour);
  // The money is paid when the popup that welcomes the player back closes.
  game.hud->GetMainScreen()->CloseAll();
  EXPECT_GT(game.wallet->GetCurrency(), before) << "The player must still earn money.";
}

TEST_F(MainScreenTest, ShowsOnePopupAtATimeAndReportsItsCloseButton) {
  Boot();
  IMainScreen& screen = *GetGame().hud->GetMainScreen();
  int closed = 0;
  const auto count = [&closed] { ++closed; };
  ASSERT_TRUE(screen.ShowPopup("One", nullptr, count));
  EXPECT_FALSE(screen.ShowPopup("Two", nullptr, count));
  screen.CloseAll();
  EXPECT_EQ(closed, 0) << "The player hasn't pressed the close button.";
  ASSERT_TRUE(screen.ShowPopup("One", nullptr, count));
  Press(GetScreen().closeMenuButton);
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(screen.GetCurrentMenuState(), MenuState::None);
}

TEST_F(MainScreenTest, SettingsTakeEffectAndSurviveARestart) {
  Boot();
  IdleGame& game = GetGame();
  // Sound and vibration are on at first. Each press switches them.
  Press(GetScreen().soundButton);
  Press(GetScreen().hapticButton);
  EXPECT_FALSE(game.settings->IsSoundEnabled());
  EXPECT_TRUE(game.GetSoundMute().IsMuted());
  EXPECT_FALSE(game.settings->IsHapticEnabled());
  Press(GetScreen().soundButton);
  EXPECT_FALSE(game.GetSoundMute().IsMuted());

  game.settings->SetLanguage("fr");
  EXPECT_EQ(Brumbold::Locale::GetLanguage(), "fr");
  EXPECT_EQ(game.Localise("hud_team", "idle"), "ÉQUIPE");

  // The settings are still the same after a restart.
  Press(GetScreen().soundButton);
  GetGame().GetSaveGameManager().Save();
  KillAndBoot();
  EXPECT_TRUE(GetGame().GetSoundMute().IsMuted());
  EXPECT_FALSE(Brumbold::HapticFeedback::IsEnabled());
  EXPECT_EQ(GetGame().Localise("hud_team", "idle"), "ÉQUIPE");
}

TEST_F(MainScreenTest, HelpShowsTheMailAddress) {
  Boot();
  GetGame().GetRuntimeConfiguration()->supportEmail = "help@stadium.com";
  Press(GetScreen().supportButton);
  // Tap fails if the screen doesn't show the text.
  Tap(engine::Replace(GetGame().Localise("settings_mail", "idle"), "{0}", "help@stadium.com"));
}

TEST_F(MainScreenTest, BattingPositionFollowsTheChosenLanguage) {
  Boot();
  const auto& position = GetScreen().currentBatterBatPos->text;
  ASSERT_TRUE(RunUntil(60, 0.05, [&] { return position.IsAssigned(); }))
      << "A batter must come to bat within a minute.";
  const std::string english = position.GetValue()->GetKey();
  GetGame().settings->SetLanguage("fr");
  EXPECT_NE(position.GetValue()->GetKey(), english);
}

TEST_F(MainScreenTest, EachWorldHasItsOwnMoneySkillPointsAndTeamName) {
  Boot();
  IdleGame& game = GetGame();
  game.wallet->SetCurrency(500);
  game.skillPoints->SetSkillPoints(3);
  game.homeTeam->SetHomeTeamName("Foxes");
  game.homeTeam->SetHomeCustomUniform(3);
  game.worlds->SelectWorld(1);
  EXPECT_EQ(game.wallet->GetCurrency(), game.wallet->GetStartingCurrency(1));
  EXPECT_EQ(game.skillPoints->GetSkillPoints(), 0);
  // The new world uses the team's name and uniform until the player changes them there.
  EXPECT_EQ(game.homeTeam->GetHomeTeamName(), "Foxes");
  EXPECT_EQ(game.homeTeam->GetHomeCustomUniform(), 3);
  game.homeTeam->SetHomeTeamName("Larks");
  game.worlds->SelectWorld(0);
  EXPECT_EQ(game.wallet->GetCurrency(), 500);
  EXPECT_EQ(game.skillPoints->GetSkillPoints(), 3);
  EXPECT_EQ(game.homeTeam->GetHomeTeamName(), "Foxes");
}

TEST_F(MainScreenTest, HomeTeamAvoidsTheOpponentsUniform) {
  Boot();
  IdleGame& game = GetGame();
  constexpr int chosenUniform = static_cast<int>(TeamColours::Team4);
  constexpr int previousUniform = static_cast<int>(TeamColours::Team6);
  game.homeTeam->SetHomeCustomUniform(chosenUniform);
  game.homeTeam->SetHomePreviousCustomUniform(previousUniform);
  game.opponents->SetOpponentColours(TeamColours::Team3);
  EXPECT_EQ(game.customisation->GetCustomColours(), TeamColours::Team4);
  game.opponents->SetOpponentColours(TeamColours::Team4);
  EXPECT_EQ(game.customisation->GetCustomColours(), TeamColours::Team6);
  // The team also avoids the opponent's uniform if the player has only ever chosen one uniform.
  game.homeTeam->SetHomePreviousCustomUniform(chosenUniform);
  EXPECT_NE(game.customisation->GetCustomColours(), TeamColours::Team4);
}

TEST_F(MainScreenTest, AnAbsenceOfMoreThanAMinuteBeginsANewSession) {
  Boot();
  IdleGame& game = GetGame();
  constexpr int sessionTimeout = 60;
  // The count only rises when a further session begins, so it is 0 during the first one.
  LeaveGameFor(sessionTimeout - 1);
  EXPECT_EQ(game.sessions->GetTotalSessionCount(), 0);
  LeaveGameFor(sessionTimeout + 1);
  EXPECT_EQ(game.sessions->GetTotalSessionCount(), 1);
}

TEST_F(MainScreenTest, RenewsDailySpinsAtMidnight) {
  Boot();
  IdleGame& game = GetGame();
  // The player comes back 10 seconds before midnight.
  const std::int64_t ticksToday = clock_->GetLocalNow().GetTicks() % engine::TimeSpan::ticksPerDay;
  const double secondsToday = static_cast<double>(ticksToday) / engine::TimeSpan::ticksPerSecond;
  LeaveGameFor(day - secondsToday - 10);
  const auto& badge = GetWheel().badgeEnabled;
  game.sessions->SetDailySpinCount(0);
  RunSeconds(3);
  EXPECT_FALSE(badge->enabledSelf.GetValue());
  // Midnight passes while the game is running.
  RunSeconds(10);
  EXPECT_TRUE(badge->enabledSelf.GetValue());
  EXPECT_EQ(game.sessions->GetDailySpinCount(), game.tuning->GetGlobals()->spinsPerDay);
}

TEST_F(MainScreenTest, CampaignLastsAnHourPerVideoForUpToFourVideos) {
  Boot();
  IdleGame& game = GetGame();
  for (int video = 1; video <= 5; ++video) {
    game.campaign->ExtendCampaign();
    EXPECT_EQ(game.campaign->GetCampaignCount(), std::min(video, 4));
  }
  // Half an hour of the four hours is left. The campaign rounds it up to a whole hour.
  clock_->Advance(engine::TimeSpan::FromSeconds(3.5 * hour));
  game.campaign->UpdateCampaignOfflineTime();
  EXPECT_EQ(game.campaign->GetCampaignOfflineTime(), hour);
}

TEST_F(MainScreenTest, OffersLongerOfflinePayAfterALongAbsence) {
  Boot();
  IMainScreen& screen = *GetGame().hud->GetMainScreen();
  const auto isFloating = [] {
    const auto button =
        engine::GetService<engine::Scenes>().FindComponent<UiIdleRandomRewardAdvertPopulator>();
    return static_cast<bool>(button);
  };
  // The player is paid for the whole hour, so there is nothing to offer.
  LeaveGameFor(hour);
  screen.CloseAll();
  RunSeconds(1);
  EXPECT_FALSE(isFloating());

  // The player is only paid for a part of this absence.
  LeaveGameFor(10 * hour);
  EXPECT_FALSE(isFloating()) << "The floating offer must not appear before the popup is closed.";
  screen.CloseAll();
  RunSeconds(1);
  ASSERT_TRUE(isFloating());
  Press(GetScreen().bounceAdvertButton);
  EXPECT_EQ(screen.GetCurrentMenuState(), MenuState::Campaign);
  screen.CloseAll();
  // Give the offer time to fly off the screen.
  RunSeconds(30);
  EXPECT_FALSE(isFloating()) << "The floating offer must disappear after the player has opened it.";
}

TEST_F(MainScreenTest, FloatingOfferStaysVisibleInASmallerWindow) {
  Boot();
  // After a long absence, an offer flies around the screen.
  LeaveGameFor(10 * hour);
  GetGame().hud->GetMainScreen()->CloseAll();
  RunSeconds(5);
  engine::Screen& screen = engine::GetService<engine::Screen>();
  screen.width /= 4;
  screen.height /= 4;
  // Give the offer time to fly into the smaller window.
  RunSeconds(20);
  const auto button =
      engine::GetService<engine::Scenes>().FindComponent<UiIdleRandomRewardAdvertPopulator>();
  ASSERT_TRUE(button);
  const glm::vec2 place = Brumbold::Ui::RectTransformExtensions::GetScreenPosition(
      button->GetTransform().As<engine::RectTransform>(),
      button->GetSceneObject()->GetComponentInParent<engine::Canvas>());
  EXPECT_TRUE(
      engine::Rectangle(0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height))
          .Contains(place));
}

TEST_F(MainScreenTest, ReportsWhetherAPromotionWasShownOrAborted) {
  Boot();
  MainMenuPanel& screen = GetPanel();
  EXPECT_THROW(screen.ShowCrossPromotion(engine::Ref<engine::VideoClip>(), "", nullptr, nullptr),
               engine::ArgumentError)
      << "A promotion needs a video.";
  const auto clip = engine::CreateDataAsset<engine::VideoClip>();
  engine::JsonContext().ReadMembers(*clip, {{"length", 1}});
  int shown = 0;
  int aborted = 0;
  const engine::Subscription aborts =
      screen.CrossPromotionHasAborted().Subscribe([&aborted] { ++aborted; });
  const auto show = [&] {
    const auto onShown = [&shown] { ++shown; };
    screen.ShowCrossPromotion(clip, "", onShown, nullptr);
  };

  // The promotion is hidden after it was shown.
  show();
  RunSeconds(4);
  EXPECT_EQ(shown, 1);
  screen.HideCrossPromotion();
  RunSeconds(3);
  EXPECT_FALSE(GetScreen().crossPromotionVideoPlayer->videoClip.IsAssigned());
  EXPECT_EQ(aborted, 0);

  // The promotion is hidden while its video loads.
  show();
  EXPECT_FALSE(screen.IsCrossPromotionExpanded());
  EXPECT_TRUE(screen.IsCrossPromotionAssigned());
  screen.HideCrossPromotion();
  EXPECT_FALSE(screen.IsCrossPromotionAssigned());
  EXPECT_EQ(aborted, 1);
  RunSeconds(1);

  // The promotion is hidden just as it begins to open.
  show();
  EXPECT_TRUE(RunUntil(5, 0.05, [&screen] { return screen.IsCrossPromotionExpanded(); }));
  EXPECT_TRUE(screen.IsCrossPromotionAssigned());
  screen.HideCrossPromotion();
  EXPECT_FALSE(screen.IsCrossPromotionAssigned());
  EXPECT_EQ(aborted, 2);
  RunSeconds(1);
  EXPECT_EQ(shown, 1);

  // Aborted promotions don't keep the next one from being shown.
  show();
  RunSeconds(4);
  EXPECT_EQ(shown, 2);
}

TEST_F(MainScreenTest, ReminderTimesComeFromTheTuningData) {
  Boot();
  constexpr int hours = 5;
  GetGame().tuning->GetGlobals()->notification1THours = hours;
  // The game schedules the reminders again when the player comes back.
  LeaveGameFor(60);
  const auto& scheduled = engine::GetService<Template::DeviceNotifications>().scheduled;
  constexpr std::uint16_t firstReminder = 0;
  const auto reminder = scheduled.find(GetGame().GetNotificationId("reminder", firstReminder));
  ASSERT_NE(reminder, scheduled.end());
  const engine::TimeSpan delay = reminder->second.deliveryTime - clock_->GetLocalNow();
  // A second has passed since then.
  EXPECT_NEAR(delay.GetTotalSeconds(), hours * hour, 1.1);
  EXPECT_EQ(reminder->second.title, "loc_notifications_reminder_05h_title");
}

TEST_F(MainScreenTest, DebugCamerasShowTheHighestOfflineReward) {
  Boot();
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const auto debugCameras =
      scenes.FindComponents<DebugUACameraController>(engine::Inactive::Include).at(0);
  debugCameras->SetShowOfflineEarnings(true);
  RunSeconds(1);
  const std::string amount = Brumbold::Ui::UiTextFormat::ShortValue(
      GetGame().offlinePay->GetOfflineReward(GetGame().absenceTracker->GetOfflineMaximum()));
  EXPECT_NE(amount, "0");
  const auto text = debugCameras->GetSceneObject()->GetComponentInChildren<engine::TextGraphic>();
  ASSERT_TRUE(text);
  EXPECT_TRUE(text->GetText().ends_with(amount)) << text->GetText();
  debugCameras->SetShowOfflineEarnings(false);
  EXPECT_FALSE(text->GetSceneObject()->IsActiveInHierarchy());
}

TEST_F(MainScreenTest, TheScreenIsCoveredUntilTheLastCoverIsGone) {
  Boot();
  std::vector<bool> reports;
  const engine::Subscription covered = GetGame().hud->UiHasCoveredScreen().Subscribe(
      [&reports](bool isCovered) { reports.push_back(isCovered); });
  std::shared_ptr<void> first = GetGame().hud->SetScreenCovered();
  std::shared_ptr<void> second = GetGame().hud->SetScreenCovered();
  first.reset();
  EXPECT_EQ(reports, std::vector<bool>({true}));
  second.reset();
  EXPECT_EQ(reports, std::vector<bool>({true, false}));
}

TEST_F(MainScreenTest, WelcomePopupListsMatchesPlayedWhileAway) {
  Boot();
  GetGame().tuning->GetGameGlobals()->averageMatchTime = 4 * 60;
  // Long enough for two matches, but not for three. So the third match doesn't change the team's
  // rating.
  GetGame().playedMatches->eloChanges = {5, -8, 0};
  LeaveGameFor(11 * 60);
  // 5 - 8
  EXPECT_EQ(GetScreen().leaguePointsChangedOffline->text.GetValue()->GetKey(), "-3");
  EXPECT_NE(GetScreen().offlineGame2Info->text.GetValue()->GetKey(), "");
  EXPECT_EQ(GetScreen().offlineGame3Info->text.GetValue()->GetKey(), "");
  EXPECT_EQ(GetScreen().offlineLeaguePoints->text.GetValue()->GetKey(),
            std::to_string(GetGame().league->GetELORating()));
}

TEST_F(MainScreenTest, WheelPrizeWaitsUntilTheWelcomePopupCloses) {
  Boot();
  const IMainScreen& screen = GetPanel();
  const UiDataPanelIdleMainMenuSpin& wheel = GetWheel();
  // The player leaves while the wheel turns.
  Press(wheel.menuButton);
  Press(wheel.button);
  LeaveGameFor(hour);
  // Meanwhile, the wheel stops.
  RunSeconds(6);
  ASSERT_EQ(screen.GetCurrentMenuState(), MenuState::OfflineRewards1);
  Press(GetScreen().offlineReward.multiplierButton);
  WatchVideo();
  // The welcome popup now shows the multiplied reward.
  EXPECT_EQ(screen.GetCurrentMenuState(), MenuState::OfflineRewards2);
  Press(GetScreen().offlineReward.collectButton);
  ASSERT_EQ(screen.GetCurrentMenuState(), MenuState::Spin2) << "The wheel must show its prize now.";

  // The player leaves while the prize flies to the purse.
  wheel.collectButton->OnPressed(nullptr);
  RunSeconds(0.1);
  LeaveGameFor(hour);
  RunSeconds(1);
  EXPECT_EQ(screen.GetCurrentMenuState(), MenuState::OfflineRewards1)
      << "The wheel must not replace the welcome popup.";
}

TEST_F(MainScreenTest, SpinningWheelStaysCentredInAResizedWindow) {
  Boot();
  const UiDataPanelIdleMainMenuSpin& wheel = GetWheel();
  Press(wheel.menuButton);
  wheel.button->OnPressed(nullptr);
  RunSeconds(0.5);
  engine::Screen& screen = engine::GetService<engine::Screen>();
  std::swap(screen.width, screen.height);
  RunSeconds(0.5);
  const auto disc = engine::GetService<engine::Scenes>()
                        .FindComponent<Brumbold::Ui::UiTransformPopulator>()
                        ->GetTransform();
  EXPECT_NE(disc->GetLocalRotation(), engine::noRotation) << "The wheel must still be turning.";
  constexpr float onePixel = 1;
  EXPECT_LT(glm::length(disc->GetLocalPosition()), onePixel) << "The wheel must be centred.";
}

TEST_F(MainScreenTest, WheelShowsAllPrizesAndFlashesTheWonOne) {
  Boot();
  const UiDataPanelIdleMainMenuSpin& wheel = GetWheel();
  Press(wheel.menuButton);
  std::vector<engine::Ref<engine::CanvasGroup>> slices =
      engine::GetService<engine::Scenes>().FindComponents<engine::CanvasGroup>();
  std::erase_if(slices, [](const auto& group) { return group->GetName() != "Slice"; });
  const auto& prizes = GetGame().sessions->GetSpinList();
  ASSERT_EQ(slices.size(), prizes.size());
  const auto count = static_cast<float>(prizes.size());
  for (std::size_t index = 0; index < prizes.size(); ++index) {
    // Each slice consists of two images that mirror each other.
    const auto half =
        slices[index]->GetSceneObject()->GetComponentInChildren<Brumbold::Ui::BrumboldImage>();
    EXPECT_EQ(half->GetColour(), prizes[index]->backgroundColour);
    EXPECT_FLOAT_EQ(half->GetFillAmount(), 0.5f / count);
  }

  // When the wheel has stopped, the slice that has won flashes: it fades for a moment.
  wheel.button->OnPressed(nullptr);
  const auto isFaint = [](const auto& slice) { return slice->GetAlpha() < 0.6f; };
  ASSERT_TRUE(RunUntil(6, 0.05, [&] { return std::ranges::any_of(slices, isFaint); }));
  EXPECT_EQ(std::ranges::count_if(slices, isFaint), 1);
  const auto won = *std::ranges::find_if(slices, isFaint);
  const float halfSlice = 360 / count / 2;
  EXPECT_LT(engine::AngleBetween(won->GetTransform()->GetUp(), engine::upAxis), halfSlice)
      << "The slice that has won must be at the top, under the pointer.";
  RunSeconds(1);
  EXPECT_EQ(won->GetAlpha(), 1);
}

TEST(SpinWheelTest, ASegmentIsAsWideAsItsProbability) {
  // The random number 0 selects the first segment, and 1, 2 and 3 select the last one.
  const std::vector<int> probabilities = {1, 0, 3};
  EXPECT_EQ(SpinWheel::FindSegment(probabilities, 0), 0);
  EXPECT_EQ(SpinWheel::FindSegment(probabilities, 1), 2);
  EXPECT_EQ(SpinWheel::FindSegment(probabilities, 3), 2);
}

}  // namespace MainScreenTests
}  // namespace Game
