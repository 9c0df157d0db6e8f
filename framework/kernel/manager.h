#pragma once

#include "framework/kernel/base_manager.h"

namespace Brumbold {

// A manager that listens and notifies through the bus of its initialiser. Its subscriptions end
// when it shuts down.
class Manager : public BaseManager, public NotificationManagement::NotificationForwarder {
 public:
  ENGINE_BASES(Manager, BaseManager);

  void OnShutdown() override;

 protected:
  NotificationManagement::IListenAndNotify& GetNotificationBus() override;
};

}  // namespace Brumbold
