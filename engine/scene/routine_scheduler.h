#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/scene/routine.h"

namespace engine {

// Resumes the routines that are due, in the order in which they were started. Those that wait for a
// time cost nothing until it has come. A service.
class RoutineScheduler {
 public:
  // The owner keeps the handle, to stop the routine with itself, before the first step runs.
  RoutineHandle Add(Routine routine, const Ref<Component>& owner);
  void RunFirstStep(RoutineExecution& execution);

  // Runs a routine that no scheduler knows to its next wait, and returns that; nullptr when the
  // routine has ended. What it throws reaches the caller.
  static const RoutineWait* Step(RoutineExecution& execution);

  void ResumeDue();
  void ResumeAtEndOfFrame();

 private:
  // Routines that wait for a time of one clock.
  class Sleepers {
   public:
    void Add(RoutineHandle execution);
    // Moves those whose time has come to the end of the list, in no order.
    void Wake(double now, std::vector<RoutineHandle>& woken);

   private:
    static bool IsLater(const RoutineHandle& first, const RoutineHandle& second);

    // A heap with the earliest on top.
    std::vector<RoutineHandle> heap_;
    // At this size the routines that were stopped in their sleep are taken out.
    std::size_t full_ = 16;
  };

  void WakeSleepers();
  void PutToSleep();

  // By the order of their starts.
  std::vector<RoutineHandle> awake_;
  Sleepers gameTime_;
  Sleepers realTime_;
  std::int64_t lastNumber_ = 0;
};

}  // namespace engine
