#pragma once

#include <filesystem>
#include <optional>

#include "engine/type/enumeration.h"

namespace engine {

enum class BatteryStatus { Unknown = 0, Charging = 1, Discharging = 2, NotCharging = 3, Full = 4 };
ENGINE_ENUMERATION(BatteryStatus, Unknown, Charging, Discharging, NotCharging, Full);

struct Battery {
  BatteryStatus status = BatteryStatus::Full;
  // From 0 to 1; -1 when the device does not know.
  float level = 1;
};

// The first one of the machine whose power supplies Linux lists in this folder. Nothing when it has
// none: that of a mouse is not the machine's.
std::optional<Battery> ReadBattery(const std::filesystem::path& powerSupplies);

}  // namespace engine
