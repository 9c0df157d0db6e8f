#pragma once

#include "framework/kernel/base_manager.h"

namespace Brumbold {

// A manager that sends and receives notifications through its initialiser's bus. Its subscriptions
// end at its shutdown.
class Manager : public BaseManager, public NotificationManagement::NotificationForwarder {
 public:
  ENGINE_BASES(Manager, BaseManager);

  void OnShutdown() override;

 protected:
  NotificationManagement::IListenAndNotify& GetNotificationBus() override;
};

}  // namespace Brumbold
