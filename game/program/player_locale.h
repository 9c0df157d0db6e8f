#pragma once

#include <string_view>

#include "engine/platform/device_facts.h"

namespace Game {

// Takes language and country over from the name of a locale, "fr_FR.UTF-8". Others, as "C", change
// nothing.
void ApplyLocale(std::string_view name, engine::DeviceFacts::Values& device);

// The player's own, as the environment names it.
std::string_view GetPlayerLocale();

}  // namespace Game
