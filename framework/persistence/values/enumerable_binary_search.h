#pragma once

#include <iterator>
#include <ranges>
#include <string>

#include "engine/base/errors.h"

// Binary search in any sorted range. The comparer takes the key and an element, and returns a
// negative number if the key comes first. If the key isn't found, BinarySearch returns the bitwise
// complement (~) of the index at which the key should be inserted.
namespace Brumbold::IEnumerableBinarySearch {

// Searches from minIndex to maxIndex, both included.
template <std::ranges::forward_range Elements, typename TKey, typename Comparer>
int BinarySearch(const Elements& elements, const TKey& key, int minIndex, int maxIndex,
                 Comparer comparer) {
  if (maxIndex < minIndex) {
    throw engine::ArgumentOutOfRangeError(
        "Cannot perform a binary-search when maxIndex < minIndex, minIndex=" +
        std::to_string(minIndex) + ", maxIndex=" + std::to_string(maxIndex));
  }
  const auto compare = [&](int index) {
    return comparer(key, *std::ranges::next(std::ranges::begin(elements), index));
  };
  // Keys before the first element or after the last one need no search.
  if (compare(minIndex) < 0) {
    return ~minIndex;
  }
  if (compare(maxIndex) > 0) {
    return ~(maxIndex + 1);
  }
  while (minIndex <= maxIndex) {
    const int middle = minIndex + (maxIndex - minIndex) / 2;
    const auto order = compare(middle);
    if (order == 0) {
      return middle;
    }
    if (order < 0) {
      maxIndex = middle - 1;
    } else {
      minIndex = middle + 1;
    }
  }
  return ~minIndex;
}

template <std::ranges::forward_range Elements, typename TKey, typename Comparer>
int BinarySearch(const Elements& inputArray, const TKey& key, Comparer comparer) {
  const int count = static_cast<int>(std::ranges::distance(inputArray));
  if (count == 0) {
    return ~0;
  }
  return BinarySearch(inputArray, key, 0, count - 1, comparer);
}

}  // namespace Brumbold::IEnumerableBinarySearch
