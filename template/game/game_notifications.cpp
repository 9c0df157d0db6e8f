/*
 * Keeps the game's notifications in the shared DeviceNotifications service, so the list and the
 * enabled flag live outside the manager. Scheduling has an effect only while that flag is set, and
 * a return from a pause prunes the list.
 */
#include "template/game/game_notifications.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/type/type_builder.h"

namespace Template {

namespace {

DeviceNotifications& GetDeviceNotifications() {
  return engine::GetService<DeviceNotifications>();
}

}  // namespace

void GameNotificationsManager::OnCreated() {
  wereEnabledBefore_ = AreNotificationsEnabled();
}

void GameNotificationsManager::OnDestroyed() {
  // If notifications were already disabled in OnCreated, they stay as they are.
  if (wereEnabledBefore_) {
    GetDeviceNotifications().enabled = true;
  }
}

void GameNotificationsManager::Initialise(std::vector<NotificationChannel> channels) {
  GetDeviceNotifications().channels = std::move(channels);
  initialised_ = true;
}

bool GameNotificationsManager::AreNotificationsEnabled() const {
  return GetDeviceNotifications().enabled;
}

void GameNotificationsManager::SetNotificationsEnabled(bool enabled) {
  GetDeviceNotifications().enabled = enabled;
  if (!enabled) {
    // Enabling notifications later does not bring these back, so they must be scheduled again.
    GetDeviceNotifications().scheduled.clear();
  }
}

void GameNotificationsManager::Schedule(Notification notification) {
  if (GetDeviceNotifications().enabled) {
    const std::int32_t id = notification.id;
    GetDeviceNotifications().scheduled.insert_or_assign(id, std::move(notification));
  }
}

void GameNotificationsManager::Cancel(std::int32_t id) {
  GetDeviceNotifications().scheduled.erase(id);
}

void GameNotificationsManager::DismissAllDisplayed() {
  const engine::DateTime now = engine::GetService<engine::Clock>().GetLocalNow();
  // An entry due exactly now counts as shown: at 12:00, one for 12:00 goes and one for 12:01
  // stays.
  std::erase_if(GetDeviceNotifications().scheduled,
                [now](const auto& entry) { return entry.second.deliveryTime <= now; });
}

void GameNotificationsManager::OnApplicationPause(bool paused) {
  if (!paused) {
    DismissAllDisplayed();
    // Only entries that are due later are left here, so `reschedule` alone decides.
    std::erase_if(GetDeviceNotifications().scheduled,
                  [](const auto& entry) { return !entry.second.reschedule; });
  }
}

}  // namespace Template
