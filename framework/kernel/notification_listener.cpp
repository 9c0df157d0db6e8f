/*
 * Gives a listener an identity made of its address and a weak pointer to its lifetime token, and
 * passes bus calls on to another bus. The forwarder stores no subscriptions: each call asks
 * GetNotificationBus for the target again, so the derived class decides where the call goes.
 */
#include "framework/kernel/notification_listener.h"

#include "framework/base/type_helper.h"

namespace Brumbold::NotificationManagement {

ListenerIdentity::ListenerIdentity(const INotificationListener& listener)
    : address_(&listener), lifetimeToken_(listener.lifetimeToken_) {
}

std::string ListenerIdentity::ToString() const {
  // The address dangles once the listener is destroyed, so the token must be checked before the
  // cast and the dereference.
  if (!IsAlive()) {
    return "";
  }
  return TypeHelper::GetDebugString(*static_cast<const INotificationListener*>(address_));
}

void NotificationForwarder::StopListener(const INotificationListener& listener) {
  GetNotificationBus().StopListener(listener);
}

void NotificationForwarder::Trigger(const INotification& notification) {
  GetNotificationBus().Trigger(notification);
}

void NotificationForwarder::ListenFor(std::type_index notificationType,
                                      const INotificationListener& listener,
                                      std::shared_ptr<INotificationTrigger> trigger) {
  GetNotificationBus().ListenFor(notificationType, listener, std::move(trigger));
}

bool NotificationForwarder::IsListeningFor(std::type_index notificationType,
                                           const INotificationListener& listener) {
  return GetNotificationBus().IsListeningFor(notificationType, listener);
}

void NotificationForwarder::StopListenerFor(std::type_index notificationType,
                                            const INotificationListener& listener) {
  GetNotificationBus().StopListenerFor(notificationType, listener);
}

}  // namespace Brumbold::NotificationManagement
