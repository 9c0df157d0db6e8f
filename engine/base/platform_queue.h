#pragma once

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

  void Process(double unscaledFrameSeconds);

 private:
  struct Entry {
    double remaining;
    std::function<void()> call;
  };

  std::mutex mutex_;
  std::vector<Entry> entries_;
};

}  // namespace engine
