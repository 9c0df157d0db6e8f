/*
 * Reads the player's language and country from a locale name: "fr_FR.UTF-8" is cut to "fr_FR" and
 * then split into "fr" and "FR".
 */
#include "game/program/player_locale.h"

#include <cstdlib>
#include <string>

#include "engine/text/text.h"

namespace Game {

void ApplyLocale(std::string_view name, engine::DeviceFacts::Values& device) {
  const std::string_view plain = name.substr(0, name.find_first_of(".@"));
  // Language codes have two or three letters.
  const std::size_t separator = plain.find('_');
  if (separator == 2 || separator == 3) {
    device.language = engine::ToLower(plain.substr(0, separator));
    device.country = plain.substr(separator + 1);
  }
}

std::string_view GetPlayerLocale() {
  // The first variable that isn't empty wins, so LC_ALL overrides the others.
  for (const char* const variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* const value = std::getenv(variable);
    if (value != nullptr && *value != '\0') {
      return value;
    }
  }
  return {};
}

}  // namespace Game
