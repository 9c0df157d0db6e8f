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

// Something that takes its time to get ready, and says when it is.
class IController {
 public:
  virtual ~IController() = default;

  virtual bool IsInitialised() const = 0;
  // In the frame after the controller has declared itself ready.
  virtual engine::Event<IController&>& OnInitialisationComplete() = 0;
  // Back to where it was before it got ready.
  virtual void Reset() = 0;
  virtual void Dispose() = 0;
};

// Keeps track of a controller's readiness. The report comes in the next update pass, so that
// listeners never run inside the code that declares it.
template <typename TController>
class ControllerInitialisationWrapper {
 public:
  enum class State { Uninitialised = 0, Initialising = 1, Initialised = 2 };

  // The controller and its executors must outlive the wrapper.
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
    } else if (state_ == State::Uninitialised) {
      state_ = State::Initialising;
      completionHandle_ = asyncExecutors_.DeferExecution([this] {
        state_ = State::Initialised;
        completionHandle_ = nullptr;
        onInitialised_(controller_);
      });
    }
  }

  void Reset() {
    state_ = State::Uninitialised;
    Helper::HandleHelper::CancelAndMakeDefault(completionHandle_);
  }

 private:
  TController& controller_;
  Execution::AsyncExecutorCollection& asyncExecutors_;
  std::function<void(TController&)> onInitialised_;
  std::shared_ptr<Execution::IAsyncExecutor> completionHandle_;
  State state_ = State::Uninitialised;
};

// A controller that is a data asset on the notification bus. Its class calls SetInitialised.
template <typename... TProxy>
class BaseNotificationController : public EngineWrapper::BaseNotificationObject<TProxy...>,
                                   public IController {
  using Base = EngineWrapper::BaseNotificationObject<TProxy...>;

 public:
  ENGINE_BASES(BaseNotificationController, Base);

  using Base::Setup;
  void Setup(const engine::Ref<Hierarchy::IInitialiser>& initialiser, TProxy... proxy) override {
    Base::Setup(initialiser, std::move(proxy)...);
    initialisationWrapper_ =
        std::make_unique<ControllerInitialisationWrapper<BaseNotificationController>>(
            *this, this->GetAsynchronousExecutors(), [](BaseNotificationController& controller) {
              controller.OnInitialised();
              controller.onInitialisationComplete_.Raise(controller);
            });
  }

  // False before the set-up.
  bool IsInitialised() const override {
    return initialisationWrapper_ != nullptr && initialisationWrapper_->IsInitialised();
  }
  engine::Event<IController&>& OnInitialisationComplete() override {
    return onInitialisationComplete_;
  }

  void Reset() override {
    // While its executor still runs: a reset controller can get ready again.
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
  // An invalid-operation error before the set-up and after the disposal.
  void SetInitialised(bool initialised) {
    if (initialisationWrapper_ == nullptr) {
      throw engine::InvalidOperationError("A controller needs its set-up before it can be ready.");
    }
    initialisationWrapper_->SetInitialised(initialised);
  }

  // Before the listeners hear of it.
  virtual void OnInitialised() = 0;

 private:
  std::unique_ptr<ControllerInitialisationWrapper<BaseNotificationController>>
      initialisationWrapper_;
  engine::EventSource<IController&> onInitialisationComplete_;
};

}  // namespace Brumbold::Pattern
