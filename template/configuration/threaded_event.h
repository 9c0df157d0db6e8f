#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <type_traits>
#include <utility>
#include <vector>

namespace Template {

// An event of an outside service, which may be raised on any thread. Handlers run on the same
// thread, so they must forward any work for the game to the main thread.
template <typename... Arguments>
class ThreadedEvent {
 public:
  using Handler = std::function<void(Arguments...)>;
  // The subscription ends when its last copy is destroyed. A call that is already running on
  // another thread still finishes.
  using Subscription = std::shared_ptr<const Handler>;

  [[nodiscard]] Subscription Subscribe(Handler handler) {
    Subscription subscription = std::make_shared<const Handler>(std::move(handler));
    const std::lock_guard lock(mutex_);
    std::erase_if(handlers_, [](const auto& known) { return known.expired(); });
    handlers_.push_back(subscription);
    return subscription;
  }

  // Exceptions from handlers are passed on to the caller.
  void Raise(const std::type_identity_t<Arguments>&... arguments) const {
    std::vector<std::weak_ptr<const Handler>> handlers;
    {
      const std::lock_guard lock(mutex_);
      handlers = handlers_;
    }
    for (const std::weak_ptr<const Handler>& known : handlers) {
      if (const Subscription handler = known.lock()) {
        (*handler)(arguments...);
      }
    }
  }

 private:
  mutable std::mutex mutex_;
  std::vector<std::weak_ptr<const Handler>> handlers_;
};

}  // namespace Template
