#pragma once

#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

namespace engine {

// Runs callbacks from the platform on the main thread, such as the response of an online service or
// a finished download. Get it with GetService<PlatformQueue>().
//
// Calls can be posted from any thread. Each frame runs the calls that are due, in the order of
// posting, before it reads the input. Calls that are posted meanwhile wait for the next frame, so a
// callback never runs inside the function that requested it.
class PlatformQueue {
 public:
  void Post(std::function<void()> call) { PostAfter(0, std::move(call)); }

  // The delay is in seconds. It ignores the time scale, so slow motion does not make it longer.
  void PostAfter(double seconds, std::function<void()> call);

  // Reserves a place in the queue for a callback whose result is not ready yet. Pass the place and
  // the callback to PostAt later. Always do so, even if there is nothing left to do, because
  // WaitForReserved waits until all reserved places are filled.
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
  // The waiting calls, sorted by `place`, so that calls that were posted earlier come first.
  std::vector<Entry> entries_;
};

}  // namespace engine
