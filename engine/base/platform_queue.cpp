#include "engine/base/platform_queue.h"

#include <utility>

#include "engine/base/logger.h"

namespace engine {

void PlatformQueue::PostAfter(double seconds, std::function<void()> call) {
  const std::lock_guard lock(mutex_);
  entries_.push_back({seconds, std::move(call)});
}

void PlatformQueue::Process(double unscaledFrameSeconds) {
  std::vector<std::function<void()>> due;
  {
    const std::lock_guard lock(mutex_);
    std::vector<Entry> later;
    for (Entry& entry : entries_) {
      entry.remaining -= unscaledFrameSeconds;
      if (entry.remaining <= 0) {
        due.push_back(std::move(entry.call));
      } else {
        later.push_back(std::move(entry));
      }
    }
    entries_ = std::move(later);
  }
  for (const std::function<void()>& call : due) {
    Guard(nullptr, call);
  }
}

}  // namespace engine
