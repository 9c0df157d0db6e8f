#pragma once

#include <atomic>
#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/method_identity.h"
#include "engine/base/ref.h"

namespace engine {

// Keeps an event handler registered until the subscription is destroyed, replaced or ended. A
// subscription may outlive the event.
//
// Make it a member of the object that the handler works on, so that the handler is never called
// after that object is gone.
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::shared_ptr<bool> active) : active_(std::move(active)) {}
  Subscription(Subscription&& other) noexcept : active_(std::move(other.active_)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    if (this != &other) {
      End();
      active_ = std::move(other.active_);
    }
    return *this;
  }
  ~Subscription() { End(); }

  void End() {
    if (active_ != nullptr) {
      *active_ = false;
      active_.reset();
    }
  }
  bool IsActive() const { return active_ != nullptr; }

 private:
  std::shared_ptr<bool> active_;
};

// Returns a new token. Tokens are unique among all events, because handlers keep their tokens when
// they are moved to another event.
inline std::size_t CreateEventToken() {
  static std::atomic<std::size_t> last = 0;
  return last.fetch_add(1, std::memory_order_relaxed) + 1;
}

// A list of handlers, which run in the order in which they were added. Only the owner of the
// EventSource can raise the event.
//
// Most code adds its handlers with Subscribe. After the subscription has ended, the handler is
// never called again, because the object that it works on may be gone.
//
// Handlers from Add differ in one case: if one is removed while the event is being raised, it is
// still called this time. For example, a popup that closes removes the handlers of its buttons
// while the click is still being processed.
//
// A handler that is added while the event is being raised is first called the next time.
template <typename... Arguments>
class Event {
 public:
  using Handler = std::function<void(Arguments...)>;

  // Identifies a handler, so that it can be removed.
  using Token = std::size_t;

  Event() = default;

  // Use this for a handler that lives as long as the event. To remove it earlier, keep the returned
  // token.
  Token Add(Handler handler) {
    Entry entry;
    entry.call = std::move(handler);
    return Append(std::move(entry));
  }

  // Calls a method of an engine object until the object is destroyed or the handler is removed.
  template <typename Owner, typename Class, typename... Parameters>
  Token Add(Owner* owner, void (Class::*method)(Parameters...)) {
    Entry entry;
    entry.call = [owner, method](Arguments... arguments) {
      (owner->*method)(static_cast<Arguments>(arguments)...);
    };
    if constexpr (std::is_base_of_v<Object, Owner>) {
      entry.owner = Ref<Object>(owner);
      entry.owned = true;
    }
    entry.identity = MethodIdentity(owner, method);
    return Append(std::move(entry));
  }

  // Calls the handler until the returned subscription ends.
  Subscription Subscribe(Handler handler) {
    Entry entry;
    entry.call = std::move(handler);
    entry.active = std::make_shared<bool>(true);
    Subscription subscription(entry.active);
    Append(std::move(entry));
    return subscription;
  }

  // Removes the handler. If the same method was added several times, removes only the last one.
  // Does nothing if the handler is not in the list.
  void Remove(Token token) {
    RemoveLast([token](const Entry& entry) { return entry.token == token; });
  }
  template <typename Owner, typename Class, typename... Parameters>
  void Remove(Owner* owner, void (Class::*method)(Parameters...)) {
    const MethodIdentity identity(owner, method);
    RemoveLast([&identity](const Entry& entry) { return entry.identity == identity; });
  }

  void Clear() { entries_.reset(); }

  bool HasHandlers() const {
    if (entries_ == nullptr) {
      return false;
    }
    for (const Entry& entry : *entries_) {
      if (entry.IsLive()) {
        return true;
      }
    }
    return false;
  }

 protected:
  Event(Event&&) noexcept = default;
  Event& operator=(Event&&) noexcept = default;
  ~Event() = default;

  // Calls all handlers. If one throws, the rest are not called, and the caller gets the exception.
  void RaiseAll(Arguments... arguments) const {
    // Keep this list alive, because handlers may change or clear the event.
    const std::shared_ptr<Entries> snapshot = entries_;
    if (snapshot == nullptr) {
      return;
    }
    for (const Entry& entry : *snapshot) {
      if (entry.IsLive()) {
        entry.call(arguments...);
      }
    }
  }

 private:
  struct Entry {
    Handler call;
    Token token = 0;
    // Only set for methods, so that they can be removed without a token.
    MethodIdentity identity;
    // If `owned` is true, the handler is only called until `owner` is destroyed.
    Ref<Object> owner;
    bool owned = false;
    // Set to false when the subscription ends. Null for handlers from Add.
    std::shared_ptr<bool> active;

    bool IsLive() const { return (!owned || owner) && (active == nullptr || *active); }
  };
  using Entries = std::vector<Entry>;

  // Returns the list of handlers for modification. If the event is being raised, copies the list
  // first, because RaiseAll still iterates over the old one.
  Entries& Writable() {
    if (entries_ == nullptr) {
      entries_ = std::make_shared<Entries>();
    } else if (entries_.use_count() > 1) {
      entries_ = std::make_shared<Entries>(*entries_);
    }
    return *entries_;
  }

  Token Append(Entry entry) {
    Entries& entries = Writable();
    // Forget handlers that are never called again, so that the list does not grow forever.
    std::erase_if(entries, [](const Entry& old) { return !old.IsLive(); });
    entry.token = CreateEventToken();
    entries.push_back(std::move(entry));
    return entries.back().token;
  }

  template <typename Predicate>
  void RemoveLast(Predicate matches) {
    if (entries_ == nullptr) {
      return;
    }
    for (std::size_t index = entries_->size(); index > 0; --index) {
      if (matches((*entries_)[index - 1])) {
        Entries& entries = Writable();
        entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(index - 1));
        return;
      }
    }
  }

  std::shared_ptr<Entries> entries_;
};

// An event that its owner can raise. Keep it as a private member, and give others an Event&, which
// only lets them add and remove handlers.
template <typename... Arguments>
class EventSource final : public Event<Arguments...> {
 public:
  void Raise(Arguments... arguments) const { this->RaiseAll(arguments...); }
};

}  // namespace engine
