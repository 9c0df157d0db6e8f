#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <type_traits>
#include <utility>
#include <vector>

namespace Template {

// An event of an outside service, which may be raised on any thread. A handler works there too: it
// hands on what concerns the game and returns.
template <typename... Arguments>
class ThreadedEvent {
 public:
  using Handler = std::function<void(Arguments...)>;
  // Ends with its last copy. A call that is under way on another thread still comes to its end.
  using Subscription = std::shared_ptr<const Handler>;

  [[nodiscard]] Subscription Subscribe(Handler handler) {
    Subscription subscription = std::make_shared<const Handler>(std::move(handler));
    const std::lock_guard lock(mutex_);
    std::erase_if(handlers_, [](const auto& known) { return known.expired(); });
    handlers_.push_back(subscription);
    return subscription;
  }

  // What a handler throws reaches the caller.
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
