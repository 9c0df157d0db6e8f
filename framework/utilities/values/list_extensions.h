/*
 * Helpers for lists with random access: reading, searching, shuffling and joining them. Functions
 * that return an element return a copy, so it stays valid when the list changes. Unless the caller
 * passes a generator, random choices come from the shared engine::Random service, so they advance
 * its sequence for all its users.
 */
#pragma once

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <ranges>
#include <string_view>
#include <vector>

#include "engine/base/random.h"
#include "engine/base/services.h"

namespace Brumbold::ExtensionMethods {

// Lists and arrays, but not strings.
template <typename List>
concept IndexedList = std::ranges::random_access_range<List> && std::ranges::sized_range<List> &&
    !std::convertible_to<const List&, std::string_view>;

// For an empty list, functions that return an element return a default-constructed value.

template <IndexedList List>
std::ranges::range_value_t<List> Last(const List& list) {
  if (std::ranges::empty(list)) {
    return {};
  }
  return *(std::ranges::end(list) - 1);
}

template <IndexedList List>
std::ranges::range_value_t<List> Random(const List& list, engine::Random& generator) {
  if (std::ranges::empty(list)) {
    return {};
  }
  // The upper bound of Range is exclusive, so the size itself is never drawn as an index.
  return std::ranges::begin(list)[generator.Range(0, static_cast<int>(std::ranges::size(list)))];
}

template <IndexedList List>
std::ranges::range_value_t<List> Random(const List& list) {
  return Random(list, engine::GetService<engine::Random>());
}

// Chooses one of the first `maxIndex` elements, or the first one if `maxIndex` is less than 1.
template <IndexedList List>
std::ranges::range_value_t<List> Random(const List& list, int maxIndex) {
  if (std::ranges::empty(list)) {
    return {};
  }
  // With five elements, a maxIndex of 3 gives the indices 0 to 2, 10 gives 0 to 4, and 0 or less
  // gives only 0.
  const int count = std::min(static_cast<int>(std::ranges::size(list)), std::max(maxIndex, 1));
  return std::ranges::begin(list)[engine::GetService<engine::Random>().Range(0, count)];
}

template <IndexedList List>
void Swap(List& list, std::size_t indexA, std::size_t indexB) {
  // The indices aren't checked, so both must be less than the size of the list.
  std::ranges::iter_swap(std::ranges::begin(list) + indexA, std::ranges::begin(list) + indexB);
}

// Every order is equally likely.
template <IndexedList List>
void Shuffle(List& list) {
  engine::Random& random = engine::GetService<engine::Random>();
  int count = static_cast<int>(std::ranges::size(list));
  while (count > 1) {
    // Draw from the first `count` elements, then move the drawn one to the end of that range,
    // where it stays. It may be swapped with itself. Excluding that case, or drawing from the
    // whole list each time, would make some orders more likely than others.
    const int drawn = random.Range(0, count);
    --count;
    Swap(list, drawn, count);
  }
}

// Returns -1 if no element equals the item.
template <IndexedList List>
int IndexOf(const List& list, const std::ranges::range_value_t<List>& item) {
  const auto found = std::ranges::find(list, item);
  return found == std::ranges::end(list) ? -1 : static_cast<int>(found - std::ranges::begin(list));
}

template <IndexedList List>
bool Contains(const List& list, const std::ranges::range_value_t<List>& item) {
  return std::ranges::find(list, item) != std::ranges::end(list);
}

template <typename Element>
std::vector<Element> SafeConcat(std::vector<Element> first, const std::vector<Element>& second) {
  // `first` is the function's own copy, so the caller's list doesn't change.
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

}  // namespace Brumbold::ExtensionMethods
