#pragma once

#include <utility>

namespace engine {

// Gives a variable another value until the end of the scope, even if an exception ends it.
template <typename Value>
class [[nodiscard]] ScopedValue {
 public:
  ScopedValue(Value& variable, Value temporary)
      : variable_(variable), previous_(std::exchange(variable, temporary)) {}
  ~ScopedValue() { variable_ = previous_; }
  ScopedValue(const ScopedValue&) = delete;
  ScopedValue& operator=(const ScopedValue&) = delete;

 private:
  Value& variable_;
  Value previous_;
};

}  // namespace engine
