#pragma once

#include <cstddef>
#include <vector>

#include "engine/scene/routine.h"

namespace engine {

// Resumes the routines that are due, in the order in which they were started. A service.
class RoutineScheduler {
 public:
  // The owner keeps the handle, to stop the routine with itself, before the first step runs.
  RoutineHandle Add(Routine routine, const Ref<Component>& owner);
  void RunFirstStep(RoutineExecution& execution);

  void ResumeDue();
  void ResumeAtEndOfFrame();

 private:
  template <typename IsDue>
  void ResumeAll(IsDue isDue);

  std::vector<RoutineHandle> running_;
};

}  // namespace engine
