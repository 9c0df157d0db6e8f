#pragma once

#include <algorithm>
#include <cstddef>
#include <list>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/errors.h"

namespace Brumbold {

// A small map that keeps its entries in insertion order. Looking up a key searches all entries.
template <typename Value>
class InsertionOrderedMap {
 public:
  using Entry = std::pair<const std::string, Value>;

  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  bool IsEmpty() const { return entries_.empty(); }
  std::size_t GetCount() const { return entries_.size(); }

  // Returns nullptr if the key is missing.
  Value* Find(std::string_view key) {
    const auto found =
        std::find_if(begin(), end(), [key](const Entry& entry) { return entry.first == key; });
    return found != end() ? &found->second : nullptr;
  }
  const Value* Find(std::string_view key) const {
    return const_cast<InsertionOrderedMap*>(this)->Find(key);
  }

  // Throws DuplicateKeyError if the key exists.
  Value& Add(std::string key, Value value) {
    if (Find(key) != nullptr) {
      throw engine::DuplicateKeyError("An item with the same key has already been added. Key: " +
                                      key);
    }
    return entries_.emplace_back(std::move(key), std::move(value)).second;
  }
  void Remove(std::string_view key) {
    entries_.remove_if([key](const Entry& entry) { return entry.first == key; });
  }
  void Clear() { entries_.clear(); }

 private:
  std::list<Entry> entries_;
};

}  // namespace Brumbold
