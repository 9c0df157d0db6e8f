#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <utility>

#include "framework/kernel/notification_trigger.h"

namespace Brumbold::NotificationManagement {

class INotificationListener;

// Identifies a listener on the notification bus, and tells whether the listener still exists. A
// later listener at the same address has a different identity.
class ListenerIdentity {
 public:
  explicit ListenerIdentity(const INotificationListener& listener);

  bool IsAlive() const { return !lifetimeToken_.expired(); }

  // Compares the tokens by their owners, which also works after the listeners are destroyed. The
  // owner is the same if neither token is ordered before the other.
  bool operator==(const ListenerIdentity& other) const {
    return !lifetimeToken_.owner_before(other.lifetimeToken_) &&
           !other.lifetimeToken_.owner_before(lifetimeToken_);
  }
  std::size_t Hash() const { return std::hash<const void*>()(address_); }
  std::string ToString() const;

 private:
  const void* address_;
  std::weak_ptr<const char> lifetimeToken_;
};

// Base of classes that subscribe to notifications. A subscription ends when its listener is
// destroyed.
class INotificationListener {
 public:
  INotificationListener() = default;
  // A copied object is a new listener. It doesn't take over any subscriptions.
  INotificationListener(const INotificationListener&) {}
  INotificationListener& operator=(const INotificationListener&) { return *this; }
  virtual ~INotificationListener() = default;

 private:
  friend class ListenerIdentity;

  const std::shared_ptr<const char> lifetimeToken_ = std::make_shared<const char>();
};

class INotifier {
 public:
  virtual ~INotifier() = default;

  // Immediately calls all listeners that have subscribed to the notification's exact class.
  // Listeners that have subscribed to a base class are not called.
  virtual void Trigger(const INotification& notification) = 0;
};

// The interface of the notification bus, and of all classes that forward calls to the bus. A
// listener can have only one subscription per notification class.
class IListenAndNotify : public INotifier {
 public:
  // `trigger` contains the callback and its priority (see NotificationTriggerAction).
  template <typename TNotification>
  void Listen(const INotificationListener& listener,
              std::shared_ptr<BaseNotificationTrigger<TNotification>> trigger) {
    ListenFor(typeid(TNotification), listener, std::move(trigger));
  }
  template <typename TNotification>
  void Listen(const INotificationListener& listener,
              std::function<void(const TNotification&)> action) {
    ListenFor(typeid(TNotification), listener,
              std::make_shared<NotificationTriggerAction<TNotification>>(std::move(action)));
  }
  // Calls the action only for notifications that the predicate accepts. The predicate's parameter
  // may be a base class of the notification.
  template <typename TActionNotification, typename TPredicateNotification = TActionNotification>
  requires std::derived_from<TActionNotification, TPredicateNotification>
  void Listen(const INotificationListener& listener,
              std::function<void(const TActionNotification&)> action,
              std::function<bool(const std::type_identity_t<TPredicateNotification>&)> predicate) {
    ListenFor(
        typeid(TActionNotification), listener,
        std::make_shared<NotificationTriggerPredicate<TActionNotification, TPredicateNotification>>(
            std::move(action), std::move(predicate)));
  }

  template <typename TNotification>
  bool IsListening(const INotificationListener& listener) {
    return IsListeningFor(typeid(TNotification), listener);
  }
  template <typename TNotification>
  void StopListener(const INotificationListener& listener) {
    StopListenerFor(typeid(TNotification), listener);
  }
  // Ends all subscriptions of the listener.
  virtual void StopListener(const INotificationListener& listener) = 0;

 protected:
  friend class NotificationForwarder;

  virtual void ListenFor(std::type_index notificationType, const INotificationListener& listener,
                         std::shared_ptr<INotificationTrigger> trigger) = 0;
  virtual bool IsListeningFor(std::type_index notificationType,
                              const INotificationListener& listener) = 0;
  virtual void StopListenerFor(std::type_index notificationType,
                               const INotificationListener& listener) = 0;
};

// Forwards all calls to the notification bus, which derived classes return from GetNotificationBus.
class NotificationForwarder : public IListenAndNotify {
 public:
  using IListenAndNotify::StopListener;
  void StopListener(const INotificationListener& listener) override;
  void Trigger(const INotification& notification) override;

 protected:
  virtual IListenAndNotify& GetNotificationBus() = 0;

  void ListenFor(std::type_index notificationType, const INotificationListener& listener,
                 std::shared_ptr<INotificationTrigger> trigger) override;
  bool IsListeningFor(std::type_index notificationType,
                      const INotificationListener& listener) override;
  void StopListenerFor(std::type_index notificationType,
                       const INotificationListener& listener) override;
};

}  // namespace Brumbold::NotificationManagement

template <>
struct std::hash<Brumbold::NotificationManagement::ListenerIdentity> {
  std::size_t operator()(const Brumbold::NotificationManagement::ListenerIdentity& listener) const {
    return listener.Hash();
  }
};
