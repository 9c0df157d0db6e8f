#pragma once

#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

namespace engine {

// Runs callbacks from the platform on the main thread, such as the answer of an outside service or
// a finished download. A service.
//
// Calls can be posted from any thread. Each frame runs the calls that are due, in the order of
// posting, before it reads the input. Calls that are posted meanwhile wait for the next frame, so a
// callback never runs inside the function that requested it.
class PlatformQueue {
 public:
  void Post(std::function<void()> call) { PostAfter(0, std::move(call)); }

  // The delay is in seconds of game time, but not affected by the time scale.
  void PostAfter(double seconds, std::function<void()> call);

  // For a callback that is posted later, but must keep its place in the order: Reserve now, then
  // PostAt when the result is there. Every reserved place must be filled, if only with a call that
  // does nothing.
  using Place = std::uint64_t;
  Place Reserve();
  void PostAt(Place place, std::function<void()> call);
  // Waits until all reserved places are filled. Returns false if that takes longer than the limit.
  bool WaitForReserved(std::chrono::milliseconds limit);

  void Process(double unscaledFrameSeconds);

 private:
  struct Entry {
    Place place;
    double remaining;
    std::function<void()> call;
  };

  std::mutex mutex_;
  std::condition_variable filled_;
  Place nextPlace_ = 0;
  int reservedCount_ = 0;
  // Sorted by place.
  std::vector<Entry> entries_;
};

}  // namespace engine
