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
int ReadSavedInt(Brumbold::SaveGameManager& save, std::string_view key, int defaultValue);
double ReadSavedDouble(Brumbold::SaveGameManager& save, std::string_view key, double defaultValue);
bool ReadSavedBoolean(Brumbold::SaveGameManager& save, std::string_view key, bool defaultValue);
std::string ReadSavedString(Brumbold::SaveGameManager& save, std::string_view key);
// Stored by the member's name.
template <typename Enumeration>
Enumeration ReadSavedEnumeration(Brumbold::SaveGameManager& save, std::string_view key,
                                 Enumeration defaultValue) {
  const engine::EnumerationTable& table = engine::GetEnumerationTable<Enumeration>();
  const std::optional<std::int64_t> value = table.Parse(ReadSavedString(save, key));
  // Parsing takes numbers too, even those without a member.
  return value && !table.FindName(*value).empty() ? static_cast<Enumeration>(*value) : defaultValue;
}

}  // namespace Game
