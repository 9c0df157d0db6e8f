#pragma once

#include <cstddef>
#include <iterator>
#include <utility>
#include <variant>
#include <vector>

#include "framework/collections/deferred_table.h"

namespace Brumbold::Collections::Generic {

// A set that keeps its items in insertion order.
template <typename TItem>
class DeferredHashSet final : public DeferredTable<TItem, std::monostate> {
  using Table = DeferredTable<TItem, std::monostate>;

 public:
  class Enumerator;

  // Add and Remove return whether the set has changed.
  bool Add(TItem item) { return this->AddEntry(std::move(item), {}); }
  bool Remove(const TItem& item) { return this->RemoveEntry(item); }

  bool Contains(const TItem& item) const { return this->ContainsEntry(item); }

  // A loop visits the items in insertion order. Exception: a loop that starts inside another loop
  // begins with the items that were added during the outer loop.
  Enumerator begin() { return Enumerator(*this); }
  std::default_sentinel_t end() const { return {}; }
};

template <typename TItem>
class DeferredHashSet<TItem>::Enumerator {
 public:
  explicit Enumerator(DeferredHashSet& set) : set_(set), end_(set.order_.size()), hold_(set) {
    // The set has changed while it was held, for example by an outer loop. Visit the added items
    // first.
    if (set.HasPendingChanges()) {
      TakeSnapshot();
    }
    SkipRemoved();
  }

  const TItem& operator*() const { return GetEntry()->first; }
  Enumerator& operator++() {
    ++index_;
    SkipRemoved();
    return *this;
  }
  bool operator==(std::default_sentinel_t) const { return index_ == end_; }

 private:
  using Entry = typename Table::Entry;

  // Reads from snapshot_ if the constructor filled it. Otherwise, reads from order_, where entries
  // keep their index while a loop is running.
  const Entry* GetEntry() const {
    return snapshot_.empty() ? set_.order_[index_] : snapshot_[index_];
  }

  void TakeSnapshot() {
    const auto take = [this](std::size_t from, std::size_t to) {
      for (std::size_t place = from; place < to; ++place) {
        if (const Entry* entry = set_.order_[place]; entry != nullptr && entry->second.present) {
          snapshot_.push_back(entry);
        }
      }
    };
    take(set_.firstPendingIndex_, end_);
    take(0, set_.firstPendingIndex_);
    end_ = snapshot_.size();
  }

  void SkipRemoved() {
    while (index_ != end_ && (GetEntry() == nullptr || !GetEntry()->second.present)) {
      ++index_;
    }
  }

  DeferredHashSet& set_;
  std::vector<const Entry*> snapshot_;
  std::size_t index_ = 0;
  std::size_t end_;
  CollectionHold hold_;
};

}  // namespace Brumbold::Collections::Generic
