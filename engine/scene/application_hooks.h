#pragma once

#include <functional>
#include <vector>

#include "engine/base/function_ref.h"

namespace engine {

// The round of hooks that tells all components that the application pauses, resumes or ends. A
// service.
class ApplicationHooks {
 public:
  bool AreRunning() const { return running_; }

  // After the last hook of the present round: for what many of them give a reason for and one time
  // is enough. Each runs under a guard of its own.
  void RunAfterwards(std::function<void()> work) { afterwards_.push_back(std::move(work)); }

  // Only for the application.
  void Run(FunctionRef<void()> hooks);

 private:
  bool running_ = false;
  std::vector<std::function<void()>> afterwards_;
};

}  // namespace engine
