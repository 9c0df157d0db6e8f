/*
 * Connects a state to the notification manager, which the constructor looks up once through the
 * initialiser, so that must not be null. StopListening ends the state's subscriptions, and runs
 * from both Exit and Dispose.
 */
#include "framework/kernel/state.h"

#include "engine/type/type_builder.h"
#include "framework/base/type_helper.h"
#include "framework/kernel/notification_manager.h"

namespace Brumbold::StateManagement {

std::string BaseState::ToString() const {
  return TypeHelper::GetDebugString(*this);
}

BaseNotificationState::BaseNotificationState(
    const engine::Ref<Hierarchy::IInitialiser>& initialiser)
    : initialiser_(initialiser),
      notificationManager_(initialiser->GetManager<NotificationManagement::NotificationManager>()) {
}

NotificationManagement::IListenAndNotify& BaseNotificationState::GetNotificationBus() {
  // Unlike StopListening, this has no check, so the manager must still exist.
  return *notificationManager_;
}

void BaseNotificationState::StopListening() {
  // The notification manager may be destroyed before the state.
  if (notificationManager_) {
    notificationManager_->StopListener(*this);
  }
}

}  // namespace Brumbold::StateManagement
