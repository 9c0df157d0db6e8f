#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <utility>

#include "engine/base/method_identity.h"
#include "framework/kernel/update_type.h"

namespace Brumbold::Execution {

// A callback of an update pass. Two are equal when they call the same method of the same object;
// one that was made from a plain function equals its copies.
class UpdateDelegate {
 public:
  template <typename Owner, typename Class>
  UpdateDelegate(Owner* owner, UpdateState (Class::*method)())
      : identity_(owner, method), call_([owner, method] { return (owner->*method)(); }) {}

  // Keeps the object alive for as long as the callback is kept.
  template <typename Owner, typename Class>
  UpdateDelegate(std::shared_ptr<Owner> owner, UpdateState (Class::*method)())
      : identity_(owner.get(), method),
        call_([owner = std::move(owner), method] { return (owner.get()->*method)(); }) {}

  explicit UpdateDelegate(std::function<UpdateState()> call)
      : copies_(std::make_shared<char>()), call_(std::move(call)) {
    identity_.owner = copies_.get();
  }

  UpdateState operator()() const { return call_(); }

  bool operator==(const UpdateDelegate& other) const { return identity_ == other.identity_; }
  std::size_t Hash() const { return identity_.Hash(); }

 private:
  engine::MethodIdentity identity_;
  // Stands for the owner of a plain function.
  std::shared_ptr<char> copies_;
  std::function<UpdateState()> call_;
};

}  // namespace Brumbold::Execution

template <>
struct std::hash<Brumbold::Execution::UpdateDelegate> {
  std::size_t operator()(const Brumbold::Execution::UpdateDelegate& callback) const {
    return callback.Hash();
  }
};
