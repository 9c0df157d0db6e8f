#pragma once

#include <string_view>

#include "engine/platform/device_facts.h"

namespace Game {

// Sets the language and the country from the name of a locale, such as "fr_FR.UTF-8". Does nothing
// for names without a country, such as "C".
void ApplyLocale(std::string_view name, engine::DeviceFacts::Values& device);

// The name of the player's locale, from the environment variables.
std::string_view GetPlayerLocale();

}  // namespace Game
