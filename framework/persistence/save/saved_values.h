#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/errors.h"
#include "engine/type/enumeration.h"
#include "framework/persistence/save/save_game_manager.h"

namespace Brumbold {

// Functions that read values from the saved game. The saved game may be damaged or come from
// another device, so these functions return the default value if a value can't be read or isn't a
// finite number.

// An upper limit for day numbers and counts in the saved game. Real values never get this high, and
// adding to the limit doesn't overflow.
constexpr int maxSavedCount = 1'000'000'000;

template <typename Value, typename Read>
Value ReadOrDefault(Value defaultValue, const Read& read) {
  try {
    return read();
  } catch (const engine::Error&) {
    return defaultValue;
  }
}

// Clamps the result to the limits, even if it is the default value.
inline int ReadSavedInt(SaveGameManager& save, std::string_view key, int defaultValue = 0,
                        int lowest = std::numeric_limits<int>::min(),
                        int highest = std::numeric_limits<int>::max()) {
  const int value = ReadOrDefault(defaultValue, [&] { return save.GetInt(key, defaultValue); });
  // Don't use std::clamp, which requires lowest <= highest. Limits that callers calculate may
  // violate this, and then `lowest` wins.
  return std::max(std::min(value, highest), lowest);
}
inline double ReadSavedDouble(SaveGameManager& save, std::string_view key, double defaultValue) {
  const double value =
      ReadOrDefault(defaultValue, [&] { return save.GetDouble(key, defaultValue); });
  return std::isfinite(value) ? value : defaultValue;
}
inline bool ReadSavedBoolean(SaveGameManager& save, std::string_view key, bool defaultValue) {
  return ReadOrDefault(defaultValue, [&] { return save.GetBoolean(key, defaultValue); });
}
inline std::string ReadSavedString(SaveGameManager& save, std::string_view key) {
  return ReadOrDefault(std::string(), [&] { return save.GetString(key, ""); });
}
template <typename Enumeration>
Enumeration ReadSavedEnumeration(SaveGameManager& save, std::string_view key,
                                 Enumeration defaultValue) {
  const engine::EnumerationTable& table = engine::GetEnumerationTable<Enumeration>();
  const std::optional<std::int64_t> value = table.Parse(ReadSavedString(save, key));
  // Parse also accepts numbers, even if no enumerator has this value.
  const bool isEnumerator = value && !table.FindName(*value).empty();
  return isEnumerator ? static_cast<Enumeration>(*value) : defaultValue;
}

// Increases the saved count by one and returns it. Stops at the largest possible number.
inline int IncrementSavedCount(SaveGameManager& save, std::string_view key) {
  int count = ReadSavedInt(save, key);
  if (count < std::numeric_limits<int>::max()) {
    ++count;
  }
  save.SetInt(key, count);
  return count;
}

}  // namespace Brumbold
