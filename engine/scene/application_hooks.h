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

  // Runs the work after the pause or quit hooks of all components. Use this for work that many
  // hooks may request, but that is needed only once, such as saving the game. An exception ends
  // only the work that throws it.
  void RunAfterwards(std::function<void()> work) { afterwards_.push_back(std::move(work)); }

  // First calls `hooks`, a function that must run the pause or quit hooks of all components. Then
  // runs the work from RunAfterwards. Only Application uses this.
  void Run(FunctionRef<void()> hooks);

 private:
  bool running_ = false;
  std::vector<std::function<void()>> afterwards_;
};

}  // namespace engine
