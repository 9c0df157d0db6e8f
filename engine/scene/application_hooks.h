#pragma once

#include <functional>
#include <vector>

#include "engine/base/function_ref.h"

namespace engine {

// Tells all components that the application pauses, resumes or quits. A service.
class ApplicationHooks {
 public:
  bool AreRunning() const { return running_; }

  // Runs the work after all components have been told. Use this for work that is only needed once
  // although many hooks may cause it, such as saving the game. An exception doesn't stop the work
  // that was added by others.
  void RunAfterwards(std::function<void()> work) { afterwards_.push_back(std::move(work)); }

  // Only for Application.
  void Run(FunctionRef<void()> hooks);

 private:
  bool running_ = false;
  std::vector<std::function<void()>> afterwards_;
};

}  // namespace engine
