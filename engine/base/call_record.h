#pragma once

#include <cstddef>
#include <deque>
#include <utility>

namespace engine {

// Records calls to phone features that do not exist here, such as vibration or the share sheet, so
// that tests and other code can read them. Only keeps the latest calls, because often nobody reads
// them.
template <typename Call>
class CallRecord {
 public:
  void Add(Call call) {
    if (calls_.size() == maximumCalls) {
      calls_.pop_front();
    }
    calls_.push_back(std::move(call));
  }

  // Returns the calls since the last Take, oldest first.
  std::deque<Call> Take() { return std::exchange(calls_, {}); }

 private:
  static constexpr std::size_t maximumCalls = 100;

  std::deque<Call> calls_;
};

}  // namespace engine
