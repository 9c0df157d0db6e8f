#pragma once

#include <signal.h>

#include <array>

namespace engine {

// Catches the signals that ask the process to end (a closed terminal, an interrupt, a shutdown), so
// that the main loop can save the game first. Only one EndSignals can exist at a time.
class EndSignals {
 public:
  EndSignals();
  // Restores the previous signal handlers.
  ~EndSignals();
  EndSignals(const EndSignals&) = delete;
  EndSignals& operator=(const EndSignals&) = delete;

  bool HaveArrived() const;

 private:
  static constexpr std::array handledSignals = {SIGTERM, SIGINT, SIGHUP, SIGPIPE, SIGXFSZ};

  std::array<struct sigaction, handledSignals.size()> previous_ = {};
};

}  // namespace engine
