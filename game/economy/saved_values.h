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

// Entries of the save document, which may be damaged or come from another device: one that can't be
// read, or is not a finite number, counts as absent.

// More than any day or count reaches, with room to count on.
constexpr int highestSavedCount = 1'000'000'000;

// Whole numbers come with the limits that make sense for them, which hold for the default, too.
int ReadSavedInt(Brumbold::SaveGameManager& save, std::string_view key, int defaultValue,
                 int lowest, int highest);
double ReadSavedDouble(Brumbold::SaveGameManager& save, std::string_view key, double defaultValue);
bool ReadSavedBoolean(Brumbold::SaveGameManager& save, std::string_view key, bool defaultValue);
std::string ReadSavedString(Brumbold::SaveGameManager& save, std::string_view key);
// A member by its name; nothing for any other text.
template <typename Enumeration>
std::optional<Enumeration> ParseSavedEnumeration(std::string_view name) {
  const engine::EnumerationTable& table = engine::GetEnumerationTable<Enumeration>();
  const std::optional<std::int64_t> value = table.Parse(name);
  // Parsing takes numbers too, even those without a member.
  return value && !table.FindName(*value).empty() ? std::optional(static_cast<Enumeration>(*value))
                                                  : std::nullopt;
}
template <typename Enumeration>
Enumeration ReadSavedEnumeration(Brumbold::SaveGameManager& save, std::string_view key,
                                 Enumeration defaultValue) {
  return ParseSavedEnumeration<Enumeration>(ReadSavedString(save, key)).value_or(defaultValue);
}

}  // namespace Game
