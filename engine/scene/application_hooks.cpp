#include "engine/scene/application_hooks.h"

#include <utility>

#include "engine/base/logger.h"

namespace engine {

void ApplicationHooks::Run(FunctionRef<void()> hooks) {
  running_ = true;
  hooks();
  running_ = false;
  for (const std::function<void()>& work : std::exchange(afterwards_, {})) {
    CatchAndLog(nullptr, work);
  }
}

}  // namespace engine
