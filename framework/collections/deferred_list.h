#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <iterator>
#include <unordered_map>
#include <utility>
#include <vector>

#include "framework/collections/deferred_collection.h"

namespace Brumbold::Collections::Generic {

// An ordered list, which may contain an item several times.
template <typename TItem>
class DeferredList final : public DeferredCollection {
 public:
  // Returns the index at which to insert `item`. If the index is past the end, the item is added at
  // the end. If Insert is called during a loop, this function may run later, and more than once. It
  // must not throw.
  using InsertionCalculationDelegate =
      std::function<std::size_t(const std::vector<TItem>& items, const TItem& item)>;

  class Enumerator;

  void Add(TItem item) { Insert(std::move(item), nullptr); }

  void Insert(TItem item, InsertionCalculationDelegate insertionDelegate) {
    ApplyOrQueue({Operation::Insert, item, std::move(insertionDelegate)});
    ++referenceCountsByItem_[std::move(item)];
    ++count_;
  }

  void Insert(std::size_t index, TItem item) {
    if (IsHeld()) {
      throw engine::InvalidOperationError(
          "Cannot insert an item when the list has already been acquired elsewhere.");
    }
    if (index > items_.size()) {
      throw engine::ArgumentOutOfRangeError("Index must be within the bounds of the list.");
    }
    items_.insert(items_.begin() + static_cast<std::ptrdiff_t>(index), item);
    ++referenceCountsByItem_[std::move(item)];
    ++count_;
  }

  // Removes the item, or the first of several equal items. Returns whether the list still contains
  // an equal item.
  bool Remove(const TItem& item) {
    const auto counted = referenceCountsByItem_.find(item);
    if (counted == referenceCountsByItem_.end()) {
      throw engine::KeyNotFoundError("Cannot find the item to remove.");
    }
    ApplyOrQueue({Operation::Remove, item, nullptr});
    --count_;
    ++removalCount_;
    --counted->second;
    const bool hasEqualItem = counted->second > 0;
    if (!hasEqualItem) {
      referenceCountsByItem_.erase(counted);
    }
    return hasEqualItem;
  }

  bool Contains(const TItem& item) const { return referenceCountsByItem_.contains(item); }
  int Count() const { return count_; }

  void Clear() {
    ThrowIfHeld();
    // Destroy the items last, because their destructors may use this list.
    const std::vector<TItem> dropped = std::exchange(items_, {});
    referenceCountsByItem_.clear();
    count_ = 0;
  }

  // Returns the list without pending changes. A change is pending if it was made during a running
  // loop, or between Acquire and Release.
  const std::vector<TItem>& GetAppliedItems() const { return items_; }

  Enumerator begin() { return Enumerator(*this); }
  std::default_sentinel_t end() const { return {}; }

 private:
  struct Operation {
    enum Kind { Insert, Remove };

    void ApplyTo(std::vector<TItem>& items) const {
      if (kind == Remove) {
        const auto found = std::find(items.begin(), items.end(), item);
        if (found != items.end()) {
          items.erase(found);
        }
        return;
      }
      std::size_t index = items.size();
      if (insertionDelegate) {
        index = std::min(insertionDelegate(items, item), items.size());
      }
      items.insert(items.begin() + static_cast<std::ptrdiff_t>(index), item);
    }

    Kind kind;
    TItem item;
    // Returns the index at which to insert `item`. If this function is empty, `item` is added at
    // the end.
    InsertionCalculationDelegate insertionDelegate;
  };

  void ApplyOrQueue(Operation operation) {
    if (IsHeld()) {
      operations_.push_back(std::move(operation));
    } else {
      operation.ApplyTo(items_);
    }
  }

  void ApplyPendingChanges() override {
    // `operations` contains copies of the removed items. They are only destroyed after all changes
    // have been applied, because their destructors may use this list.
    const std::vector<Operation> operations = std::exchange(operations_, {});
    for (const Operation& operation : operations) {
      operation.ApplyTo(items_);
    }
  }

  std::vector<TItem> items_;
  // Pending changes, in order. They were made during a loop or between Acquire and Release, and are
  // applied to `items_` afterwards.
  std::vector<Operation> operations_;
  // How often the list contains each item, including pending changes.
  std::unordered_map<TItem, int> referenceCountsByItem_;
  int count_ = 0;
  // The number of removals so far. If it doesn't change during a loop, the loop needn't look for
  // removed items.
  std::size_t removalCount_ = 0;
};

template <typename TItem>
class DeferredList<TItem>::Enumerator {
 public:
  explicit Enumerator(DeferredList& list)
      : list_(list), removalCount_(list.removalCount_), hold_(list) {
    // If changes are waiting for an outer loop to end, apply them to a copy of the items, and loop
    // over the copy. Otherwise, no copy is needed, because the items don't change during a loop.
    if (!list.operations_.empty()) {
      snapshot_ = list.items_;
      for (const Operation& operation : list.operations_) {
        operation.ApplyTo(snapshot_);
      }
      items_ = &snapshot_;
    }
  }

  const TItem& operator*() const { return (*items_)[index_]; }
  Enumerator& operator++() {
    do {
      ++index_;
    } while (index_ != items_->size() && IsCurrentItemRemoved());
    return *this;
  }
  bool operator==(std::default_sentinel_t) const { return index_ == items_->size(); }

 private:
  // Only looks for the item if there were removals since the loop began. This keeps loops fast.
  bool IsCurrentItemRemoved() const {
    return removalCount_ != list_.removalCount_ && !list_.Contains((*items_)[index_]);
  }

  DeferredList& list_;
  std::vector<TItem> snapshot_;
  const std::vector<TItem>* items_ = &list_.items_;
  std::size_t index_ = 0;
  std::size_t removalCount_;
  CollectionHold hold_;
};

}  // namespace Brumbold::Collections::Generic
