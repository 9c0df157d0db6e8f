/*
 * Wraps typed callbacks so that the bus can store and call them without knowing the notification
 * class. That class is a template parameter: Accepts tests a notification against it at run time,
 * while Invoke casts to it unchecked and runs the callback, after asking the predicate if there is
 * one.
 */
#pragma once

#include <functional>
#include <utility>

#include "framework/kernel/notification.h"

namespace Brumbold::NotificationManagement {

// The callback of one subscription. Triggers with a higher priority are called first.
class INotificationTrigger {
 public:
  virtual ~INotificationTrigger() = default;

  // Must stay the same while subscribed, because the manager's binary search relies on the stored
  // triggers being sorted by it.
  virtual int GetPriority() const = 0;
  // Whether the notification has the class that Invoke expects.
  virtual bool Accepts(const INotification& notification) const = 0;
  virtual void Invoke(const INotification& notification) = 0;
};

template <typename TNotification>
class BaseNotificationTrigger : public INotificationTrigger {
 public:
  explicit BaseNotificationTrigger(int priority) : priority_(priority) {}

  int GetPriority() const final { return priority_; }
  bool Accepts(const INotification& notification) const final {
    // The pointer form of dynamic_cast gives nullptr on a mismatch instead of throwing. Objects of
    // classes derived from TNotification are accepted too.
    return dynamic_cast<const TNotification*>(&notification) != nullptr;
  }

 private:
  int priority_;
};

template <typename TActionNotification>
class NotificationTriggerAction : public BaseNotificationTrigger<TActionNotification> {
 public:
  using Action = std::function<void(const TActionNotification&)>;

  explicit NotificationTriggerAction(Action action, int priority = 0)
      : BaseNotificationTrigger<TActionNotification>(priority), action_(std::move(action)) {}

  void Invoke(const INotification& notification) override {
    // The cast isn't checked, so callers must only pass notifications for which Accepts returns
    // true.
    action_(static_cast<const TActionNotification&>(notification));
  }

 private:
  Action action_;
};

// Calls the action only for notifications that the predicate accepts.
template <typename TActionNotification, typename TPredicateNotification = TActionNotification>
class NotificationTriggerPredicate final : public NotificationTriggerAction<TActionNotification> {
 public:
  using Action = typename NotificationTriggerAction<TActionNotification>::Action;
  using Predicate = std::function<bool(const TPredicateNotification&)>;

  NotificationTriggerPredicate(Action action, Predicate predicate, int priority = 0)
      : NotificationTriggerAction<TActionNotification>(std::move(action), priority),
        predicate_(std::move(predicate)) {}

  void Invoke(const INotification& notification) override {
    const auto& received = static_cast<const TActionNotification&>(notification);
    if (predicate_(static_cast<const TPredicateNotification&>(received))) {
      // The qualified name calls the base version directly. A plain Invoke would be dispatched to
      // this override again.
      NotificationTriggerAction<TActionNotification>::Invoke(notification);
    }
  }

 private:
  Predicate predicate_;
};

}  // namespace Brumbold::NotificationManagement
