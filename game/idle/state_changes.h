#pragma once

#include <cstdint>

#include "engine/base/event.h"

namespace Game {

// Tells screens when to write anew what they show. Whatever is saved counts by itself: money,
// cards, upgrades, the stadium, names. What lives in memory alone is marked by who changes it.
class StateChanges {
 public:
  void Mark() { marked_ = true; }

  // Called once a frame, after all that may change something and before the picture, with the
  // number of changes that the save document has seen.
  void Look(std::uint64_t savedChanges);

  // Soon after a change, but not with each coin that comes in; and at least once a second, for what
  // time alone changes: a new day, a countdown.
  engine::Event<>& HaveHappened() { return haveHappened_; }

 private:
  bool marked_ = true;
  std::uint64_t savedChanges_ = 0;
  double toldAt_ = 0;
  engine::EventSource<> haveHappened_;
};

}  // namespace Game
