#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/base/method_identity.h"
#include "engine/scene/component.h"

namespace engine {

// Calls methods after a delay. A service; use it through the functions below.
class DelayedCalls {
 public:
  DelayedCalls();

  void Add(const Ref<Component>& owner, const MethodIdentity& identity,
           std::function<void()> function, float seconds);
  void Cancel(const MethodIdentity& identity);
  bool IsPending(const MethodIdentity& identity) const;

 private:
  struct Call {
    Ref<Component> owner;
    MethodIdentity identity;
    // Empty after the call was made or cancelled.
    std::function<void()> function;
    double dueTime;
    std::int64_t requestedInFrame;
  };

  void Run();

  std::vector<Call> calls_;
};

}  // namespace engine

#include "engine/base/services.h"

namespace engine {

// Calls a component's method once after this many seconds of game time, but never in the current
// frame. Disabled components and inactive objects get the call, too, but destroyed ones don't.
// Several calls of the same method can be pending.
template <typename Owner, typename Class>
void CallLater(Owner* owner, void (Class::*method)(), float seconds) {
  GetService<DelayedCalls>().Add(
      Ref<Component>(owner), MethodIdentity(owner, method), [owner, method] { (owner->*method)(); },
      seconds);
}

// Cancels all pending calls of the method.
template <typename Owner, typename Class>
void CancelCalls(Owner* owner, void (Class::*method)()) {
  GetService<DelayedCalls>().Cancel(MethodIdentity(owner, method));
}

template <typename Owner, typename Class>
bool IsCallPending(Owner* owner, void (Class::*method)()) {
  return GetService<DelayedCalls>().IsPending(MethodIdentity(owner, method));
}

}  // namespace engine
