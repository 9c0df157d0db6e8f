#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "engine/text/date_time.h"
#include "engine/type/enumeration.h"

// The device's local notifications as the game sees them.
namespace Template {

enum class NotificationStyle { None = 0, NoSound = 2, Default = 3, Popup = 4 };
ENGINE_ENUMERATION(NotificationStyle, None, NoSound, Default, Popup);

enum class NotificationPrivacy { Secret = -1, Private = 0, Public = 1 };
ENGINE_ENUMERATION(NotificationPrivacy, Secret, Private, Public);

// A kind of notification that the player can switch off by itself.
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
  // Milliseconds; empty for the device's own.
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
  // Whether it stays scheduled when the player comes back to the game before it is due.
  bool reschedule = false;
};

// What the device has to show later. A service; main thread only. Nothing is shown here: the
// notifications are kept until they are due.
class DeviceNotifications {
 public:
  // The player's permission.
  bool enabled = true;
  std::vector<NotificationChannel> channels;
  // By their ids.
  std::map<std::int32_t, Notification> scheduled;
};

// The game's access to them.
class GameNotificationsManager final : public engine::Component {
 public:
  ENGINE_BASES(GameNotificationsManager, engine::Component);

  void Initialise(std::vector<NotificationChannel> channels);
  bool IsInitialised() const { return initialised_; }

  bool AreNotificationsEnabled() const;
  void SetNotificationsEnabled(bool enabled);

  // Takes the place of one with the same id. Dropped while notifications are off.
  void Schedule(Notification notification);
  void Cancel(std::int32_t id);
  // Takes away what the device has shown already; what is still to come stays.
  void DismissAllDisplayed();

  void OnCreated() override;
  // The player is back: what was due has been seen, and what should not wait goes.
  void OnApplicationPause(bool paused) override;
  // A game that wants no notifications does not decide for the next one.
  void OnDestroyed() override;

 private:
  bool initialised_ = false;
  bool wereEnabledBefore_ = true;
};

}  // namespace Template
