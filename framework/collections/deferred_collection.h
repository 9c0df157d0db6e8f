#pragma once

#include <concepts>
#include <cstddef>
#include <vector>

#include "engine/base/errors.h"
#include "framework/collections/reference_count.h"

namespace Brumbold::Collections::Generic {

// Base of collections that may change while a loop runs over them. For example, an event handler
// may remove its own subscription while it runs.
//
// A collection is held while a loop runs over it, and between calls of Acquire and Release. Items
// that are removed in the meantime are no longer found, but they are only destroyed when nothing
// holds the collection any more. A loop visits the items that were there when it began, except
// those that are removed before it reaches them.
//
// Use a range-based for loop, so that the collection is also released if the loop is left early.
// The collection must outlive the loop. Main thread only.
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
    --referenceCount_;
    if (referenceCount_ == 0) {
      ApplyPendingChanges();
    }
  }

 protected:
  ~DeferredCollection() = default;

  virtual void ApplyPendingChanges() = 0;

  bool IsHeld() const { return referenceCount_ > 0; }
  void ThrowIfHeld() const {
    if (IsHeld()) {
      throw engine::InvalidOperationError(
          "Cannot clear a deferred list whilst it is being referenced.");
    }
  }

 private:
  int referenceCount_ = 0;
};

// Calls Acquire on a collection, and Release when this object is destroyed.
class CollectionHold {
 public:
  explicit CollectionHold(DeferredCollection& collection) : collection_(collection) {
    collection_.Acquire();
  }
  ~CollectionHold() { collection_.Release(); }
  CollectionHold(const CollectionHold&) = delete;
  CollectionHold& operator=(const CollectionHold&) = delete;

 private:
  DeferredCollection& collection_;
};

// The interface that DeferredList, DeferredHashSet and the views of DeferredDictionary have in
// common.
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

// Copies the items into the array, starting at arrayIndex. Throws ArgumentError if the array is too
// short.
template <typename TItem, IDeferredCollection<TItem> TCollection>
void CopyTo(TCollection&& collection, std::vector<TItem>& array, std::size_t arrayIndex) {
  for (const TItem& item : collection) {
    if (arrayIndex >= array.size()) {
      throw engine::ArgumentError("The array has no room for all items.");
    }
    array[arrayIndex] = item;
    ++arrayIndex;
  }
}

}  // namespace Brumbold::Collections::Generic
