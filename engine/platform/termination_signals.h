#pragma once

#include <signal.h>

#include <array>

namespace engine {

// Catches the signals that ask the process to end (a closed terminal, an interrupt, a shutdown), so
// that the main loop can save the game first. Only one TerminationSignals can exist at a time.
class TerminationSignals {
 public:
  TerminationSignals();
  // Restores the previous signal handlers.
  ~TerminationSignals();
  TerminationSignals(const TerminationSignals&) = delete;
  TerminationSignals& operator=(const TerminationSignals&) = delete;

  bool HaveArrived() const;

 private:
  static constexpr std::array handledSignals = {SIGTERM, SIGINT, SIGHUP, SIGPIPE, SIGXFSZ};

  std::array<struct sigaction, handledSignals.size()> previous_ = {};
};

}  // namespace engine
