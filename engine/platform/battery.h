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

// Returns the machine's first battery, or nothing if it has none. Ignores the batteries of other
// devices, such as a mouse. powerSupplies is the folder in which Linux lists batteries and
// chargers.
std::optional<Battery> ReadBattery(const std::filesystem::path& powerSupplies);

}  // namespace engine
