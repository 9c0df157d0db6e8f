#pragma once

#include <signal.h>

#include <array>

namespace engine {

// Turns the system's wish that the process ends (a closed terminal, an interrupt, a shutdown) into
// a question for the main loop, which can then save the game first. One at a time.
class EndSignals {
 public:
  EndSignals();
  // The signals do again what they did before.
  ~EndSignals();
  EndSignals(const EndSignals&) = delete;
  EndSignals& operator=(const EndSignals&) = delete;

  bool HaveArrived() const;

 private:
  static constexpr std::array handledSignals = {SIGTERM, SIGINT, SIGHUP, SIGPIPE, SIGXFSZ};

  std::array<struct sigaction, handledSignals.size()> previous_ = {};
};

}  // namespace engine
