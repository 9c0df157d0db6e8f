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
  // There is no notification manager before Setup, and it may be destroyed before this object.
  if (notificationManager_) {
    notificationManager_->StopListener(*this);
  }
}

}  // namespace Brumbold::EngineWrapper
