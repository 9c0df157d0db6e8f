#include "engine/platform/end_signals.h"

#include <atomic>
#include <cstddef>

namespace engine {

namespace {

// A broken pipe is no wish to end: a server or a reader of the output has gone. Nor is a file that
// may not grow any more. The write that met it fails by itself.
bool IsIgnored(int signal) {
  return signal == SIGPIPE || signal == SIGXFSZ;
}

std::atomic<bool> endSignalArrived = false;
static_assert(std::atomic<bool>::is_always_lock_free);

void NoteEndSignal(int) {
  endSignalArrived = true;
}

}  // namespace

EndSignals::EndSignals() {
  endSignalArrived = false;
  for (std::size_t index = 0; index < handledSignals.size(); ++index) {
    const int signal = handledSignals[index];
    sigaction(signal, nullptr, &previous_[index]);
    // Whoever started the process may have it outlive its terminal.
    if (previous_[index].sa_handler != SIG_IGN) {
      struct sigaction action = {};
      action.sa_handler = IsIgnored(signal) ? SIG_IGN : NoteEndSignal;
      action.sa_flags = SA_RESTART;
      sigaction(signal, &action, nullptr);
    }
  }
}

EndSignals::~EndSignals() {
  for (std::size_t index = 0; index < handledSignals.size(); ++index) {
    sigaction(handledSignals[index], &previous_[index], nullptr);
  }
}

bool EndSignals::HaveArrived() const {
  return endSignalArrived;
}

}  // namespace engine
