#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/type/enumeration.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Game {

// Functions that read the save document. It may be damaged or come from another device, so they
// return the default value if an entry can't be read or isn't a finite number.

// An upper limit for saved days and counts. Real values never get this high, and adding to the
// limit doesn't overflow.
constexpr int maxSavedCount = 1'000'000'000;

// Clamps the result to the limits, even if it is the default value.
int ReadSavedInt(Brumbold::SaveGameManager& save, std::string_view key, int defaultValue,
                 int lowest, int highest);
double ReadSavedDouble(Brumbold::SaveGameManager& save, std::string_view key, double defaultValue);
bool ReadSavedBoolean(Brumbold::SaveGameManager& save, std::string_view key, bool defaultValue);
std::string ReadSavedString(Brumbold::SaveGameManager& save, std::string_view key);
// Finds an enumerator by its name. Returns nullopt if there is none.
template <typename Enumeration>
std::optional<Enumeration> ParseSavedEnumeration(std::string_view name) {
  const engine::EnumerationTable& table = engine::GetEnumerationTable<Enumeration>();
  const std::optional<std::int64_t> value = table.Parse(name);
  // Parse also accepts numbers, even if no enumerator has this value.
  return value && !table.FindName(*value).empty() ? std::optional(static_cast<Enumeration>(*value))
                                                  : std::nullopt;
}
template <typename Enumeration>
Enumeration ReadSavedEnumeration(Brumbold::SaveGameManager& save, std::string_view key,
                                 Enumeration defaultValue) {
  return ParseSavedEnumeration<Enumeration>(ReadSavedString(save, key)).value_or(defaultValue);
}

}  // namespace Game
