#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/type/type.h"
#include "framework/kernel/debug_log_type.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/notification_listener.h"
#include "framework/time/monotonic_time.h"

namespace Brumbold::StateManagement {

// One state of a ClassStateMachine, which owns it and disposes it as soon as it has been left.
class IState {
 public:
  virtual ~IState() = default;

  // Whether others than the state itself may ask for the next one.
  virtual bool CanBeInterruptedExternally() const = 0;
  virtual void Enter() = 0;
  // Gives the state to change to, or none to stay.
  virtual std::shared_ptr<IState> Update() = 0;
  virtual void RenderGui() = 0;
  virtual void Exit() = 0;
  virtual void Dispose() = 0;
};

class BaseState : public IState, public IDebugLogType {
 public:
  ENGINE_BASES(BaseState, IDebugLogType);

  bool CanBeInterruptedExternally() const override { return true; }
  // An override calls it.
  void Enter() override { stateEntryTime_ = Timing::MonotonicTime::Now(); }
  void Exit() override {}

  Timing::MonotonicTime GetStateEntryTime() const { return stateEntryTime_; }
  engine::TimeSpan GetTimeInState() const {
    return Timing::MonotonicTime::TimeUntilNow(stateEntryTime_);
  }

  virtual std::string ToString() const;

 private:
  Timing::MonotonicTime stateEntryTime_ = Timing::MonotonicTime::Now();
};

// A state that listens and notifies. What it has subscribed to under its own name ends when it is
// left.
class BaseNotificationState : public BaseState,
                              public NotificationManagement::INotificationListener,
                              public NotificationManagement::NotificationForwarder {
 public:
  ENGINE_BASES(BaseNotificationState, BaseState);

  explicit BaseNotificationState(const engine::Ref<Hierarchy::IInitialiser>& initialiser);

  // An override calls it.
  void Exit() override { StopListening(); }
  void Dispose() override { StopListening(); }

 protected:
  const engine::Ref<Hierarchy::IInitialiser>& GetInitialiser() const { return initialiser_; }
  NotificationManagement::IListenAndNotify& GetNotificationBus() override;

 private:
  void StopListening();

  engine::Ref<Hierarchy::IInitialiser> initialiser_;
  engine::Ref<NotificationManagement::NotificationManager> notificationManager_;
};

// The proxy is a value of the owner's, by which the state reaches what it works on.
template <typename TProxy>
class BaseNotificationStateWithProxy : public BaseNotificationState {
 public:
  ENGINE_BASES(BaseNotificationStateWithProxy, BaseNotificationState);

  BaseNotificationStateWithProxy(const engine::Ref<Hierarchy::IInitialiser>& initialiser,
                                 TProxy proxy)
      : BaseNotificationState(initialiser), proxy_(std::move(proxy)) {}

 protected:
  const TProxy& GetProxy() const { return proxy_; }

 private:
  TProxy proxy_;
};

}  // namespace Brumbold::StateManagement
