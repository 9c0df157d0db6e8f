#pragma once

#include <cstdint>

#include "engine/base/event.h"

namespace Game {

// Tells screens when to refresh. Notices by itself when something in the saved game changes, such
// as money, cards, upgrades, buildings and names. Code that changes anything else on the screen
// must call RequestRefresh.
class StateChanges {
 public:
  void RequestRefresh() { isRefreshRequested_ = true; }

  // To be called once a frame, after all changes and before the screen is drawn. `saveChangeCount`
  // is the result of SaveGameManager::GetChangeCount.
  void Update(std::uint64_t saveChangeCount);

  // Raised soon after a change, but at most ten times per second. Also raised at least once a
  // second, for everything that changes with time, such as countdowns.
  engine::Event<>& RefreshIsNeeded() { return refreshIsNeeded_; }

 private:
  bool isRefreshRequested_ = true;
  std::uint64_t lastSaveChangeCount_ = 0;
  double lastRaised_ = 0;
  engine::EventSource<> refreshIsNeeded_;
};

}  // namespace Game
