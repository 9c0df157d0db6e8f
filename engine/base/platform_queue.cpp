#include "engine/base/platform_queue.h"

#include <algorithm>
#include <utility>

#include "engine/base/logger.h"

namespace engine {

void PlatformQueue::PostAfter(double seconds, std::function<void()> call) {
  const std::lock_guard lock(mutex_);
  entries_.push_back({nextPlace_++, seconds, std::move(call)});
}

PlatformQueue::Place PlatformQueue::Reserve() {
  const std::lock_guard lock(mutex_);
  ++reservedCount_;
  return nextPlace_++;
}

void PlatformQueue::PostAt(Place place, std::function<void()> call) {
  {
    const std::lock_guard lock(mutex_);
    // Calls that were posted after the reservation may already be waiting, so keep the order.
    const auto position = std::ranges::upper_bound(entries_, place, {}, &Entry::place);
    entries_.insert(position, {.place = place, .remaining = 0, .call = std::move(call)});
    --reservedCount_;
  }
  filled_.notify_all();
}

bool PlatformQueue::WaitForReserved(std::chrono::milliseconds limit) {
  std::unique_lock lock(mutex_);
  return filled_.wait_for(lock, limit, [this] { return reservedCount_ == 0; });
}

void PlatformQueue::Process(double unscaledFrameSeconds) {
  // Take the calls out of the queue first and run them without the lock, because they may post
  // further calls.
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
    CatchAndLog(nullptr, call);
  }
}

}  // namespace engine
