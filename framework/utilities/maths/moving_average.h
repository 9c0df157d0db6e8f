#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/errors.h"

namespace Brumbold::Maths {

// The average of the last `period` values. Until enough values have been added, the initial value
// is used for the missing ones.
class MovingAverage {
 public:
  // Throws ArgumentOutOfRangeError if the period is less than 1.
  MovingAverage(int period, double initialValue)
      : values_(RequirePeriod(period), initialValue), sum_(period * initialValue) {}

  // Returns the new average.
  double AddValue(double value) {
    sum_ = sum_ - values_[idx_] + value;
    values_[idx_] = value;
    idx_ = (idx_ + 1) % values_.size();
    return sum_ / static_cast<double>(values_.size());
  }

 private:
  static std::size_t RequirePeriod(int period) {
    if (period < 1) {
      throw engine::ArgumentOutOfRangeError("A moving average needs a period of at least 1.");
    }
    return static_cast<std::size_t>(period);
  }

  std::vector<double> values_;
  double sum_;
  // The index of the oldest value, which will be replaced next.
  std::size_t idx_ = 0;
};

}  // namespace Brumbold::Maths
