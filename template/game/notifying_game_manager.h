#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/kernel/manager.h"
#include "framework/persistence/tables/localisation_converter.h"
#include "template/game/game_notifications.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Template {

// The part of a game manager that tells the player of the game while it is closed. Channels are
// registered while the game starts; InitialiseNotificationManager ends that, and only then
// notifications are scheduled.
//
// All texts are given as keys of the "notifications" sheet.
class NotifyingGameManager : public Brumbold::Manager {
 public:
  ENGINE_BASES(NotifyingGameManager, Brumbold::Manager);

  static constexpr std::string_view notificationsEnabledKey =
      "BaseTemplateGameManager_NotificationsEnabled";
  static constexpr std::string_view enableNotificationsRequestCountKey =
      "BaseTemplateGameManager_EnableNotificationsRequestCount";
  static constexpr std::string_view scheduledReminderNotificationsKey =
      "BasicTemplateGameManager_ScheduledReminderNotifications";
  static constexpr std::string_view reminderNotificationChannel = "reminder";
  static constexpr int maximumEnableNotificationsRequestCount = 3;

  // Name and description are keys. Too early or too late it is an invalid-operation error.
  void RegisterNotificationChannel(NotificationChannel channel);
  void InitialiseNotificationManager();
  bool IsNotificationManagerInitialised() const { return notificationManagerInitialised_; }
  // Runs the action when notifications can be scheduled; never in a game without channels.
  void WhenNotificationManagerInitialised(std::function<void()> action);

  // The same in every run, so that what is scheduled again takes the place of the former one.
  static std::int32_t GetNotificationId(std::string_view channel, std::uint16_t id);
  static std::int32_t GetNotificationId(std::string_view channel, std::string_view id);

  struct ScheduledText {
    // Whether it stays scheduled when the player comes back before it is due.
    bool reschedule = false;
    std::string titleKey;
    std::string bodyKey;
    std::string smallIcon;
    std::string largeIcon;
  };
  // The id is a small number or a text.
  template <typename Id>
  void ScheduleNotification(const std::string& channel, const Id& id, engine::DateTime localTime,
                            const ScheduledText& text) {
    Schedule(channel, GetNotificationId(channel, id), localTime, text);
  }
  template <typename Id>
  void ScheduleNotification(const std::string& channel, const Id& id, double delaySeconds,
                            const ScheduledText& text) {
    Schedule(channel, GetNotificationId(channel, id), GetLocalTimeAfter(delaySeconds), text);
  }
  void CancelNotification(std::string_view channel, std::uint16_t id);
  // Takes away those that the device has shown, once notifications can be scheduled.
  void DismissDisplayedNotifications();

  // The player's choice together with the device's permission.
  virtual bool AreNotificationsEnabled();
  virtual void SetNotificationsEnabled(bool enabled);
  // Whether the player has chosen to have none.
  virtual bool AreNotificationsDisabled();

  // Asks the player to switch notifications on, a few times for each title and no more.
  void RequestEnableNotifications(const std::string& title, const std::string& body,
                                  const std::string& button);
  virtual void ShowEnableNotificationsRequest(const std::string& /*title*/,
                                              const std::string& /*body*/,
                                              const std::string& /*button*/) {}

  // Registers the game's channels. An override calls this one first.
  virtual void SetupNotifications();
  // Reminders bring the player back after some hours.
  virtual bool IsShowingReminderNotifications() const { return false; }
  // Counts from now, so that a player who comes back is reminded later. Takes away what is
  // scheduled while notifications are off, and does nothing before they are initialised.
  void ScheduleReminderNotifications();
  bool HasScheduledReminderNotifications();
  void SetScheduledReminderNotifications(bool scheduled);

  void OnInitialise() override;
  void OnPause(bool paused) override;

 protected:
  virtual Brumbold::SaveGameManager& GetSaveGameManager() = 0;
  virtual const Brumbold::Localisation::ILocalisationConverter& GetLocalisationConverter() = 0;
  virtual std::array<int, 3> GetReminderHours() const { return {12, 24, 48}; }

 private:
  GameNotificationsManager& GetGameNotificationsManager();
  std::string Localise(const std::string& key);
  static engine::DateTime GetLocalTimeAfter(double seconds);
  void Schedule(const std::string& channel, std::int32_t id, engine::DateTime localTime,
                const ScheduledText& text);

  // There while channels can be registered.
  std::optional<std::vector<NotificationChannel>> notificationChannelList_;
  std::vector<std::function<void()>> initialisedActions_;
  bool notificationManagerInitialised_ = false;
  engine::Ref<GameNotificationsManager> gameNotificationsManager_;
};

}  // namespace Template
