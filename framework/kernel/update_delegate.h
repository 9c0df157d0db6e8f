#pragma once

#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <utility>

#include "engine/base/method_identity.h"
#include "framework/kernel/update_type.h"

namespace Brumbold::Execution {

// An update callback. Two delegates are equal if they call the same method of the same object. A
// delegate made from a function is equal only to its copies.
class UpdateDelegate {
 public:
  template <typename Owner, typename Class>
  UpdateDelegate(Owner* owner, UpdateState (Class::*method)())
      : identity_(owner, method), call_(&CallMethod<Owner, UpdateState (Class::*)()>) {}

  // Keeps the object alive for as long as this delegate or a copy exists.
  template <typename Owner, typename Class>
  UpdateDelegate(std::shared_ptr<Owner> owner, UpdateState (Class::*method)())
      : UpdateDelegate(owner.get(), method) {
    keptAlive_ = std::move(owner);
  }

  explicit UpdateDelegate(std::function<UpdateState()> call)
      : UpdateDelegate(std::make_shared<Function>(std::move(call)), &Function::Call) {}

  UpdateState operator()() const { return call_(identity_); }

  bool operator==(const UpdateDelegate& other) const { return identity_ == other.identity_; }
  std::size_t Hash() const { return identity_.Hash(); }

 private:
  struct Function {
    explicit Function(std::function<UpdateState()> function) : function(std::move(function)) {}
    UpdateState Call() { return function(); }

    std::function<UpdateState()> function;
  };

  // Calls the stored method, whose pointer the identity keeps as plain bytes, on the stored object.
  // This runs for every handler in every frame, so it has to be fast.
  template <typename Owner, typename Method>
  static UpdateState CallMethod(const engine::MethodIdentity& identity) {
    Method method;
    std::memcpy(&method, identity.bytes, sizeof method);
    return (static_cast<Owner*>(const_cast<void*>(identity.owner))->*method)();
  }

  engine::MethodIdentity identity_;
  UpdateState (*call_)(const engine::MethodIdentity&);
  std::shared_ptr<void> keptAlive_;
};

}  // namespace Brumbold::Execution

template <>
struct std::hash<Brumbold::Execution::UpdateDelegate> {
  std::size_t operator()(const Brumbold::Execution::UpdateDelegate& callback) const {
    return callback.Hash();
  }
};
