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

// A state of a ClassStateMachine. The machine owns the state, and disposes it after leaving it.
class IState {
 public:
  virtual ~IState() = default;

  // Whether RequestState may end this state. If not, only the state's own Update can end it.
  virtual bool CanBeInterruptedExternally() const = 0;
  virtual void Enter() = 0;
  // Returns the next state, or nullptr to stay in this one.
  virtual std::shared_ptr<IState> Update() = 0;
  virtual void RenderGui() = 0;
  virtual void Exit() = 0;
  virtual void Dispose() = 0;
};

class BaseState : public IState, public IDebugLogType {
 public:
  ENGINE_BASES(BaseState, IDebugLogType);

  bool CanBeInterruptedExternally() const override { return true; }
  // An override must call this base function.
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

// A state that sends and receives notifications. Its subscriptions end when the machine leaves the
// state.
class BaseNotificationState : public BaseState,
                              public NotificationManagement::INotificationListener,
                              public NotificationManagement::NotificationForwarder {
 public:
  ENGINE_BASES(BaseNotificationState, BaseState);

  explicit BaseNotificationState(const engine::Ref<Hierarchy::IInitialiser>& initialiser);

  // An override must call this base function.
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

// TProxy is a value that the owner passes to the state, to give it access to the owner's objects.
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
