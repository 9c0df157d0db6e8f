#include "framework/kernel/base_notification_object.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/notification_manager.h"

namespace Brumbold::EngineWrapper {

void BaseNotificationObject<>::Describe(engine::TypeBuilder<BaseNotificationObject>& type) {
  type.Base<EngineDataAsset>();
}

void BaseNotificationObject<>::Setup(const engine::Ref<Hierarchy::IInitialiser>& initialiser) {
  notificationManager_ = initialiser->GetManager<NotificationManagement::NotificationManager>();
  initialiser_ = initialiser;
}

void BaseNotificationObject<>::Reset() {
  EngineDataAsset::Reset();
  StopListening();
}

void BaseNotificationObject<>::Dispose() {
  StopListening();
  EngineDataAsset::Dispose();
}

NotificationManagement::IListenAndNotify& BaseNotificationObject<>::GetNotificationBus() {
  return *notificationManager_;
}

void BaseNotificationObject<>::StopListening() {
  // The asset may be disposed before Setup, or after the notification manager is destroyed.
  if (notificationManager_) {
    notificationManager_->StopListener(*this);
  }
}

}  // namespace Brumbold::EngineWrapper
