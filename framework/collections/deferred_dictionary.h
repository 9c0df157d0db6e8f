#pragma once

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <utility>
#include <vector>

#include "framework/collections/deferred_table.h"
#include "framework/collections/to_text.h"

namespace Brumbold::Collections::Generic {

// Interface for read-only dictionaries. No class in this project implements it.
template <typename TKey, typename TValue>
class IReadOnlyDictionary {
 public:
  virtual ~IReadOnlyDictionary() = default;

  virtual int Count() const = 0;
  // Throws KeyNotFoundError if the key is missing.
  virtual const TValue& GetValue(const TKey& key) const = 0;
  // Returns nullptr if the key is missing.
  virtual const TValue* TryGetValue(const TKey& key) const = 0;
  virtual std::vector<TKey> Keys() const = 0;
  virtual std::vector<TValue> Values() const = 0;
  virtual bool ContainsKey(const TKey& key) const = 0;
  virtual bool ContainsValue(const TValue& value) const = 0;
};

// A map that keeps its entries in insertion order. Loop over Keys() or Values(). There is no loop
// over pairs.
template <typename TKey, typename TValue>
class DeferredDictionary final : public DeferredTable<TKey, TValue> {
  using Table = DeferredTable<TKey, TValue>;

  class View;
  template <typename TView, typename TItem>
  class Enumerator;

 public:
  class KeyCollection;
  class ValueCollection;

  void Add(const TKey& key, TValue value) {
    if (!this->AddEntry(key, std::move(value))) {
      throw engine::DuplicateKeyError("The key '" + ToText(key) +
                                      "' already exists in this dictionary.");
    }
  }

  // Adds the key, or replaces its value.
  void Set(const TKey& key, TValue value) {
    if (TValue* present = TryGetValue(key)) {
      // Destroys the old value last, because its destructor may use this dictionary.
      std::swap(*present, value);
    } else {
      this->AddEntry(key, std::move(value));
    }
  }

  // Returns whether the key was there.
  bool Remove(const TKey& key) { return this->RemoveEntry(key); }

  bool ContainsKey(const TKey& key) const { return this->ContainsEntry(key); }

  // Returns a pointer to the stored value, or nullptr if the key is missing. The pointer stays
  // valid until the key is removed.
  TValue* TryGetValue(const TKey& key) {
    auto* entry = this->FindEntry(key);
    return entry == nullptr ? nullptr : &entry->second.value;
  }

  TValue& GetValue(const TKey& key) {
    if (TValue* value = TryGetValue(key)) {
      return *value;
    }
    throw engine::KeyNotFoundError("Cannot find key " + ToText(key));
  }

  // Return views of the current keys and values, to loop over them. Items that are added after the
  // call are skipped. If a key is removed during a loop over the values, its value is still
  // visited.
  KeyCollection Keys() { return KeyCollection(*this); }
  ValueCollection Values() { return ValueCollection(*this); }

 private:
  // Returns a copy of all keys or of all values, as chosen by `select`. If a loop over the
  // dictionary is running, entries that were added since it began come first. Older entries are
  // included even if they have been removed, because a loop over the values still visits them.
  template <typename TItem, typename TSelect>
  std::vector<TItem> TakeSnapshot(TSelect select) const {
    std::vector<TItem> snapshot;
    snapshot.reserve(this->order_.size());
    const auto take = [&](std::size_t from, std::size_t to) {
      for (std::size_t place = from; place < to; ++place) {
        const auto* entry = this->order_[place];
        if (entry != nullptr && (entry->second.present || place < this->firstPendingIndex_)) {
          snapshot.push_back(select(*entry));
        }
      }
    };
    take(this->firstPendingIndex_, this->order_.size());
    take(0, this->firstPendingIndex_);
    return snapshot;
  }
};

template <typename TKey, typename TValue>
template <typename TView, typename TItem>
class DeferredDictionary<TKey, TValue>::Enumerator {
 public:
  Enumerator(const TView& view, const std::vector<TItem>& snapshot)
      : view_(view), next_(snapshot.begin()), end_(snapshot.end()), hold_(view.dictionary_) {
    SkipRemoved();
  }

  const TItem& operator*() const { return *next_; }
  Enumerator& operator++() {
    ++next_;
    SkipRemoved();
    return *this;
  }
  bool operator==(std::default_sentinel_t) const { return next_ == end_; }

 private:
  void SkipRemoved() {
    next_ = std::find_if(next_, end_, [this](const TItem& item) { return view_.Contains(item); });
  }

  const TView& view_;
  typename std::vector<TItem>::const_iterator next_;
  typename std::vector<TItem>::const_iterator end_;
  CollectionHold hold_;
};

// Base of KeyCollection and ValueCollection, which give read-only access to the dictionary.
template <typename TKey, typename TValue>
class DeferredDictionary<TKey, TValue>::View {
 public:
  int Count() const { return dictionary_.Count(); }
  bool IsReadOnly() const { return true; }
  int GetReferenceCount() const { return dictionary_.GetReferenceCount(); }
  void Acquire() const { dictionary_.Acquire(); }
  void Release() const { dictionary_.Release(); }

 protected:
  explicit View(DeferredDictionary& dictionary) : dictionary_(dictionary) {}

  DeferredDictionary& dictionary_;
};

template <typename TKey, typename TValue>
class DeferredDictionary<TKey, TValue>::KeyCollection : public View {
 public:
  explicit KeyCollection(DeferredDictionary& dictionary)
      : View(dictionary),
        possibleKeys_(dictionary.template TakeSnapshot<TKey>(
            [](const auto& entry) -> const TKey& { return entry.first; })) {}

  bool Contains(const TKey& key) const { return this->dictionary_.ContainsKey(key); }

  Enumerator<KeyCollection, TKey> begin() const { return {*this, possibleKeys_}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  friend class Enumerator<KeyCollection, TKey>;

  std::vector<TKey> possibleKeys_;
};

template <typename TKey, typename TValue>
class DeferredDictionary<TKey, TValue>::ValueCollection : public View {
 public:
  explicit ValueCollection(DeferredDictionary& dictionary)
      : View(dictionary),
        possibleValues_(dictionary.template TakeSnapshot<TValue>(
            [](const auto& entry) -> const TValue& { return entry.second.value; })) {}

  // While a loop over the dictionary is running, Contains still finds removed values, and doesn't
  // find new ones yet.
  bool Contains(const TValue& value) const {
    const auto begin = this->dictionary_.order_.begin();
    const auto firstPending =
        begin + static_cast<std::ptrdiff_t>(this->dictionary_.firstPendingIndex_);
    return std::any_of(begin, firstPending, [&value](const auto* entry) {
      return entry != nullptr && entry->second.value == value;
    });
  }

  Enumerator<ValueCollection, TValue> begin() const { return {*this, possibleValues_}; }
  std::default_sentinel_t end() const { return {}; }

 private:
  friend class Enumerator<ValueCollection, TValue>;

  std::vector<TValue> possibleValues_;
};

}  // namespace Brumbold::Collections::Generic
