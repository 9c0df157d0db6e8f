#pragma once

#include <optional>
#include <utility>

namespace Game {

// A stored value of the current world, as it was last read or written. In another world there is
// none, so that nothing has to be dropped when the world changes.
template <typename Value>
class WorldValue {
 public:
  // Nullptr before the first read or write in this world.
  const Value* Find(int world) const { return value_ && world_ == world ? &*value_ : nullptr; }
  const Value& Set(int world, Value value) {
    world_ = world;
    return value_.emplace(std::move(value));
  }

 private:
  int world_ = 0;
  std::optional<Value> value_;
};

}  // namespace Game
