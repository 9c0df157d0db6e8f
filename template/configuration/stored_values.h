#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

#include "engine/base/errors.h"
#include "framework/persistence/save/save_game_manager.h"

// Read and write stored values that are not essential. If a value cannot be read, or has the wrong
// type, these functions return the default instead of throwing.
namespace Template::StoredValues {

template <typename Value, typename Read>
Value ReadOrDefault(Value defaultValue, const Read& read) {
  try {
    return read();
  } catch (const engine::Error&) {
    return defaultValue;
  }
}

inline bool GetBoolean(Brumbold::SaveGameManager& saves, std::string_view key, bool defaultValue) {
  return ReadOrDefault(defaultValue, [&] { return saves.GetBoolean(key, defaultValue); });
}
inline std::int32_t GetInt(Brumbold::SaveGameManager& saves, std::string_view key,
                           std::int32_t defaultValue = 0) {
  return ReadOrDefault(defaultValue, [&] { return saves.GetInt(key, defaultValue); });
}
inline double GetDouble(Brumbold::SaveGameManager& saves, std::string_view key,
                        double defaultValue) {
  return ReadOrDefault(defaultValue, [&] { return saves.GetDouble(key, defaultValue); });
}
inline std::string GetString(Brumbold::SaveGameManager& saves, std::string_view key) {
  return ReadOrDefault(std::string(), [&] { return saves.GetString(key, ""); });
}

// Increases the count by one and returns it. Stops at the largest possible number.
inline std::int32_t IncrementCount(Brumbold::SaveGameManager& saves, std::string_view key) {
  const std::int32_t count = GetInt(saves, key);
  const std::int32_t next = count < std::numeric_limits<std::int32_t>::max() ? count + 1 : count;
  saves.SetInt(key, next);
  return next;
}

}  // namespace Template::StoredValues
