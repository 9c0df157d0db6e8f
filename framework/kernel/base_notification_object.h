#pragma once

#include <utility>

#include "framework/kernel/engine_data_asset.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/notification_listener.h"

namespace Brumbold::EngineWrapper {

// A data asset that can send and receive notifications between Setup and Dispose. TProxy is an
// optional value that the owner passes to Setup, to give the asset access to the owner's objects.
template <typename... TProxy>
class BaseNotificationObject;

template <>
class BaseNotificationObject<> : public EngineDataAsset,
                                 public NotificationManagement::INotificationListener,
                                 public NotificationManagement::NotificationForwarder {
 public:
  static void Describe(engine::TypeBuilder<BaseNotificationObject>& type);

  template <typename TController>
  static engine::Ref<TController> Create(const engine::Ref<Hierarchy::IInitialiser>& initialiser) {
    const engine::Ref<TController> created = engine::CreateDataAsset<TController>();
    created->Setup(initialiser);
    return created;
  }

  virtual void Setup(const engine::Ref<Hierarchy::IInitialiser>& initialiser);

  // Reset and Dispose end the object's subscriptions to notifications.
  void Reset() override;
  void Dispose() override;

 protected:
  const engine::Ref<Hierarchy::IInitialiser>& GetInitialiser() const { return initialiser_; }
  NotificationManagement::IListenAndNotify& GetNotificationBus() override;

 private:
  void StopListening();

  engine::Ref<Hierarchy::IInitialiser> initialiser_;
  engine::Ref<NotificationManagement::NotificationManager> notificationManager_;
};

template <typename TProxy>
class BaseNotificationObject<TProxy> : public BaseNotificationObject<> {
 public:
  static void Describe(engine::TypeBuilder<BaseNotificationObject>& type) {
    type.template Base<BaseNotificationObject<>>();
  }

  template <typename TController>
  static engine::Ref<TController> Create(const engine::Ref<Hierarchy::IInitialiser>& initialiser,
                                         TProxy proxy) {
    const engine::Ref<TController> created = engine::CreateDataAsset<TController>();
    created->Setup(initialiser, std::move(proxy));
    return created;
  }

  virtual void Setup(const engine::Ref<Hierarchy::IInitialiser>& initialiser, TProxy proxy) {
    BaseNotificationObject<>::Setup(initialiser);
    proxy_ = std::move(proxy);
  }
  void Setup(const engine::Ref<Hierarchy::IInitialiser>&) override {
    throw engine::InvalidOperationError("Incorrect version of Setup() called.");
  }

  void Dispose() override {
    proxy_ = TProxy();
    BaseNotificationObject<>::Dispose();
  }

 protected:
  const TProxy& GetProxy() const { return proxy_; }

 private:
  TProxy proxy_{};
};

}  // namespace Brumbold::EngineWrapper
