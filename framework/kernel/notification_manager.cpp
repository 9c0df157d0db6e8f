/*
 * Delivers notifications synchronously and keeps two indexes in step: from notification class to
 * its TriggerMap, and from listener to the classes it has subscribed to. ListenFor fills both.
 * StopListenerFor and RemoveAll first update the listener index, then call Remove to update the
 * trigger map. Both Trigger overloads end in Deliver, which looks up a single class, runs its
 * callbacks in priority order and clears out destroyed listeners. Entries that become empty are
 * erased from both indexes.
 */
#include "framework/kernel/notification_manager.h"

#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/base/type_helper.h"

namespace Brumbold::NotificationManagement {

void NotificationManager::ListenFor(std::type_index notificationType,
                                    const INotificationListener& listener,
                                    std::shared_ptr<INotificationTrigger> trigger) {
  const ListenerIdentity identity(listener);
  // This is a reference, so the assignment below fills the entry that operator[] creates as null
  // for a new class.
  std::shared_ptr<TriggerMap>& map = triggerMapsByNotificationType_[notificationType];
  if (map == nullptr) {
    map = std::make_shared<TriggerMap>();
  }
  // Both containers share this one object, so Remove can find it by listener and then take the
  // same pointer out of sortedTriggers.
  const SubscriptionReference subscription =
      std::make_shared<const Subscription>(Subscription{identity, std::move(trigger)});
  map->triggersByListener.Add(identity, subscription);
  map->sortedTriggers.Insert(subscription, &TriggerMap::FindInsertionIndex);
  notificationTypesByListener_[identity].insert(notificationType);
}

bool NotificationManager::IsListeningFor(std::type_index notificationType,
                                         const INotificationListener& listener) {
  const auto types = notificationTypesByListener_.find(ListenerIdentity(listener));
  return types != notificationTypesByListener_.end() && types->second.contains(notificationType);
}

void NotificationManager::StopListenerFor(std::type_index notificationType,
                                          const INotificationListener& listener) {
  const ListenerIdentity identity(listener);
  const auto found = notificationTypesByListener_.find(identity);
  // Remove needs a subscription that exists, so a listener that never subscribed, or has already
  // stopped, leaves here without an error.
  if (found == notificationTypesByListener_.end() || !found->second.contains(notificationType)) {
    return;
  }
  std::unordered_set<std::type_index>& notificationTypes = found->second;
  notificationTypes.erase(notificationType);
  // ValidateListenerRemoval takes the mere presence of an entry as a remaining subscription, so an
  // empty set must not stay behind.
  if (notificationTypes.empty()) {
    notificationTypesByListener_.erase(found);
  }
  Remove(notificationType, identity);
}

void NotificationManager::StopListener(const INotificationListener& listener) {
  RemoveAll(ListenerIdentity(listener));
}

void NotificationManager::Trigger(const INotification& notification) {
  // For a reference to a polymorphic class, typeid gives the object's actual class, not
  // INotification. This is what limits delivery to listeners of the exact class.
  Deliver(typeid(notification), notification);
}

void NotificationManager::Trigger(std::type_index notificationType,
                                  const INotification& notification) {
  TriggerMap* const map = FindTriggerMap(notificationType);
  if (map == nullptr) {
    return;
  }
  // Check all listeners first, so that an error means that none of them was called.
  for (const SubscriptionReference& subscription : map->sortedTriggers) {
    if (!subscription->trigger->Accepts(notification)) {
      throw engine::InvalidCastError(TypeHelper::GetDebugString(notification) +
                                     " is not of the class that the listeners expect.");
    }
  }
  Deliver(notificationType, notification);
}

void NotificationManager::Deliver(std::type_index notificationType,
                                  const INotification& notification) {
  const auto found = triggerMapsByNotificationType_.find(notificationType);
  if (found == triggerMapsByNotificationType_.end()) {
    return;
  }
  // Keep the map alive, because it is removed if a callback ends the last subscription.
  const std::shared_ptr<TriggerMap> map = found->second;
  for (const SubscriptionReference& subscription : map->sortedTriggers) {
    // Checked right before each call, because an earlier callback in this loop may have destroyed
    // a later listener.
    if (subscription->listener.IsAlive()) {
      subscription->trigger->Invoke(notification);
    } else {
      // This is safe during the loop, because sortedTriggers only removes items after it.
      RemoveAll(subscription->listener);
    }
  }
}

NotificationManager::TriggerMap* NotificationManager::FindTriggerMap(
    std::type_index notificationType) const {
  // Unlike operator[], find doesn't add an empty entry for an unknown class. The returned pointer
  // doesn't own the map, so it must not be kept beyond the end of the last subscription.
  const auto found = triggerMapsByNotificationType_.find(notificationType);
  return found != triggerMapsByNotificationType_.end() ? found->second.get() : nullptr;
}

void NotificationManager::ValidateMaps(std::type_index notificationType,
                                       const INotificationListener& listener, bool /*expectMap*/,
                                       bool expectListenerMap) {
  if (IsListeningFor(notificationType, listener) != expectListenerMap) {
    throw engine::InvalidOperationError("Map validation failed");
  }
}

void NotificationManager::ValidateListenerRemoval(const INotificationListener& listener) const {
  const ListenerIdentity identity(listener);
  if (notificationTypesByListener_.contains(identity)) {
    throw engine::InvalidOperationError("Listener " + identity.ToString() +
                                        " is still present in listener-map");
  }
}

void NotificationManager::TriggerMap::ValidateListener(const INotificationListener& listener,
                                                       bool expectListener) const {
  const ListenerIdentity identity(listener);
  const bool isPresent = triggersByListener.ContainsKey(identity);
  if (isPresent != expectListener) {
    throw engine::InvalidOperationError(
        "Listener mismatch in " + TypeHelper::GetDebugString(*this) +
        " (expectedListener=" + engine::ValueToText(expectListener) + ", listenerPresent=" +
        engine::ValueToText(isPresent) + ", listener=" + identity.ToString() + ")");
  }
}

ListenerIdentity NotificationManager::TriggerMap::GetListener(const INotificationTrigger& trigger) {
  for (const SubscriptionReference& subscription : triggersByListener.Values()) {
    // Compares addresses, so only the very trigger object that was subscribed is found.
    if (subscription->trigger.get() == &trigger) {
      return subscription->listener;
    }
  }
  throw engine::ArgumentOutOfRangeError("Cannot find the specified trigger.");
}

std::size_t NotificationManager::TriggerMap::FindInsertionIndex(
    const std::vector<SubscriptionReference>& sorted, const SubscriptionReference& added) {
  const int newPriority = added->trigger->GetPriority();
  std::size_t low = 0;
  std::size_t high = sorted.size();
  // Binary search in descending priorities. To add 4 to [5, 3, 1], middle is 1 and 3 is lower, so
  // high becomes 1. Then middle is 0 and 5 is higher, so low becomes 1, which is the result: [5,
  // 4, 3, 1].
  while (low < high) {
    // Don't simplify this to (low + high) / 2. That would change the order in which triggers with
    // the same priority are called, and the game may rely on that order.
    const std::size_t middle = low + (high - 1 - low) / 2;
    const int middlePriority = sorted[middle]->trigger->GetPriority();
    if (middlePriority == newPriority) {
      // The new trigger goes in front of the equal one that the search hits first, so ties don't
      // follow the order of subscription. If A, B, C and D subscribe in turn with the same
      // priority, the list grows from [A] to [B, A], [C, B, A] and [C, D, B, A].
      return middle;
    }
    if (middlePriority > newPriority) {
      low = middle + 1;
    } else {
      high = middle;
    }
  }
  return low;
}

void NotificationManager::Remove(std::type_index notificationType,
                                 const ListenerIdentity& listener) {
  // The map exists, because the callers only pass listeners that have subscribed.
  const auto found = triggerMapsByNotificationType_.find(notificationType);
  const std::shared_ptr<TriggerMap> map = found->second;
  // This copy keeps the subscription alive after the dictionary drops it. That matters for the
  // next removal, and also for the listener parameter, which refers to a member of the
  // subscription when the call comes from Deliver.
  const SubscriptionReference subscription = map->triggersByListener.GetValue(listener);
  map->triggersByListener.Remove(listener);
  map->sortedTriggers.Remove(subscription);
  if (map->triggersByListener.Count() == 0) {
    triggerMapsByNotificationType_.erase(found);
  }
}

void NotificationManager::RemoveAll(const ListenerIdentity& listener) {
  // Extracting moves the set of classes out of the index, so the loop works on a set that Remove
  // can't touch. The handle is empty if the listener has no subscriptions, and then nothing
  // happens.
  if (const auto types = notificationTypesByListener_.extract(listener)) {
    for (const std::type_index notificationType : types.mapped()) {
      Remove(notificationType, listener);
    }
  }
}

}  // namespace Brumbold::NotificationManagement
