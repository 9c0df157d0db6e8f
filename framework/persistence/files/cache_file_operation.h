#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "framework/kernel/asynchronous_operation.h"
#include "framework/persistence/files/cache_manager.h"

namespace Brumbold::Cache {

// The callbacks of an operation that uses a cache file. If the operation fails, they release the
// file, so that others can use it, and then call onFailure.
template <typename TInterface>
class FilePathFailureOperation : public TInterface {
 public:
  FilePathFailureOperation(std::shared_ptr<CacheManager::IFilePath> disposeFilePath,
                           std::function<void()> onFailure)
      : filePath_(std::move(disposeFilePath)), failureAction_(std::move(onFailure)) {}

  void OnFailed(const std::shared_ptr<Error::IError>& /*error*/) override { Fail(); }
  void OnException(const std::exception_ptr& /*exception*/) override { Fail(); }
  void OnCancel() override { Fail(); }

 protected:
  const std::shared_ptr<CacheManager::IFilePath> filePath_;

 private:
  void Fail() {
    filePath_->Dispose();
    if (failureAction_) {
      failureAction_();
    }
  }

  const std::function<void()> failureAction_;
};

using FilePathAsynchronousOperationFailure =
    FilePathFailureOperation<IAsynchronousOperationFailure>;

// Whether to release the cache file after a success, before onSuccess is called. If not, the caller
// must release it, so that others can use it. After a failure, the file is always released.
enum class DisposeOnSuccess { No, Yes };

template <typename... TData>
class FilePathAsynchronousOperation final
    : public FilePathFailureOperation<IAsynchronousOperation<TData...>> {
 public:
  FilePathAsynchronousOperation(std::shared_ptr<CacheManager::IFilePath> disposeFilePath,
                                std::function<void(const TData&...)> onSuccess,
                                std::function<void()> onFailure, DisposeOnSuccess disposeOnSuccess)
      : FilePathFailureOperation<IAsynchronousOperation<TData...>>(std::move(disposeFilePath),
                                                                   std::move(onFailure)),
        successAction_(std::move(onSuccess)),
        disposeOnSuccess_(disposeOnSuccess) {}

  void OnComplete(const TData&... data) override {
    if (disposeOnSuccess_ == DisposeOnSuccess::Yes) {
      this->filePath_->Dispose();
    }
    if (successAction_) {
      successAction_(data...);
    }
  }

 private:
  const std::function<void(const TData&...)> successAction_;
  const DisposeOnSuccess disposeOnSuccess_;
};

}  // namespace Brumbold::Cache
