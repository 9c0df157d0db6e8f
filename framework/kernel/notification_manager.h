#pragma once

#include <memory>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <unordered_set>

#include "framework/collections/deferred_dictionary.h"
#include "framework/collections/deferred_list.h"
#include "framework/kernel/base_manager.h"
#include "framework/kernel/notification_listener.h"

namespace Brumbold::NotificationManagement {

// Sends each notification to the listeners of its exact class, highest priority first. Listeners
// may subscribe, unsubscribe and send notifications inside a callback. New listeners only get later
// notifications.
class NotificationManager final : public BaseManager, public IListenAndNotify {
 public:
  ENGINE_BASES(NotificationManager, BaseManager);

  static constexpr std::string_view logCategory =
      "Brumbold.NotificationManagement.NotificationManager";

  using IListenAndNotify::StopListener;
  void StopListener(const INotificationListener& listener) override;
  void Trigger(const INotification& notification) override;
  // Calls the listeners of notificationType, which must be the notification's class or one of its
  // base classes. Otherwise, throws InvalidCastError if there are listeners.
  void Trigger(std::type_index notificationType, const INotification& notification);

  struct Subscription {
    ListenerIdentity listener;
    std::shared_ptr<INotificationTrigger> trigger;
  };
  using SubscriptionReference = std::shared_ptr<const Subscription>;

  // The listeners of one class of notification.
  struct TriggerMap {
    // Returns the index in `sorted` at which to insert `added`, so that the highest priority stays
    // first.
    static std::size_t FindInsertionIndex(const std::vector<SubscriptionReference>& sorted,
                                          const SubscriptionReference& added);

    // Checks that the listener is in this map or, if expectListener is false, that it isn't. Throws
    // InvalidOperationError if the check fails.
    void ValidateListener(const INotificationListener& listener, bool expectListener) const;
    // Returns the listener that owns the trigger. Throws ArgumentOutOfRangeError if there is none.
    ListenerIdentity GetListener(const INotificationTrigger& trigger);

    // Both members contain the same subscriptions: triggersByListener to find the subscription of
    // a listener, and sortedTriggers in the order in which they are called.
    Collections::Generic::DeferredDictionary<ListenerIdentity, SubscriptionReference>
        triggersByListener;
    Collections::Generic::DeferredList<SubscriptionReference> sortedTriggers;
  };

  // Returns nullptr if this class of notification has no listeners.
  TriggerMap* FindTriggerMap(std::type_index notificationType) const;
  // Checks that the listener has subscribed to the notification or, if expectListenerMap is false,
  // that it hasn't. Throws InvalidOperationError if the check fails. Ignores expectMap.
  void ValidateMaps(std::type_index notificationType, const INotificationListener& listener,
                    bool expectMap, bool expectListenerMap);
  // Throws InvalidOperationError if the listener still has subscriptions.
  void ValidateListenerRemoval(const INotificationListener& listener) const;

 protected:
  void ListenFor(std::type_index notificationType, const INotificationListener& listener,
                 std::shared_ptr<INotificationTrigger> trigger) override;
  bool IsListeningFor(std::type_index notificationType,
                      const INotificationListener& listener) override;
  void StopListenerFor(std::type_index notificationType,
                       const INotificationListener& listener) override;

 private:
  // Calls the listeners of notificationType. Removes those that are already destroyed.
  void Deliver(std::type_index notificationType, const INotification& notification);
  void Remove(std::type_index notificationType, const ListenerIdentity& listener);
  void RemoveAll(const ListenerIdentity& listener);

  // The pointers are shared, because a callback may remove a TriggerMap while the Trigger function
  // is still looping over it.
  std::unordered_map<std::type_index, std::shared_ptr<TriggerMap>> triggerMapsByNotificationType_;
  // The notification classes that each listener has subscribed to.
  std::unordered_map<ListenerIdentity, std::unordered_set<std::type_index>>
      notificationTypesByListener_;
};

}  // namespace Brumbold::NotificationManagement
