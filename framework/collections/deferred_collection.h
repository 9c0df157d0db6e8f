#pragma once

#include <concepts>
#include <cstddef>
#include <vector>

#include "engine/base/errors.h"
#include "framework/collections/reference_count.h"

namespace Brumbold::Collections::Generic {

// The base of the collections that may be changed by the very callbacks that are called out of
// them.
//
// Every enumeration holds the collection, and so can anyone with Acquire. While it is held, changes
// are kept pending: all queries answer as if they had been made, but the stored items stay where
// they are, and are given back only when the last hold ends. So a handler may end its own
// subscription while it runs. An enumeration visits what was there when it began, less what has
// been removed by the time it gets there.
//
// Enumerate with a range-based for; leaving the loop in any way ends its hold. The collection must
// outlive its holds. Main thread only.
class DeferredCollection : public Pattern::IReferenceCount {
 public:
  DeferredCollection() = default;
  DeferredCollection(const DeferredCollection&) = delete;
  DeferredCollection& operator=(const DeferredCollection&) = delete;

  bool IsReadOnly() const { return false; }
  int GetReferenceCount() const final { return referenceCount_; }
  void Acquire() final { ++referenceCount_; }
  void Release() final {
    if (referenceCount_ == 0) {
      throw engine::InvalidOperationError("More release calls than acquisitions.");
    }
    if (--referenceCount_ == 0) {
      ApplyPendingChanges();
    }
  }

 protected:
  ~DeferredCollection() = default;

  virtual void ApplyPendingChanges() = 0;

  bool IsHeld() const { return referenceCount_ > 0; }
  void RequireClearable() const {
    if (IsHeld()) {
      throw engine::InvalidOperationError(
          "Cannot clear a deferred list whilst it is being referenced.");
    }
  }

 private:
  int referenceCount_ = 0;
};

// One hold on a collection, for as long as this object lives.
class DeferredHold {
 public:
  explicit DeferredHold(DeferredCollection& collection) : collection_(collection) {
    collection_.Acquire();
  }
  ~DeferredHold() { collection_.Release(); }
  DeferredHold(const DeferredHold&) = delete;
  DeferredHold& operator=(const DeferredHold&) = delete;

 private:
  DeferredCollection& collection_;
};

// What the list, the set and the views of the dictionary have in common, for code that takes any of
// them.
template <typename TCollection, typename TItem>
concept IDeferredCollection = requires(TCollection& collection, const TItem& item) {
  { collection.Count() } -> std::same_as<int>;
  { collection.Contains(item) } -> std::same_as<bool>;
  { collection.IsReadOnly() } -> std::same_as<bool>;
  { *collection.begin() } -> std::same_as<const TItem&>;
  collection.end();
  { collection.GetReferenceCount() } -> std::same_as<int>;
  collection.Acquire();
  collection.Release();
};

// Puts the items into the array, from arrayIndex on. An argument error when it is too short.
template <typename TItem, IDeferredCollection<TItem> TCollection>
void CopyTo(TCollection&& collection, std::vector<TItem>& array, std::size_t arrayIndex) {
  for (const TItem& item : collection) {
    if (arrayIndex >= array.size()) {
      throw engine::ArgumentError("The array has no room for all items.");
    }
    array[arrayIndex++] = item;
  }
}

}  // namespace Brumbold::Collections::Generic
