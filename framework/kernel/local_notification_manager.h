/*
 * Offers the interface of a manager for local notifications with no behaviour behind it, so
 * calling code needs no special case. LocalNotification drops its constructor arguments, and the
 * manager ignores every request. The two notification classes carry a title to their listeners.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>

#include "engine/text/time_span.h"
#include "framework/kernel/manager.h"

namespace Brumbold::LocalNotifications {

class LocalNotification {
 public:
  LocalNotification(engine::TimeSpan /*delay*/, std::int32_t /*notificationId*/,
                    const std::string& /*title*/, const std::string& /*text*/) {}
};

// A placeholder that shows no notifications. Games use template/game/game_notifications.h instead.
class LocalNotificationManager final : public Manager {
 public:
  ENGINE_BASES(LocalNotificationManager, Manager);

  bool IsEnabled() const { return false; }
  bool IsActivated() const { return false; }

  // Never calls onReady, and IsActivated stays false afterwards, so callers must not wait for
  // either.
  void Activate(const std::function<void()>& /*onReady*/) {}
  void ScheduleNotification(const LocalNotification& /*notification*/) {}
  void CancelNotification(std::int32_t /*notificationId*/) {}
  void CancelAllNotifications() {}
};

class NotificationLocalNotificationScheduled final
    : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationLocalNotificationScheduled(std::string title) : title(std::move(title)) {}
  // Constant, so that no listener can change the title for the listeners after it.
  const std::string title;
};

class NotificationLocalNotificationOpened final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationLocalNotificationOpened(std::string title) : title(std::move(title)) {}
  const std::string title;
};

}  // namespace Brumbold::LocalNotifications
