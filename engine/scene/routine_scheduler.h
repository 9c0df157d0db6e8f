#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/scene/routine.h"

namespace engine {

struct FrameTime;

// Resumes the routines that are due, in the order in which they were started. Routines that wait
// for a time are not checked until that time has come. Get it with GetService<RoutineScheduler>().
class RoutineScheduler {
 public:
  // Adds a routine without running it, so that the owner can first store the handle. The owner
  // needs the handle to stop the routine.
  RoutineHandle Add(Routine routine, const Ref<Component>& owner);
  void RunFirstStep(RoutineExecution& execution);

  // Runs a routine until its next wait, and returns that wait, or nullptr if the routine has ended.
  // Only for routines that weren't passed to Add. Exceptions reach the caller.
  static const RoutineWait* Step(RoutineExecution& execution);

  void ResumeDue();
  void ResumeAtEndOfFrame();

 private:
  // Routines that wait for a time, measured either in game time or in real time.
  class Sleepers {
   public:
    void Add(RoutineHandle execution);
    // Removes all due routines from the heap, and appends them to `woken` in no particular order.
    void Wake(double now, std::vector<RoutineHandle>& woken);

   private:
    static bool IsLater(const RoutineHandle& first, const RoutineHandle& second);

    // A heap. The routine that is due first is on top.
    std::vector<RoutineHandle> heap_;
    static constexpr std::size_t minimumCleanUpSize = 16;
    // When the heap reaches this size, the stopped routines in it are removed.
    std::size_t cleanUpSize_ = minimumCleanUpSize;
  };

  static void ResumeIfDue(RoutineExecution& execution, const FrameTime& now);
  // Moves the routines whose time has come to awake_.
  void WakeSleepers();
  // Moves the routines that wait for a time out of awake_, and removes the ended ones.
  void PutToSleep();

  // The routines that are checked in every frame, in the order in which they were started.
  std::vector<RoutineHandle> awake_;
  Sleepers gameTime_;
  Sleepers realTime_;
  std::int64_t lastNumber_ = 0;
};

}  // namespace engine
