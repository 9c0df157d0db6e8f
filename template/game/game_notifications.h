#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "engine/text/date_time.h"
#include "engine/type/enumeration.h"

// The game's access to the device's local notifications.
namespace Template {

enum class NotificationStyle { None = 0, NoSound = 2, Default = 3, Popup = 4 };
ENGINE_ENUMERATION(NotificationStyle, None, NoSound, Default, Popup);

enum class NotificationPrivacy { Secret = -1, Private = 0, Public = 1 };
ENGINE_ENUMERATION(NotificationPrivacy, Secret, Private, Public);

// A category of notifications. Some devices let the player switch off each category separately.
struct NotificationChannel {
  std::string id;
  std::string name;
  std::string description;
  NotificationStyle style = NotificationStyle::Popup;
  bool showsBadge = false;
  bool showLights = false;
  bool vibrates = false;
  bool highPriority = false;
  NotificationPrivacy privacy = NotificationPrivacy::Public;
  // In milliseconds. If empty, the device uses its default pattern.
  std::vector<std::int64_t> vibrationPattern;
};

struct Notification {
  std::int32_t id = 0;
  engine::DateTime deliveryTime{0, engine::DateTime::Kind::Local};
  std::string title;
  std::string body;
  std::string group;
  std::string smallIcon;
  std::string largeIcon;
  // Whether the notification stays scheduled if the player returns to the game before it is due.
  bool reschedule = false;
};

// A local replacement for the device's notification system. It only stores notifications until they
// are due, and never shows them. Main thread only.
class DeviceNotifications {
 public:
  // Whether the player allows notifications.
  bool enabled = true;
  std::vector<NotificationChannel> channels;
  // Keyed by notification ID.
  std::map<std::int32_t, Notification> scheduled;
};

// Schedules and cancels notifications on the device.
class GameNotificationsManager final : public engine::Component {
 public:
  ENGINE_BASES(GameNotificationsManager, engine::Component);

  void Initialise(std::vector<NotificationChannel> channels);
  bool IsInitialised() const { return initialised_; }

  bool AreNotificationsEnabled() const;
  void SetNotificationsEnabled(bool enabled);

  // Replaces a notification with the same ID. Does nothing while notifications are disabled.
  void Schedule(Notification notification);
  void Cancel(std::int32_t id);
  // Removes notifications that the device has already shown, but keeps those that are still
  // scheduled.
  void DismissAllDisplayed();

  void OnCreated() override;
  // When the player returns to the game, removes all notifications except those that are not due
  // yet and have `reschedule` set.
  void OnApplicationPause(bool paused) override;
  // Enables notifications again if SetNotificationsEnabled has disabled them, because the game may
  // restart with another saved game that allows them.
  void OnDestroyed() override;

 private:
  bool initialised_ = false;
  bool wereEnabledBefore_ = true;
};

}  // namespace Template
