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

// The part of a game manager that sends the player notifications while the game is closed. First
// register the channels, then call InitialiseNotificationManager, then schedule notifications.
//
// All texts are translation keys from the sheet "notifications".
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

  // The channel's name and description are translation keys. Throws InvalidOperationError before
  // OnInitialise and after InitialiseNotificationManager.
  void RegisterNotificationChannel(NotificationChannel channel);
  void InitialiseNotificationManager();
  bool IsNotificationManagerInitialised() const { return notificationManagerInitialised_; }
  // Runs the callback as soon as notifications can be scheduled. In a game without notification
  // channels, the callback is never run.
  void WhenNotificationManagerInitialised(std::function<void()> action);

  // IDs are the same in every run, so that scheduling a notification again replaces the old one.
  static std::int32_t GetNotificationId(std::string_view channel, std::uint16_t id);
  static std::int32_t GetNotificationId(std::string_view channel, std::string_view id);

  struct NotificationContent {
    // Whether the notification stays scheduled if the player returns to the game before it is due.
    bool reschedule = false;
    std::string titleKey;
    std::string bodyKey;
    std::string smallIcon;
    std::string largeIcon;
  };
  // The ID is a std::uint16_t or a string.
  template <typename Id>
  void ScheduleNotification(const std::string& channel, const Id& id, engine::DateTime localTime,
                            const NotificationContent& text) {
    Schedule(channel, GetNotificationId(channel, id), localTime, text);
  }
  template <typename Id>
  void ScheduleNotification(const std::string& channel, const Id& id, double delaySeconds,
                            const NotificationContent& text) {
    Schedule(channel, GetNotificationId(channel, id), GetLocalTimeAfter(delaySeconds), text);
  }
  void CancelNotification(std::string_view channel, std::uint16_t id);
  // Removes the notifications that the device has already shown. If the notification manager has
  // not been initialised yet, they are removed when it is.
  void DismissDisplayedNotifications();

  // Whether both the player and the device allow notifications.
  virtual bool AreNotificationsEnabled();
  virtual void SetNotificationsEnabled(bool enabled);
  // Whether the player has turned notifications off in the game.
  virtual bool AreNotificationsDisabled();

  // Shows a message that asks the player to enable notifications. A message with the same title is
  // only shown a few times.
  void RequestEnableNotifications(const std::string& title, const std::string& body,
                                  const std::string& button);
  virtual void ShowEnableNotificationsRequest(const std::string& /*title*/,
                                              const std::string& /*body*/,
                                              const std::string& /*button*/) {}

  // Registers the game's notification channels. An override must first call the function that it
  // overrides.
  virtual void SetupNotifications();
  // Whether to send reminders some hours after the player has left.
  virtual bool IsShowingReminderNotifications() const { return false; }
  // Schedules the reminders, with delays that start now. This postpones reminders that are already
  // scheduled. If notifications are disabled, cancels the reminders instead. Does nothing before
  // InitialiseNotificationManager.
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
                const NotificationContent& text);

  // Only set while channels can be registered, from OnInitialise to InitialiseNotificationManager.
  std::optional<std::vector<NotificationChannel>> notificationChannelList_;
  std::vector<std::function<void()>> initialisedActions_;
  bool notificationManagerInitialised_ = false;
  engine::Ref<GameNotificationsManager> gameNotificationsManager_;
};

}  // namespace Template
