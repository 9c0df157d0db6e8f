/*
 * Collects notification channels while a scene is set up, hands them over to a
 * GameNotificationsManager, and then schedules, cancels and dismisses notifications through it.
 * The optional notificationChannelList_ doubles as state: while it holds a list, channels can be
 * registered and callbacks are queued, and a successful InitialiseNotificationManager removes it
 * and runs the queue. Scheduling translates the texts and uses IDs computed from hashes, so that a
 * later run can address the same notification. The player's choice and the number of requests
 * shown are kept in the saved game.
 */
#include "template/game/notifying_game_manager.h"

#include <unordered_map>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/scene/scenes.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_containers.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/persistence/tables/localisation_helper.h"

namespace Template {

namespace {

constexpr double secondsPerHour = 3600;

// Don't change this function. It creates the notification IDs, and notifications from earlier
// versions may still be scheduled. It hashes the characters at even and odd positions separately.
std::uint32_t ComputeStableHash(std::string_view text) {
  // The hash works on UTF-16 code units, not bytes, so a character outside the basic plane counts
  // as two units and changes both hashes.
  const std::u16string units = engine::ToUtf16(text);
  // Ignore everything after the first NUL character.
  const std::size_t length = std::min(units.find(u'\0'), units.size());
  std::array<std::uint32_t, 2> hashes = {5381, 5381};
  for (std::size_t index = 0; index < length; ++index) {
    std::uint32_t& hash = hashes[index % 2];
    // For the text "a", the first hash becomes (5381 * 33) ^ 97 = 177604 and the second stays
    // 5381. Unsigned overflow wraps around and is part of the result.
    hash = (hash * 33) ^ units[index];
  }
  return hashes[0] + hashes[1] * 1566083941;
}

}  // namespace

void NotifyingGameManager::OnInitialise() {
  Manager::OnInitialise();
  notificationChannelList_.emplace();
}

void NotifyingGameManager::OnPause(bool paused) {
  Manager::OnPause(paused);
  // Only a return to the game schedules reminders. Their delays count from that moment, so with a
  // delay of 12 hours, a player who returns at 10:00 is reminded at 22:00.
  if (!paused) {
    ScheduleReminderNotifications();
  }
}

GameNotificationsManager& NotifyingGameManager::GetGameNotificationsManager() {
  // Created on first use, so methods such as CancelNotification can call this before
  // InitialiseNotificationManager has run.
  if (!gameNotificationsManager_) {
    engine::Scenes& scenes = engine::GetService<engine::Scenes>();
    const engine::Ref<engine::SceneObject> object =
        scenes.CreateObject("Game Notifications Manager");
    // Move the object to the game's scene, so that it is destroyed together with that scene, even
    // if this game manager continues to exist.
    for (const std::shared_ptr<engine::Scene>& scene : scenes.GetLoaded()) {
      if (scene.get() == GetInitialiser()->GetSceneObject()->GetScene()) {
        scenes.MoveToScene(object, scene);
        break;
      }
    }
    gameNotificationsManager_ = object->AddComponent<GameNotificationsManager>();
  }
  return *gameNotificationsManager_;
}

std::string NotifyingGameManager::Localise(const std::string& key) {
  return Brumbold::Localisation::LocalisationHelper::LocaliseKey(GetLocalisationConverter(),
                                                                 "notifications", key);
}

void NotifyingGameManager::RegisterNotificationChannel(NotificationChannel channel) {
  if (!notificationChannelList_) {
    throw engine::InvalidOperationError(
        "RegisterNotificationChannel must be called after this manager is initialised and before "
        "the notification manager is initialised");
  }
  // The parameter is a copy, so the translated texts can overwrite the keys. The translation
  // happens now, which means that GetLocalisationConverter must already work when channels are
  // registered.
  channel.name = Localise(channel.name);
  channel.description = Localise(channel.description);
  notificationChannelList_->push_back(std::move(channel));
}

void NotifyingGameManager::InitialiseNotificationManager() {
  // Take the actions out of the member first. They are then dropped on the early return too, and
  // an action that calls back into this class can't change the list while the loop below runs over
  // it.
  const std::vector<std::function<void()>> actions = std::exchange(initialisedActions_, {});
  // An empty list stays in place, so channels can still be registered and this method called
  // again, but without the actions taken above.
  if (!notificationChannelList_ || notificationChannelList_->empty()) {
    // Nothing can be scheduled without channels, so the actions never run.
    return;
  }
  GetGameNotificationsManager().Initialise(std::move(*notificationChannelList_));
  // A moved-from optional still holds a value, so only the reset ends the registration.
  // SetupNotifications also relies on the missing list to recognise a new scene.
  notificationChannelList_.reset();
  if (AreNotificationsDisabled()) {
    GetGameNotificationsManager().SetNotificationsEnabled(false);
  }
  // Set this before running the actions, so that an action which calls
  // WhenNotificationManagerInitialised or ScheduleReminderNotifications takes effect at once.
  notificationManagerInitialised_ = true;
  for (const std::function<void()>& action : actions) {
    engine::CatchAndLog(engine::Ref<engine::Object>(this), action);
  }
}

void NotifyingGameManager::WhenNotificationManagerInitialised(std::function<void()> action) {
  if (!action) {
    return;
  }
  if (notificationManagerInitialised_) {
    action();
    return;
  }
  // Ignore actions before OnInitialise, which creates this list.
  if (notificationChannelList_) {
    initialisedActions_.push_back(std::move(action));
  }
}

// Only the low 15 bits of the channel's hash remain. If its low 16 bits are 0x9ABC and the ID is
// 2, the shift gives 0x9ABC0000, the mask 0x1ABC0000, and the result is 0x1ABC0002.
std::int32_t NotifyingGameManager::GetNotificationId(std::string_view channel, std::uint16_t id) {
  // The upper 16 bits identify the channel, and the lower 16 bits the notification. The sign bit
  // is always 0.
  return static_cast<std::int32_t>(((ComputeStableHash(channel) << 16) & 0x7FFFFFFF) | id);
}

std::int32_t NotifyingGameManager::GetNotificationId(std::string_view channel,
                                                     std::string_view id) {
  // The cast keeps the low 16 bits, so a hash of 0x12345678 becomes 0x5678, and it selects the
  // overload above. Text IDs therefore share one range of numbers with the numeric IDs of the same
  // channel.
  return GetNotificationId(channel, static_cast<std::uint16_t>(ComputeStableHash(id)));
}

engine::DateTime NotifyingGameManager::GetLocalTimeAfter(double seconds) {
  return engine::GetService<engine::Clock>().GetLocalNow() + engine::TimeSpan::FromSeconds(seconds);
}

void NotifyingGameManager::Schedule(const std::string& channel, std::int32_t id,
                                    engine::DateTime localTime, const NotificationContent& text) {
  // Title and body are translated when the notification is scheduled, not when it is delivered.
  // After a change of language, it has to be scheduled again to get the new text.
  GetGameNotificationsManager().Schedule({.id = id,
                                          .deliveryTime = localTime,
                                          .title = Localise(text.titleKey),
                                          .body = Localise(text.bodyKey),
                                          .group = channel,
                                          .smallIcon = text.smallIcon,
                                          .largeIcon = text.largeIcon,
                                          .reschedule = text.reschedule});
}

void NotifyingGameManager::CancelNotification(std::string_view channel, std::uint16_t id) {
  GetGameNotificationsManager().Cancel(GetNotificationId(channel, id));
}

void NotifyingGameManager::DismissDisplayedNotifications() {
  WhenNotificationManagerInitialised(
      [this] { GetGameNotificationsManager().DismissAllDisplayed(); });
}

bool NotifyingGameManager::AreNotificationsEnabled() {
  // The saved choice is checked first. If the player has turned notifications off, no notification
  // manager is created just to answer this.
  return !AreNotificationsDisabled() && GetGameNotificationsManager().AreNotificationsEnabled();
}

void NotifyingGameManager::SetNotificationsEnabled(bool enabled) {
  GetGameNotificationsManager().SetNotificationsEnabled(enabled);
  // The call above changes the current notification manager. The saved value lets
  // InitialiseNotificationManager turn notifications off again in the next session.
  GetSaveGameManager().SetBoolean(notificationsEnabledKey, enabled);
}

bool NotifyingGameManager::AreNotificationsDisabled() {
  return !ReadSavedBoolean(GetSaveGameManager(), notificationsEnabledKey, true);
}

void NotifyingGameManager::RequestEnableNotifications(const std::string& title,
                                                      const std::string& body,
                                                      const std::string& button) {
  if (AreNotificationsEnabled()) {
    return;
  }
  // How often each title has been shown. If the saved counts are damaged, count from 0 again.
  const auto newCounts = std::make_shared<std::unordered_map<std::string, int>>();
  const auto counts = Brumbold::ReadOrDefault(newCounts, [this] {
    return GetSaveGameManager().GetDictionary<std::string, int>(enableNotificationsRequestCountKey);
  });
  // A title that isn't in the map yet starts at 0. The reference points into the map, so the
  // increment below is part of what is saved. With a maximum of 3, the counts 0, 1 and 2 show the
  // message, and a fourth call does nothing.
  int& count = (*counts)[title];
  if (count < maximumEnableNotificationsRequestCount) {
    ShowEnableNotificationsRequest(title, body, button);
    ++count;
    GetSaveGameManager().SetDictionary(enableNotificationsRequestCountKey, counts);
  }
}

void NotifyingGameManager::SetupNotifications() {
  if (!notificationChannelList_) {
    // InitialiseNotificationManager has removed the list of the previous main scene. Start a new
    // list for this scene.
    notificationChannelList_.emplace();
    // Otherwise, callbacks for the new scene would run immediately, before its channels have been
    // handed over.
    notificationManagerInitialised_ = false;
  }
  if (IsShowingReminderNotifications()) {
    RegisterNotificationChannel({.id = std::string(reminderNotificationChannel),
                                 .name = "reminder_name",
                                 .description = "reminder_description"});
  }
}

void NotifyingGameManager::ScheduleReminderNotifications() {
  if (!IsShowingReminderNotifications() || !notificationManagerInitialised_) {
    return;
  }
  const std::string channel(reminderNotificationChannel);
  const bool enabled = GetGameNotificationsManager().AreNotificationsEnabled();
  // The ID is the position in GetReminderHours, not the number of hours. Cancelling therefore
  // finds the scheduled reminders only as long as an override keeps the number of entries.
  std::uint16_t id = 0;
  for (const int hours : GetReminderHours()) {
    if (enabled) {
      // The translation keys contain the hours with two digits, as in "reminder_06h_title".
      const std::string twoDigitHours = (hours < 10 ? "0" : "") + std::to_string(hours);
      const std::string key = "reminder_" + twoDigitHours + "h_";
      // The product is a double, as in 12 * 3600 = 43200, which selects the overload that takes a
      // delay instead of a point in time.
      ScheduleNotification(channel, id, hours * secondsPerHour,
                           {.reschedule = true,
                            .titleKey = key + "title",
                            .bodyKey = key + "body",
                            .smallIcon = "reminder_small",
                            .largeIcon = "reminder_large"});
    } else {
      CancelNotification(channel, id);
    }
    ++id;
  }
}

bool NotifyingGameManager::HasScheduledReminderNotifications() {
  // This is only a saved flag. ScheduleReminderNotifications doesn't change it, so callers have to
  // set it themselves.
  return ReadSavedBoolean(GetSaveGameManager(), scheduledReminderNotificationsKey, false);
}

void NotifyingGameManager::SetScheduledReminderNotifications(bool scheduled) {
  GetSaveGameManager().SetBoolean(scheduledReminderNotificationsKey, scheduled);
}

}  // namespace Template
