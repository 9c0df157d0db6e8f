#pragma once

#include <string>
#include <utility>

#include "framework/kernel/manager.h"

namespace Brumbold::LocalNotifications {

// Is never ready: games tell of themselves through the device's notification service.
class LocalNotificationManager final : public Manager {
 public:
  ENGINE_BASES(LocalNotificationManager, Manager);

  bool IsEnabled() const { return false; }
  bool IsActivated() const { return false; }
};

class NotificationLocalNotificationScheduled final
    : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationLocalNotificationScheduled(std::string title) : title(std::move(title)) {}
  const std::string title;
};

class NotificationLocalNotificationOpened final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationLocalNotificationOpened(std::string title) : title(std::move(title)) {}
  const std::string title;
};

}  // namespace Brumbold::LocalNotifications
