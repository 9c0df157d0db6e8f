#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/kernel/error_value.h"

namespace Brumbold {

// The log category for messages that don't belong to a particular operation.
struct OperationLog {
  static constexpr std::string_view category = "Brumbold.AsynchronousOperation";
};

// The callbacks through which an asynchronous call reports that it has ended without a result.
// Derived interfaces add OnComplete, for success. Normally, a call reports only one outcome.
class IAsynchronousOperationFailure {
 public:
  virtual ~IAsynchronousOperationFailure() = default;

  virtual void OnFailed(const std::shared_ptr<Error::IError>& error) = 0;
  virtual void OnException(const std::exception_ptr& exception) = 0;
  virtual void OnCancel() = 0;
};

// TData is the type of the result. Without a result, use IAsynchronousOperation<>.
template <typename... TData>
class IAsynchronousOperation : public IAsynchronousOperationFailure {
 public:
  virtual void OnComplete(const TData&... data) = 0;
};

// An ordered list of callbacks. Copies are independent of each other. Callbacks may be added and
// removed from any thread. If a callback throws, Run stops and passes the exception on.
template <typename... Arguments>
class CallbackList {
 public:
  using Callback = std::function<void(Arguments...)>;
  using Token = std::uint64_t;

  CallbackList() = default;
  CallbackList(const CallbackList& other) : entries_(other.entries_.load()) {}
  CallbackList& operator=(const CallbackList& other) {
    entries_ = other.entries_.load();
    return *this;
  }

  // Returns a token. Pass it to Remove, to remove the callback from this list or from a copy of the
  // list. Ignores an empty callback.
  Token Add(Callback callback) {
    static std::atomic<Token> lastToken = 0;
    const Token token = ++lastToken;
    if (callback) {
      Change([&](Entries& entries) { entries.push_back({token, callback}); });
    }
    return token;
  }
  void Remove(Token token) {
    Change([token](Entries& entries) {
      std::erase_if(entries, [token](const Entry& entry) { return entry.token == token; });
    });
  }

  bool IsEmpty() const {
    const auto entries = entries_.load();
    return entries == nullptr || entries->empty();
  }

  void Run(Arguments... arguments) const {
    if (const auto entries = entries_.load()) {
      for (const Entry& entry : *entries) {
        entry.callback(arguments...);
      }
    }
  }

 private:
  struct Entry {
    Token token;
    Callback callback;
  };
  using Entries = std::vector<Entry>;

  // Replaces `entries_` with a changed copy.
  template <typename Edit>
  void Change(Edit edit) {
    std::shared_ptr<const Entries> oldEntries = entries_.load();
    std::shared_ptr<const Entries> newEntries;
    do {
      Entries copy = oldEntries != nullptr ? *oldEntries : Entries();
      edit(copy);
      newEntries = std::make_shared<const Entries>(std::move(copy));
      // If another thread has replaced `entries_` in the meantime, this loads the new value into
      // oldEntries and returns false. Then start again with that value.
    } while (!entries_.compare_exchange_weak(oldEntries, newEntries));
  }

  // Each change replaces `entries_` instead of modifying the old entries, because copies of this
  // CallbackList may share them.
  std::atomic<std::shared_ptr<const Entries>> entries_;
};

// The callbacks that a caller passes to an asynchronous call. The caller can pass a single
// completion callback, nothing ({}), or an operation prepared beforehand:
//
//   ReadFile(path, [](const std::vector<std::uint8_t>& bytes) { ... });
//
//   DefaultAsynchronousOperation<> operation = [] { ... };
//   operation.failedAction.Add([](const auto& error) { ... });
//   WriteFile(path, bytes, operation);
//
// The call copies the operation, so callbacks that are added later have no effect on it.
template <typename... TData>
class DefaultAsynchronousOperation final : public IAsynchronousOperation<TData...> {
 public:
  using Completion = std::function<void(const TData&...)>;

  DefaultAsynchronousOperation() = default;

  template <std::convertible_to<Completion> Callback>
  DefaultAsynchronousOperation(Callback onCompletion) {  // NOLINT: implicit on purpose.
    completionAction.Add(std::move(onCompletion));
  }

  // Forwards completion, failures, exceptions and cancellation to `other`.
  template <std::derived_from<IAsynchronousOperation<TData...>> Other>
  DefaultAsynchronousOperation(std::shared_ptr<Other> other)  // NOLINT: implicit on purpose.
      : DefaultAsynchronousOperation([other](const TData&... data) { other->OnComplete(data...); },
                                     other) {}

  // Calls onCompletion on success. Forwards failures, exceptions and cancellation to another
  // operation:
  //
  //   Load(name, DefaultAsynchronousOperation<Scene>([...](const Scene& scene) { ... }, other));
  template <std::derived_from<IAsynchronousOperationFailure> Other>
  DefaultAsynchronousOperation(Completion onCompletion, std::shared_ptr<Other> other) {
    completionAction.Add(std::move(onCompletion));
    failedAction.Add([other](const auto& error) { other->OnFailed(error); });
    exceptionAction.Add([other](const auto& exception) { other->OnException(exception); });
    cancelAction.Add([other] { other->OnCancel(); });
  }
  template <typename... TOtherData>
  DefaultAsynchronousOperation(Completion onCompletion,
                               const DefaultAsynchronousOperation<TOtherData...>& other)
      : failedAction(other.failedAction),
        exceptionAction(other.exceptionAction),
        cancelAction(other.cancelAction) {
    completionAction.Add(std::move(onCompletion));
  }

  // The const versions are for lambdas that have captured the operation by value.
  void OnComplete(const TData&... data) const { completionAction.Run(data...); }
  void OnFailed(const std::shared_ptr<Error::IError>& error) const {
    if (failedAction.IsEmpty()) {
      error->Log();
    } else {
      failedAction.Run(error);
    }
  }
  // Drops the exception if there is no callback for it.
  void OnException(const std::exception_ptr& exception) const { exceptionAction.Run(exception); }
  void OnCancel() const { cancelAction.Run(); }

  void OnComplete(const TData&... data) override { std::as_const(*this).OnComplete(data...); }
  void OnFailed(const std::shared_ptr<Error::IError>& error) override {
    std::as_const(*this).OnFailed(error);
  }
  void OnException(const std::exception_ptr& exception) override {
    std::as_const(*this).OnException(exception);
  }
  void OnCancel() override { std::as_const(*this).OnCancel(); }

  CallbackList<const TData&...> completionAction;
  CallbackList<const std::shared_ptr<Error::IError>&> failedAction;
  CallbackList<const std::exception_ptr&> exceptionAction;
  CallbackList<> cancelAction;
};

}  // namespace Brumbold
