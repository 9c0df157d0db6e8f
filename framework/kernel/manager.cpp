/*
 * Connects managers to the notification bus of their current initialiser.
 */
#include "framework/kernel/manager.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/notification_manager.h"

namespace Brumbold {

void Manager::OnShutdown() {
  // Needs the initialiser to reach the bus. ManagerRoot clears it only after this hook.
  StopListener(*this);
  BaseManager::OnShutdown();
}

NotificationManagement::IListenAndNotify& Manager::GetNotificationBus() {
  ValidateManager();
  return *GetInitialiser()->GetNotificationManager();
}

}  // namespace Brumbold
