/*
 * Checks how notifications get their IDs, when channels and callbacks may be registered, and how
 * reminders follow the player's visits and settings. A minimal game manager runs in a session of
 * the fixture, and the tests read the results from the DeviceNotifications service or from the
 * titles that this manager records. The calls follow a fixed order: set up the channels,
 * initialise the notification manager, then schedule the reminders. Pausing and resuming the
 * application stands for a new visit.
 */
#include "template/game/notifying_game_manager.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace NotificationsTests {

// Serves as its own localisation converter and returns each key unchanged, so the tests can
// compare titles and names with keys instead of translated text.
class GameManager final : public NotifyingGameManager,
                          public Brumbold::Localisation::ILocalisationConverter {
 public:
  ENGINE_BASES(GameManager, NotifyingGameManager);

  const std::string& GetLanguage() const override { return language_; }
  const std::string& GetLanguageCode() const override { return language_; }
  std::string ConvertLocalisationText(const std::string& key) const override { return key; }

  bool IsShowingReminderNotifications() const override { return true; }
  void ShowEnableNotificationsRequest(const std::string& title, const std::string&,
                                      const std::string&) override {
    // Records the request instead of asking the player. The other two texts are dropped, so tests
    // can check just the titles and their order.
    requestedTitles.push_back(title);
  }

  std::vector<std::string> requestedTitles;

 protected:
  Brumbold::SaveGameManager& GetSaveGameManager() override {
    // Needs a started session, because the result is dereferenced without a check.
    return *GetInitialiser().As<ITemplateInitialiser>()->GetSaveGameManager();
  }
  const Brumbold::Localisation::ILocalisationConverter& GetLocalisationConverter() override {
    return *this;
  }

 private:
  std::string language_ = "en";
};

class NotificationsTest : public tests::TemplateFixture {
 protected:
  // Leaves the notifications untouched, so that a test can decide when to set them up and
  // initialise them.
  GameManager& Start() {
    StartSession<tests::RecordingAnalyticsManager, GameManager>();
    return *initialiser_->GetManager<GameManager>();
  }
  // Also schedules the three reminders, which are due after 12, 24 and 48 hours.
  GameManager& StartWithReminders() {
    GameManager& game = Start();
    // This must come before the initialisation, which closes the registration of channels.
    game.SetupNotifications();
    game.InitialiseNotificationManager();
    game.ScheduleReminderNotifications();
    return game;
  }
  // The player leaves the game and returns to it.
  void Revisit() {
    application_.SetPaused(true);
    application_.SetPaused(false);
  }
  // Returns a reference to the service itself, so each call sees the current channels and
  // scheduled notifications.
  static DeviceNotifications& Device() { return engine::GetService<DeviceNotifications>(); }
};

// The IDs are hashes of the channels' names. If they changed, an update of the game could not
// replace or cancel the notifications that the old version has scheduled.
TEST(NotificationIdTest, IdsStayTheSameInAllVersions) {
  const struct {
    const char* channel;
    std::int32_t firstId;
  } cases[] = {{"reminder", 1080819712},
               {"offline", 1776615424},
               {"spin", 1420165120},
               {"construction", 1692205056}};
  for (const auto& [channel, firstId] : cases) {
    // The lower 16 bits of each expected value are zero and leave room for the notification's own
    // ID. For example, 1080819712 is 16492 * 65536.
    EXPECT_EQ(NotifyingGameManager::GetNotificationId(channel, std::uint16_t{0}), firstId);
  }
  // The notification's own ID occupies the lower 16 bits. A text is hashed first.
  constexpr std::int32_t firstSpinId = 1420165120;
  constexpr std::int32_t hashOfEmptyText = 371857150;
  // The largest own ID fills the lower half without carrying into the channel's half: 1420165120 +
  // 65535 = 1420230655.
  EXPECT_EQ(NotifyingGameManager::GetNotificationId("spin", std::uint16_t{0xFFFF}),
            firstSpinId + 0xFFFF);
  EXPECT_EQ(NotifyingGameManager::GetNotificationId("spin", ""),
            firstSpinId + (hashOfEmptyText & 0xFFFF));
}

TEST_F(NotificationsTest, ChannelsMustBeRegisteredBeforeTheInitialisation) {
  GameManager& game = Start();
  // Registers the channel of the reminders.
  game.SetupNotifications();
  game.InitialiseNotificationManager();
  // Stops the test if there is no channel, because front() needs a non-empty container.
  ASSERT_EQ(Device().channels.size(), 1u);
  EXPECT_EQ(Device().channels.front().name, "loc_notifications_reminder_name");
  EXPECT_THROW(game.RegisterNotificationChannel({.id = "late"}), engine::InvalidOperationError);
}

TEST_F(NotificationsTest, CallbacksRunAtTheInitialisationOrImmediatelyAfterIt) {
  GameManager& game = Start();
  int calls = 0;
  const auto countCall = [&calls] { ++calls; };
  game.WhenNotificationManagerInitialised(countCall);
  game.SetupNotifications();
  EXPECT_EQ(calls, 0);
  game.InitialiseNotificationManager();
  EXPECT_EQ(calls, 1);
  // The manager is already initialised, so the count rises from 1 to 2 within this call.
  game.WhenNotificationManagerInitialised(countCall);
  EXPECT_EQ(calls, 2);
}

TEST_F(NotificationsTest, EachVisitPostponesTheReminders) {
  // The three reminders are due 12, 24 and 48 hours after the last visit.
  StartWithReminders();
  ASSERT_EQ(Device().scheduled.size(), 3u);
  const std::int32_t firstId =
      NotifyingGameManager::GetNotificationId("reminder", std::uint16_t{0});
  // The reminder for 24 hours has the own ID 1, so its full ID is 1080819713.
  EXPECT_EQ(Device().scheduled.at(firstId + 1).title, "loc_notifications_reminder_24h_title");

  constexpr double secondsPerHour = 3600;
  PassTime(secondsPerHour);
  Revisit();
  EXPECT_EQ(Device().scheduled.size(), 3u) << "The old reminders should be replaced.";
  // A reminder left over from the first visit would be due in 11 hours, because one hour has
  // passed. The full 12 hours show that it was scheduled again.
  EXPECT_EQ(Device().scheduled.at(firstId).deliveryTime - clock_->GetLocalNow(),
            engine::TimeSpan::FromSeconds(12 * secondsPerHour));
}

TEST_F(NotificationsTest, RemindersAreOnlyScheduledWhileNotificationsAreEnabled) {
  GameManager& game = StartWithReminders();
  // Disabling also cancels the three reminders that are already scheduled, and the next visit must
  // not bring them back.
  game.SetNotificationsEnabled(false);
  EXPECT_FALSE(game.AreNotificationsEnabled());
  EXPECT_TRUE(Device().scheduled.empty());
  Revisit();
  EXPECT_TRUE(Device().scheduled.empty());
  game.SetNotificationsEnabled(true);
  Revisit();
  // Checked after a visit, so the test leaves open whether enabling alone would schedule the
  // reminders.
  EXPECT_EQ(Device().scheduled.size(), 3u);
}

TEST_F(NotificationsTest, AsksAtMostThreeTimesPerTitleToEnableNotifications) {
  GameManager& game = Start();
  EXPECT_FALSE(game.AreNotificationsDisabled());
  // This request is ignored and does not use up one of the three attempts for "spin", as the loop
  // below still gets all three.
  game.RequestEnableNotifications("spin", "", "");
  EXPECT_TRUE(game.requestedTitles.empty()) << "Notifications are already enabled.";

  game.SetNotificationsEnabled(false);
  for (const char* title : {"spin", "spin", "spin", "spin", "offline"}) {
    game.RequestEnableNotifications(title, "", "");
  }
  // The fourth "spin" is dropped, while "offline" has its own count and still gets through.
  EXPECT_EQ(game.requestedTitles, (std::vector<std::string>{"spin", "spin", "spin", "offline"}));
}

}  // namespace NotificationsTests
}  // namespace Template
