/*
 * Connects an object's update handlers to executors that run them. WrappedObject passes its calls
 * to the ObjectWrapper that CreateWrapper makes. There, RegisterForUpdate binds the handler to a
 * new executor, records it in an array with one entry per type of update, and starts it in the
 * executor collection. When the executor ends, its callbacks clear the entry, so cancelling is
 * also the way to unregister.
 */
#include "framework/kernel/object_wrapper.h"

#include <string>

#include "engine/base/errors.h"

namespace Brumbold::EngineWrapper {

using Execution::UpdateDelegate;
using Execution::UpdateExecutor;
using Execution::UpdateState;
using Execution::UpdateType;

namespace {

// Being noreturn lets the handlers below call this without returning an UpdateState.
[[noreturn]] void ThrowUnexpectedBaseCall() {
  throw engine::InvalidOperationError("Don't call down to this base method - it's not necessary.");
}

}  // namespace

UpdateState IObjectWrapperEvents::OnUpdate() {
  ThrowUnexpectedBaseCall();
}

UpdateState IObjectWrapperEvents::OnLateUpdate() {
  ThrowUnexpectedBaseCall();
}

UpdateState IObjectWrapperEvents::OnFixedUpdate() {
  ThrowUnexpectedBaseCall();
}

Execution::AsyncExecutorCollection& ObjectWrapper::GetAsynchronousExecutors() {
  // Created on first use, so Reset and Dispose have nothing to do for an object that never started
  // an executor.
  if (asynchronousExecutors_ == nullptr) {
    asynchronousExecutors_ = std::make_unique<Execution::AsyncExecutorCollection>();
  }
  return *asynchronousExecutors_;
}

void ObjectWrapper::Reset() {
  if (asynchronousExecutors_ != nullptr) {
    asynchronousExecutors_->Reset();
  }
}

void ObjectWrapper::Dispose() {
  if (asynchronousExecutors_ != nullptr) {
    asynchronousExecutors_->Dispose();
    asynchronousExecutors_ = nullptr;
  }
}

bool ObjectWrapper::IsRegisteredForUpdate(UpdateType updateType) const {
  // The type is used as an index without a check, so its value must be 0, 1 or 2.
  return (*updateExecutorsByUpdateType_)[static_cast<std::size_t>(updateType)] != nullptr;
}

std::shared_ptr<UpdateExecutor> ObjectWrapper::RegisterForUpdate(UpdateType updateType) {
  // Throws if there is no such type of update, so this comes before the type is used as an index.
  const UpdateDelegate handler = GetHandler(updateType);
  const std::size_t index = static_cast<std::size_t>(updateType);
  if (IsRegisteredForUpdate(updateType)) {
    throw engine::DuplicateKeyError("An item with the same key has already been added. Key: " +
                                    std::to_string(index));
  }
  const std::shared_ptr<UpdateExecutor> executor = UpdateExecutor::Create(handler, updateType);
  // However the updates end, the object must be able to register for them again.
  const auto clearRegistration = [registrations = std::weak_ptr(updateExecutorsByUpdateType_),
                                  index](const auto&...) {
    if (const std::shared_ptr<Registrations> lockedRegistrations = registrations.lock()) {
      (*lockedRegistrations)[index] = nullptr;
    }
  };
  // The callbacks must be in place before the executor starts, or an early end would go unnoticed.
  // One lambda fits all four events because it takes any arguments and ignores them.
  executor->GetCallbacks().onComplete.Add(clearRegistration);
  executor->GetCallbacks().onCancel.Add(clearRegistration);
  executor->GetCallbacks().onFailed.Add(clearRegistration);
  executor->GetCallbacks().onException.Add(clearRegistration);
  (*updateExecutorsByUpdateType_)[index] = executor;
  // Starting comes after storing the entry. In the opposite order, an executor that ended during
  // the start would have its entry set after the callback had cleared it.
  GetAsynchronousExecutors().StartExecutor(executor);
  return executor;
}

void ObjectWrapper::UnregisterForUpdate(UpdateType updateType) {
  if (!IsRegisteredForUpdate(updateType)) {
    throw engine::KeyNotFoundError("The given key was not present in the dictionary.");
  }
  // This must be a copy of the pointer, not a reference to the entry: the entry is set to nullptr
  // during the cancellation, while the executor is still in use.
  const std::shared_ptr<UpdateExecutor> executor =
      (*updateExecutorsByUpdateType_)[static_cast<std::size_t>(updateType)];
  // This calls the onCancel callback from RegisterForUpdate, which clears the registration.
  GetAsynchronousExecutors().CancelExecutor(*executor);
}

UpdateDelegate ObjectWrapper::GetHandler(UpdateType updateType) const {
  switch (updateType) {
    case UpdateType::Update:
      // A pointer to a virtual member function calls the owner's override, so the throwing base
      // version is reached only if the owner registers without overriding the handler.
      return {&owner_, &IObjectWrapperEvents::OnUpdate};
    case UpdateType::LateUpdate:
      return {&owner_, &IObjectWrapperEvents::OnLateUpdate};
    case UpdateType::FixedUpdate:
      return {&owner_, &IObjectWrapperEvents::OnFixedUpdate};
  }
  // Reached for values without a case. A new type of update needs a case here and also a larger
  // Registrations array.
  throw engine::ArgumentError("Unexpected update-type " +
                              std::to_string(static_cast<int>(updateType)));
}

Execution::AsyncExecutorCollection& WrappedObject::GetAsynchronousExecutors() {
  return GetWrapper().GetAsynchronousExecutors();
}

void WrappedObject::Reset() {
  // Reset and IsRegisteredForUpdate accept a missing wrapper, whereas the calls that go through
  // GetWrapper throw NullReferenceError.
  if (wrapper_ != nullptr) {
    wrapper_->Reset();
  }
}

bool WrappedObject::IsRegisteredForUpdate(UpdateType updateType) const {
  return wrapper_ != nullptr && wrapper_->IsRegisteredForUpdate(updateType);
}

void WrappedObject::RegisterForUpdate(UpdateType updateType) {
  GetWrapper().RegisterForUpdate(updateType);
}

void WrappedObject::UnregisterForUpdate(UpdateType updateType) {
  GetWrapper().UnregisterForUpdate(updateType);
}

void WrappedObject::CreateWrapper() {
  wrapper_ = std::make_unique<ObjectWrapper>(*this);
}

void WrappedObject::DisposeWrapper() {
  // Clear the member first, so that cancel callbacks can't register for updates again.
  const std::unique_ptr<ObjectWrapper> wrapper = std::move(wrapper_);
  // The pointer is null if CreateWrapper was never called or the wrapper is already disposed, so
  // repeated calls are harmless.
  if (wrapper != nullptr) {
    wrapper->Dispose();
  }
}

ObjectWrapper& WrappedObject::GetWrapper() const {
  if (wrapper_ == nullptr) {
    throw engine::NullReferenceError("The object is not set up yet, or is disposed.");
  }
  return *wrapper_;
}

}  // namespace Brumbold::EngineWrapper
