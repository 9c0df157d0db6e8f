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

// Ends a subscription when it is destroyed, assigned over or told to. Keep it as a member of
// whatever the handler works on: once it has ended, the handler is not called again, not even by a
// raise that is under way. It may outlive the event.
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

// Unique in the process, so that a token still means its own handler when events have moved.
inline std::size_t CreateEventToken() {
  static std::atomic<std::size_t> last = 0;
  return last.fetch_add(1, std::memory_order_relaxed) + 1;
}

// An ordered list of handlers, as those who listen see it. Handlers run in the order in which they
// were added; one that is added twice runs twice. One that is added during a raise is not called by
// it.
//
// What a removal during a raise means depends on how the handler was added:
// - Subscribe: "never call this again". What the handler works on may be gone, so that it is
//   skipped even by the raise that is under way. The choice for most code.
// - Add and Remove: "not in later raises". The raise that is under way still calls it. For handlers
//   that are detached by another of the same event, and need this last call: a popup that closes
//   detaches the buttons' handlers while the click is still on its way to them.
// Either way a handler whose owner has been destroyed is skipped.
//
// The handlers go along when the event's holder moves, as records in a list do; copies of a record
// have none. Keep no pointer to an event that may move.
template <typename... Arguments>
class Event {
 public:
  using Handler = std::function<void(Arguments...)>;

  // Names one added handler for its removal.
  using Token = std::size_t;

  Event() = default;

  // For a handler that lives as long as the event, or is removed by its token.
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

  // Takes out the last handler that was added so. Nothing happens when there is none.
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
    if (entries_ != nullptr) {
      for (const Entry& entry : *entries_) {
        if (entry.IsLive()) {
          return true;
        }
      }
    }
    return false;
  }

 protected:
  Event(Event&&) noexcept = default;
  Event& operator=(Event&&) noexcept = default;
  ~Event() = default;

  // The handlers run on the caller's stack; what one throws ends the raise and reaches the caller.
  void RaiseAll(Arguments... arguments) const {
    const std::shared_ptr<Entries> snapshot = entries_;
    if (snapshot != nullptr) {
      for (const Entry& entry : *snapshot) {
        if (entry.IsLive()) {
          entry.call(arguments...);
        }
      }
    }
  }

 private:
  struct Entry {
    Handler call;
    Token token = 0;
    MethodIdentity identity;
    Ref<Object> owner;
    bool owned = false;
    std::shared_ptr<bool> active;

    bool IsLive() const { return (!owned || owner) && (active == nullptr || *active); }
  };
  using Entries = std::vector<Entry>;

  // The list to change: a copy of its own while a raise walks the present one.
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

// The event as its owner keeps it: a private member that it can raise, shown to others as an
// Event&.
template <typename... Arguments>
class EventSource final : public Event<Arguments...> {
 public:
  void Raise(Arguments... arguments) const { this->RaiseAll(arguments...); }
};

}  // namespace engine
