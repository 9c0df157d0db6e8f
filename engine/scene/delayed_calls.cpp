#include "engine/scene/delayed_calls.h"

#include <algorithm>
#include <utility>

#include "engine/base/logger.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"

namespace engine {

DelayedCalls::DelayedCalls() {
  GetService<FrameSteps>().Add(FrameStep::Timers, [this] { Run(); });
}

void DelayedCalls::Add(const Ref<Component>& owner, const MethodIdentity& identity,
                       std::function<void()> function, float seconds) {
  const FrameTime& now = GetService<FrameTime>();
  calls_.push_back(
      {owner, identity, std::move(function), now.preciseTime + seconds, now.frameCount});
}

void DelayedCalls::Cancel(const MethodIdentity& identity) {
  for (Call& call : calls_) {
    if (call.identity == identity) {
      // Leave the call in the list, because Run may be looping over it. Run removes it at the end.
      call.function = nullptr;
    }
  }
}

bool DelayedCalls::IsPending(const MethodIdentity& identity) const {
  return std::any_of(calls_.begin(), calls_.end(), [&identity](const Call& call) {
    return call.function && call.owner && call.identity == identity;
  });
}

void DelayedCalls::Run() {
  const FrameTime& now = GetService<FrameTime>();
  // Count the calls before the loop, because calls that are added during the loop aren't due in
  // this frame.
  const std::size_t count = calls_.size();
  for (std::size_t index = 0; index < count; ++index) {
    Call& call = calls_[index];
    const bool isDue = call.dueTime <= now.preciseTime && call.requestedInFrame < now.frameCount;
    if (!isDue) {
      continue;
    }
    // Copy what is needed, because the function may add calls, which moves `call` in memory.
    const Ref<Component> owner = call.owner;
    const std::function<void()> function = std::exchange(call.function, nullptr);
    if (owner && function) {
      CatchAndLog(owner, function);
    }
  }
  std::erase_if(calls_, [](const Call& call) { return !call.function || !call.owner; });
}

}  // namespace engine
