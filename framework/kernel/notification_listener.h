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

// Names a listener on the bus, and tells whether it still lives. It is never mistaken for a later
// listener at the same address.
class ListenerIdentity {
 public:
  explicit ListenerIdentity(const INotificationListener& listener);

  bool IsAlive() const { return !life_.expired(); }

  bool operator==(const ListenerIdentity& other) const {
    return !life_.owner_before(other.life_) && !other.life_.owner_before(life_);
  }
  std::size_t Hash() const { return std::hash<const void*>()(address_); }
  std::string ToString() const;

 private:
  const void* address_;
  std::weak_ptr<const char> life_;
};

// Whoever subscribes to notifications. Subscriptions belong to the listener under whose name they
// were made, and end with it.
class INotificationListener {
 public:
  INotificationListener() = default;
  // A copy is another listener, without subscriptions.
  INotificationListener(const INotificationListener&) {}
  INotificationListener& operator=(const INotificationListener&) { return *this; }
  virtual ~INotificationListener() = default;

 private:
  friend class ListenerIdentity;

  const std::shared_ptr<const char> life_ = std::make_shared<const char>();
};

class INotifier {
 public:
  virtual ~INotifier() = default;

  // Calls the listeners of the notification's own class before it returns.
  virtual void Trigger(const INotification& notification) = 0;
};

// The notification bus, and everything that passes on to it. A listener has at most one
// subscription to each class of notification.
class IListenAndNotify : public INotifier {
 public:
  // Any kind of trigger, which may have a priority of its own.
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
  // The predicate may look at a base class of the notification.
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

// Listens and notifies through another object: the bus of an initialiser or of a manager.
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
