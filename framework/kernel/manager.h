#pragma once

#include "framework/kernel/base_manager.h"

namespace Brumbold {

// A manager that can send and receive notifications. Its subscriptions end at its shutdown.
class Manager : public BaseManager, public NotificationManagement::NotificationForwarder {
 public:
  ENGINE_BASES(Manager, BaseManager);

  void OnShutdown() override;

 protected:
  NotificationManagement::IListenAndNotify& GetNotificationBus() override;
};

}  // namespace Brumbold
