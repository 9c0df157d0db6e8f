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

  // The delay is in seconds of game time. The time scale does not change it.
  void PostAfter(double seconds, std::function<void()> call);

  // Reserves a place in the order for a callback whose result is not ready yet. Pass the place to
  // PostAt when it is. Fill every reserved place, if necessary with a callback that does nothing.
  // Otherwise WaitForReserved waits in vain.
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
  // The waiting calls, sorted by their place in the order.
  std::vector<Entry> entries_;
};

}  // namespace engine
