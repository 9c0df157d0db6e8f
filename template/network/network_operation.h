#pragma once

#include <exception>
#include <functional>

#include "framework/kernel/error_value.h"

namespace Brumbold::Networking {

// The ways in which a network operation can fail. For each operation, either OnComplete or exactly
// one of these functions is called.
template <typename TStatus>
class INetworkOperationCommon {
 public:
  virtual ~INetworkOperationCommon() = default;

  virtual void OnIncomplete(const TStatus& status) = 0;
  virtual void OnTimeout() = 0;
  virtual void OnFailed(const Brumbold::Error::IError& error) = 0;
  virtual void OnException(const std::exception_ptr& exception) = 0;
  virtual void OnCancel() = 0;
};

// TData is the result of a successful operation, if it has one.
template <typename TStatus, typename... TData>
class INetworkOperation : public INetworkOperationCommon<TStatus> {
 public:
  virtual void OnComplete(const TStatus& status, const TData&... data) = 0;
};

// An operation with one callback for each result. Callbacks may be empty.
template <typename TStatus, typename... TData>
class DefaultNetworkOperation final : public INetworkOperation<TStatus, TData...> {
 public:
  std::function<void(const TStatus&, const TData&...)> completeAction;
  std::function<void(const TStatus&)> incompleteAction;
  std::function<void()> timeoutAction;
  std::function<void(const Brumbold::Error::IError&)> failedAction;
  std::function<void(const std::exception_ptr&)> exceptionAction;
  std::function<void()> cancelAction;

  void OnComplete(const TStatus& status, const TData&... data) override {
    Call(completeAction, status, data...);
  }
  void OnIncomplete(const TStatus& status) override { Call(incompleteAction, status); }
  void OnTimeout() override { Call(timeoutAction); }
  void OnFailed(const Brumbold::Error::IError& error) override { Call(failedAction, error); }
  void OnException(const std::exception_ptr& exception) override {
    Call(exceptionAction, exception);
  }
  void OnCancel() override { Call(cancelAction); }

 private:
  template <typename Action, typename... Arguments>
  static void Call(const Action& action, const Arguments&... arguments) {
    if (action) {
      action(arguments...);
    }
  }
};

}  // namespace Brumbold::Networking
