#pragma once

#include <cstddef>
#include <deque>
#include <utility>

namespace engine {

// What was asked of a device that is not there (a vibrator, a share sheet), for the window to show
// and for tests to read. Only the latest calls are kept, since often nobody reads them.
template <typename Call>
class CallRecord {
 public:
  void Add(Call call) {
    if (calls_.size() == maximumCalls) {
      calls_.pop_front();
    }
    calls_.push_back(std::move(call));
  }

  // The calls since the last time, oldest first.
  std::deque<Call> Take() { return std::exchange(calls_, {}); }

 private:
  static constexpr std::size_t maximumCalls = 100;

  std::deque<Call> calls_;
};

}  // namespace engine
