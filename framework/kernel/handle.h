#pragma once

namespace Brumbold {

// Stands for an asynchronous call that may still be running.
class IHandle {
 public:
  virtual ~IHandle() = default;

  // Returns whether the call was stopped; it then reports its cancellation before this returns.
  // False when it had ended already.
  virtual bool Cancel() = 0;
};

}  // namespace Brumbold

// Both work on any kind of pointer or reference, and leave an empty one alone.

namespace Brumbold::Helper::HandleHelper {

template <typename THandle>
void Cancel(const THandle& handle) {
  if (handle) {
    handle->Cancel();
  }
}

template <typename THandle>
void CancelAndMakeDefault(THandle& handle) {
  // A copy, since what the cancellation calls may clear the variable.
  Cancel(THandle(handle));
  handle = {};
}

}  // namespace Brumbold::Helper::HandleHelper

namespace Brumbold::Helper::DisposableHelper {

template <typename TDisposable>
void DisposeAndMakeDefault(TDisposable& disposable) {
  if (const TDisposable held = disposable) {
    held->Dispose();
  }
  disposable = {};
}

}  // namespace Brumbold::Helper::DisposableHelper
