#include "engine/scene/application_hooks.h"

#include <utility>

#include "engine/base/logger.h"

namespace engine {

void ApplicationHooks::Run(FunctionRef<void()> hooks) {
  running_ = true;
  hooks();  // Throws nothing: an exception ends only the component's hook, and is logged.
  running_ = false;
  // Empty afterwards_ before the loop, because the work may call RunAfterwards again.
  const std::vector<std::function<void()>> due = std::exchange(afterwards_, {});
  for (const std::function<void()>& work : due) {
    CatchAndLog(nullptr, work);
  }
}

}  // namespace engine
