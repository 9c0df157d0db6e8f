#include "engine/platform/termination_signals.h"

#include <atomic>
#include <cstddef>

namespace engine {

namespace {

// These signals don't ask the process to end. They only report a broken pipe, or a file that has
// reached its maximum size. If they are ignored, the write fails with an error instead, which is
// enough.
bool IsHarmless(int signal) {
  return signal == SIGPIPE || signal == SIGXFSZ;
}

std::atomic<bool> endSignalArrived = false;
static_assert(std::atomic<bool>::is_always_lock_free);

void OnEndSignal(int) {
  endSignalArrived = true;
}

}  // namespace

TerminationSignals::TerminationSignals() {
  endSignalArrived = false;
  for (std::size_t index = 0; index < handledSignals.size(); ++index) {
    const int signal = handledSignals[index];
    sigaction(signal, nullptr, &previous_[index]);
    // Keep ignoring a signal that is already ignored. Somebody wants the process to outlive its
    // terminal, for example with nohup.
    if (previous_[index].sa_handler != SIG_IGN) {
      struct sigaction action = {};
      action.sa_handler = IsHarmless(signal) ? SIG_IGN : OnEndSignal;
      // Continue system calls that the signal has interrupted.
      action.sa_flags = SA_RESTART;
      sigaction(signal, &action, nullptr);
    }
  }
}

TerminationSignals::~TerminationSignals() {
  for (std::size_t index = 0; index < handledSignals.size(); ++index) {
    sigaction(handledSignals[index], &previous_[index], nullptr);
  }
}

bool TerminationSignals::HaveArrived() const {
  return endSignalArrived;
}

}  // namespace engine
