#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/event.h"
#include "engine/type/type.h"
#include "framework/kernel/async_executor_collection.h"
#include "framework/kernel/base_notification_object.h"

namespace Brumbold::Pattern {

// An object that takes some time to initialise, and raises an event when it is ready.
class IController {
 public:
  virtual ~IController() = default;

  virtual bool IsInitialised() const = 0;
  // Raised in the next update after the controller has become ready.
  virtual engine::Event<IController&>& OnInitialisationComplete() = 0;
  // Puts the controller back into its uninitialised state.
  virtual void Reset() = 0;
  virtual void Dispose() = 0;
};

// Keeps track of whether a controller is ready. Calls onInitialised in the next update, so that
// listeners never run inside SetInitialised.
template <typename TController>
class ControllerInitialisationWrapper {
 public:
  enum class State { Uninitialised = 0, Initialising = 1, Initialised = 2 };

  // `controller` and `asyncExecutors` must outlive this wrapper.
  ControllerInitialisationWrapper(TController& controller,
                                  Execution::AsyncExecutorCollection& asyncExecutors,
                                  std::function<void(TController&)> onInitialised)
      : controller_(controller),
        asyncExecutors_(asyncExecutors),
        onInitialised_(std::move(onInitialised)) {}
  ~ControllerInitialisationWrapper() { Reset(); }
  ControllerInitialisationWrapper(const ControllerInitialisationWrapper&) = delete;
  ControllerInitialisationWrapper& operator=(const ControllerInitialisationWrapper&) = delete;

  bool IsInitialised() const { return state_ == State::Initialised; }

  void SetInitialised(bool initialised) {
    if (!initialised) {
      Reset();
      return;
    }
    if (state_ != State::Uninitialised) {
      return;
    }
    state_ = State::Initialising;
    completionHandle_ = asyncExecutors_.DeferExecution([this] {
      state_ = State::Initialised;
      completionHandle_ = nullptr;
      onInitialised_(controller_);
    });
  }

  void Reset() {
    state_ = State::Uninitialised;
    Helper::HandleHelper::CancelAndMakeDefault(completionHandle_);
  }

 private:
  TController& controller_;
  Execution::AsyncExecutorCollection& asyncExecutors_;
  std::function<void(TController&)> onInitialised_;
  // The deferred call of onInitialised_, while the state is Initialising.
  std::shared_ptr<Execution::IAsyncExecutor> completionHandle_;
  State state_ = State::Uninitialised;
};

// Base of controllers that can send and receive notifications. The derived class calls
// SetInitialised when it is ready.
template <typename... TProxy>
class BaseNotificationController : public EngineWrapper::BaseNotificationObject<TProxy...>,
                                   public IController {
  using Base = EngineWrapper::BaseNotificationObject<TProxy...>;

 public:
  ENGINE_BASES(BaseNotificationController, Base);

  using Base::Setup;
  void Setup(const engine::Ref<Hierarchy::IInitialiser>& initialiser, TProxy... proxy) override {
    Base::Setup(initialiser, std::move(proxy)...);
    const auto reportInitialised = [](BaseNotificationController& controller) {
      controller.OnInitialised();
      controller.onInitialisationComplete_.Raise(controller);
    };
    initialisationWrapper_ =
        std::make_unique<ControllerInitialisationWrapper<BaseNotificationController>>(
            *this, this->GetAsynchronousExecutors(), reportInitialised);
  }

  // False before Setup.
  bool IsInitialised() const override {
    return initialisationWrapper_ != nullptr && initialisationWrapper_->IsInitialised();
  }
  engine::Event<IController&>& OnInitialisationComplete() override {
    return onInitialisationComplete_;
  }

  void Reset() override {
    // Reset the wrapper first. It cancels its own task, which would throw if Base::Reset had
    // already cancelled that task.
    if (initialisationWrapper_ != nullptr) {
      initialisationWrapper_->Reset();
    }
    Base::Reset();
  }

  void Dispose() override {
    initialisationWrapper_ = nullptr;
    onInitialisationComplete_.Clear();
    Base::Dispose();
  }

 protected:
  // Throws InvalidOperationError before Setup and after Dispose.
  void SetInitialised(bool initialised) {
    if (initialisationWrapper_ == nullptr) {
      throw engine::InvalidOperationError("SetInitialised needs a call of Setup first.");
    }
    initialisationWrapper_->SetInitialised(initialised);
  }

  // Called before the listeners of OnInitialisationComplete.
  virtual void OnInitialised() = 0;

 private:
  std::unique_ptr<ControllerInitialisationWrapper<BaseNotificationController>>
      initialisationWrapper_;
  engine::EventSource<IController&> onInitialisationComplete_;
};

}  // namespace Brumbold::Pattern
