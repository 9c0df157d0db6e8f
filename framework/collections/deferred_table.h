#pragma once

#include <cstddef>
#include <unordered_map>
#include <utility>
#include <vector>

#include "framework/collections/deferred_collection.h"

namespace Brumbold::Collections::Generic {

// Base of the deferred hash set and dictionary. Finds entries by key and keeps them in insertion
// order. An entry stays at its address until it is destroyed.
template <typename TKey, typename TValue>
class DeferredTable : public DeferredCollection {
 public:
  int Count() const { return static_cast<int>(count_); }

  void Clear() {
    ThrowIfHeld();
    // Destroy the items last, because their destructors may use this collection.
    const Records dropped = std::exchange(records_, {});
    order_.clear();
    firstPendingIndex_ = 0;
    count_ = 0;
  }

 protected:
  struct Record {
    TValue value;
    // The entry's index in order_.
    std::size_t place;
    // False if the entry was removed while the collection was held.
    bool present = true;
  };
  using Records = std::unordered_map<TKey, Record>;
  using Entry = typename Records::value_type;

  ~DeferredTable() = default;

  Entry* FindEntry(const TKey& key) {
    const auto found = records_.find(key);
    return found != records_.end() && found->second.present ? &*found : nullptr;
  }
  bool ContainsEntry(const TKey& key) const {
    const auto found = records_.find(key);
    return found != records_.end() && found->second.present;
  }

  // Returns false and changes nothing if the key already exists.
  bool AddEntry(TKey key, TValue value) {
    if (const auto found = records_.find(key); found != records_.end()) {
      Record& record = found->second;
      if (record.present) {
        return false;
      }
      // The key was removed while the collection was held, so its entry still exists. Use it again.
      record.present = true;
      ++count_;
      // Destroys the old value last, because its destructor may use this collection.
      std::swap(record.value, value);
      return true;
    }
    const std::size_t place = order_.size();
    // Enlarge order_ first. If creating the entry then throws, the null pointer does no harm.
    order_.push_back(nullptr);
    Entry& entry = *records_.emplace(std::move(key), Record{std::move(value), place}).first;
    order_[place] = &entry;
    ++count_;
    if (!IsHeld()) {
      firstPendingIndex_ = order_.size();
    }
    return true;
  }

  bool RemoveEntry(const TKey& key) {
    const auto found = records_.find(key);
    if (found == records_.end() || !found->second.present) {
      return false;
    }
    found->second.present = false;
    --count_;
    if (IsHeld()) {
      // A loop may be using the entry. ApplyPendingChanges destroys it later.
      return true;
    }
    order_[found->second.place] = nullptr;
    // Destroy the entry last, because its destructor may use this collection.
    const auto dropped = records_.extract(found);
    // Remove the null pointers from order_ only now and then, so that many removals in a row stay
    // fast.
    if (order_.size() > 2 * count_) {
      ApplyPendingChanges();
    }
    return true;
  }

  bool HasPendingChanges() const {
    return firstPendingIndex_ != order_.size() || records_.size() != count_;
  }

  void ApplyPendingChanges() final {
    if (order_.size() != count_) {
      DestroyRemovedEntries();
    }
    firstPendingIndex_ = order_.size();
  }

  // The entries in insertion order, with nullptr for removed ones.
  std::vector<Entry*> order_;
  // Entries from this index on were added while a loop over the collection was running.
  std::size_t firstPendingIndex_ = 0;

 private:
  // Also closes the gaps that the removed entries leave in order_.
  void DestroyRemovedEntries() {
    // Destroy the entries last, because their destructors may use this collection.
    std::vector<typename Records::node_type> dropped;
    std::size_t keptCount = 0;
    for (Entry* entry : order_) {
      if (entry == nullptr) {
        continue;
      }
      if (entry->second.present) {
        entry->second.place = keptCount;
        order_[keptCount] = entry;
        ++keptCount;
      } else {
        dropped.push_back(records_.extract(entry->first));
      }
    }
    order_.resize(keptCount);
    firstPendingIndex_ = keptCount;
  }

  Records records_;
  // The number of entries. Entries whose removal is pending don't count.
  std::size_t count_ = 0;
};

}  // namespace Brumbold::Collections::Generic
