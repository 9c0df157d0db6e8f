#pragma once

#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

namespace engine {

// Carries what the platform reports (an answer of an outside service, a finished download) onto the
// main thread. A service. Calls may be posted from any thread; the frame runs those that are due,
// in the order of posting, before it samples input. What is posted meanwhile waits for the next
// frame, so an answer never arrives inside the call that asked for it.
class PlatformQueue {
 public:
  void Post(std::function<void()> call) { PostAfter(0, std::move(call)); }

  // The delay counts unscaled seconds of frame time.
  void PostAfter(double seconds, std::function<void()> call);

  // For an answer that takes time: its call takes this place among the others, however late it is
  // posted. Each place must be filled, if only with a call that does nothing.
  using Place = std::uint64_t;
  Place Reserve();
  void PostAt(Place place, std::function<void()> call);
  // Returns whether all reserved places were filled within the limit.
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
  // By their places.
  std::vector<Entry> entries_;
};

}  // namespace engine
