#pragma once

#include <optional>
#include <utility>

namespace Game {

// Caches a saved value of the current world. The cache needn't be cleared when the world changes,
// because Find returns nothing for another world.
template <typename Value>
class CachedWorldValue {
 public:
  // Returns nullptr if no value of this world is cached.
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
