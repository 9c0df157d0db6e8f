#pragma once

#include <functional>
#include <vector>

#include "engine/base/function_ref.h"

namespace engine {

// Tells all components that the application pauses, resumes or quits. Get it with
// GetService<ApplicationHooks>().
class ApplicationHooks {
 public:
  bool AreRunning() const { return running_; }

  // Runs the work after the pause or quit hooks of all components, for example to save the changes
  // that these hooks have made.
  void RunAfterwards(std::function<void()> work) { afterwards_.push_back(std::move(work)); }

  // Only for Application. Calls `hooks`, which must run the pause or quit hooks of all components.
  // Then runs the work from RunAfterwards.
  void Run(FunctionRef<void()> hooks);

 private:
  bool running_ = false;
  std::vector<std::function<void()>> afterwards_;
};

}  // namespace engine
