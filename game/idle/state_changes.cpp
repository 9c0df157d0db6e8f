#include "game/idle/state_changes.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"

namespace Game {

namespace {

// The shortest and the longest real time between two RefreshIsNeeded events, in seconds.
constexpr double minInterval = 0.1;
constexpr double maxInterval = 1;

}  // namespace

void StateChanges::Update(std::uint64_t saveChangeCount) {
  if (saveChangeCount != lastSaveChangeCount_) {
    isRefreshRequested_ = true;
    lastSaveChangeCount_ = saveChangeCount;
  }
  // Also refresh from time to time without a request, because some things change with the time.
  const double now = engine::GetService<engine::FrameTime>().preciseUnscaledTime;
  const double interval = isRefreshRequested_ ? minInterval : maxInterval;
  if (now - lastRaised_ < interval) {
    return;
  }
  lastRaised_ = now;
  isRefreshRequested_ = false;
  refreshIsNeeded_.Raise();
}

}  // namespace Game
