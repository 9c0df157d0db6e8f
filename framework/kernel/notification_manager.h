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

// The notification bus. A notification reaches the listeners of just its own class, by falling
// priority. Listeners may subscribe, unsubscribe and notify from inside a callback: a new listener
// is first called by the next delivery, and one that is removed is not called any more.
class NotificationManager final : public BaseManager, public IListenAndNotify {
 public:
  ENGINE_BASES(NotificationManager, BaseManager);

  static constexpr std::string_view logCategory =
      "Brumbold.NotificationManagement.NotificationManager";

  using IListenAndNotify::StopListener;
  void StopListener(const INotificationListener& listener) override;
  void Trigger(const INotification& notification) override;
  // Calls the listeners of another class than the notification's own: one of its bases. Any other
  // is an invalid-cast error.
  void Trigger(std::type_index notificationType, const INotification& notification);

  struct Subscription {
    ListenerIdentity listener;
    std::shared_ptr<INotificationTrigger> trigger;
  };
  using SubscriptionReference = std::shared_ptr<const Subscription>;

  // The listeners of one class of notification.
  struct TriggerMap {
    static std::size_t FindPlace(const std::vector<SubscriptionReference>& sorted,
                                 const SubscriptionReference& added);

    // An invalid-operation error when it is not as expected.
    void ValidateListener(const INotificationListener& listener, bool expectListener) const;
    // Who owns the trigger; an argument-out-of-range error when nobody does.
    ListenerIdentity GetListener(const INotificationTrigger& trigger);

    Collections::Generic::DeferredDictionary<ListenerIdentity, SubscriptionReference>
        triggersByListener;
    Collections::Generic::DeferredList<SubscriptionReference> sortedTriggers;
  };

  // For whoever looks for a fault: nullptr when nobody listens to the class. The checks raise
  // invalid-operation errors when the subscriptions are not as expected.
  TriggerMap* FindTriggerMap(std::type_index notificationType) const;
  void ValidateMaps(std::type_index notificationType, const INotificationListener& listener,
                    bool expectMap, bool expectListenerMap);
  void ValidateListenerRemoval(const INotificationListener& listener) const;

 protected:
  void ListenFor(std::type_index notificationType, const INotificationListener& listener,
                 std::shared_ptr<INotificationTrigger> trigger) override;
  bool IsListeningFor(std::type_index notificationType,
                      const INotificationListener& listener) override;
  void StopListenerFor(std::type_index notificationType,
                       const INotificationListener& listener) override;

 private:
  void Deliver(std::type_index notificationType, const INotification& notification);
  void Remove(std::type_index notificationType, const ListenerIdentity& listener);
  void RemoveAll(const ListenerIdentity& listener);

  // A map that loses its last listener goes at once; a delivery that is under way keeps it.
  std::unordered_map<std::type_index, std::shared_ptr<TriggerMap>> triggerMapsByNotificationType_;
  std::unordered_map<ListenerIdentity, std::unordered_set<std::type_index>> listenerMapByListener_;
};

}  // namespace Brumbold::NotificationManagement
