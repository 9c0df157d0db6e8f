#include "game/idle/state_changes.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"

namespace Game {

namespace {

// Real time between two events, in seconds.
constexpr double shortest = 0.1;
constexpr double longest = 1;

}  // namespace

void StateChanges::Look(std::uint64_t savedChanges) {
  marked_ = marked_ || savedChanges != savedChanges_;
  savedChanges_ = savedChanges;
  const double now = engine::GetService<engine::FrameTime>().preciseUnscaledTime;
  if (const double passed = now - toldAt_; passed < (marked_ ? shortest : longest)) {
    return;
  }
  toldAt_ = now;
  marked_ = false;
  haveHappened_.Raise();
}

}  // namespace Game
