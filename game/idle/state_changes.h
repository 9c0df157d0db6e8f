#pragma once

#include <cstdint>

#include "engine/base/event.h"

namespace Game {

// Tells screens when to refresh. It notices changes to the save document by itself, such as money,
// cards, upgrades, buildings and names. Code that changes anything else that screens show must call
// RequestRefresh.
class StateChanges {
 public:
  void RequestRefresh() { isRefreshRequested_ = true; }

  // To be called once a frame, after everything that may change something and before the screen is
  // drawn. Takes the number of changes that the save document has counted.
  void Update(std::uint64_t savedChanges);

  // Raised soon after a change, but not for every single coin. Also raised at least once a second,
  // for everything that changes with time, such as countdowns.
  engine::Event<>& RefreshIsNeeded() { return refreshIsNeeded_; }

 private:
  bool isRefreshRequested_ = true;
  std::uint64_t savedChanges_ = 0;
  double lastRaised_ = 0;
  engine::EventSource<> refreshIsNeeded_;
};

}  // namespace Game
