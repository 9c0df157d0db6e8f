#pragma once

namespace Brumbold {

// Represents an asynchronous call that may still be running.
class IHandle {
 public:
  virtual ~IHandle() = default;

  // Cancels the call, which reports the cancellation immediately. Most classes return false if the
  // call had already ended, but executors throw InvalidOperationError.
  virtual bool Cancel() = 0;
};

}  // namespace Brumbold

// Functions that cancel or dispose an object. They accept any kind of pointer or reference, and
// ignore an empty one.

namespace Brumbold::Helper::HandleHelper {

template <typename THandle>
void Cancel(const THandle& handle) {
  if (handle) {
    handle->Cancel();
  }
}

template <typename THandle>
void CancelAndMakeDefault(THandle& handle) {
  // Cancel a copy, because a cancel callback may clear `handle`.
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
