#include "template/game/notifying_game_manager.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace NotificationsTests {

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
    requests += title;
  }

  std::string requests;

 protected:
  Brumbold::SaveGameManager& GetSaveGameManager() override {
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
  GameManager& Start() {
    StartSession<tests::RecordingAnalyticsManager, GameManager>();
    return *initialiser_->GetManager<GameManager>();
  }
};

TEST_F(NotificationsTest, NotificationIdsStayTheSame) {
  const struct {
    const char* channel;
    std::int32_t id;
  } cases[] = {{"reminder", 1080819712},
               {"offline", 1776615424},
               {"spin", 1420165120},
               {"construction", 1692205056}};
  for (const auto& [channel, id] : cases) {
    EXPECT_EQ(NotifyingGameManager::GetNotificationId(channel, std::uint16_t{0}), id);
  }
  EXPECT_EQ(NotifyingGameManager::GetNotificationId("spin", std::uint16_t{0xFFFF}),
            1420165120 + 0xFFFF);
  EXPECT_EQ(NotifyingGameManager::GetNotificationId("spin", ""), 1420165120 + (371857150 & 0xFFFF));
}

TEST_F(NotificationsTest, RemindersAreScheduledFromTheLastVisit) {
  GameManager& game = Start();
  DeviceNotifications& device = engine::GetService<DeviceNotifications>();
  int started = 0;
  game.WhenNotificationManagerInitialised([&started] { ++started; });
  game.SetupNotifications();
  game.InitialiseNotificationManager();
  EXPECT_EQ(started, 1);
  EXPECT_EQ(device.channels.front().name, "loc_notifications_reminder_name");
  EXPECT_THROW(game.RegisterNotificationChannel({.id = "late"}), engine::InvalidOperationError);
  game.WhenNotificationManagerInitialised([&started] { ++started; });
  EXPECT_EQ(started, 2);

  game.ScheduleReminderNotifications();
  ASSERT_EQ(device.scheduled.size(), 3u);
  EXPECT_EQ(device.scheduled.at(1080819713).title, "loc_notifications_reminder_24h_title");
  PassTime(3600);
  application_.SetPaused(true);
  application_.SetPaused(false);
  EXPECT_EQ(device.scheduled.size(), 3u);
  EXPECT_EQ((device.scheduled.at(1080819712).deliveryTime - clock_->GetLocalNow()),
            engine::TimeSpan::FromSeconds(12 * 3600));

  game.SetNotificationsEnabled(false);
  EXPECT_TRUE(device.scheduled.empty());
  application_.SetPaused(true);
  application_.SetPaused(false);
  EXPECT_TRUE(device.scheduled.empty());
  EXPECT_FALSE(game.AreNotificationsEnabled());
  game.SetNotificationsEnabled(true);
  EXPECT_EQ(device.scheduled.size(), 3u);
}

TEST_F(NotificationsTest, AsksAtMostThreeTimesPerTitle) {
  GameManager& game = Start();
  EXPECT_FALSE(game.AreNotificationsDisabled());
  game.RequestEnableNotifications("a", "", "");
  EXPECT_EQ(game.requests, "");
  game.SetNotificationsEnabled(false);
  for (const char* title : {"a", "a", "a", "a", "b"}) {
    game.RequestEnableNotifications(title, "", "");
  }
  EXPECT_EQ(game.requests, "aaab");
}

}  // namespace NotificationsTests
}  // namespace Template
