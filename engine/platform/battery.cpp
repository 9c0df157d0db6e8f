#include "engine/platform/battery.h"

#include <algorithm>
#include <string>

#include "engine/platform/files.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"

namespace engine {

namespace {

std::string ReadLine(const std::filesystem::path& file) {
  return std::string(Trim(TryReadFileText(file)));
}

// Returns nothing if the supply isn't a battery of this machine, or if it can't be read, for
// example because the player is taking it out.
std::optional<Battery> ReadSupply(const std::filesystem::path& supply) {
  if (ReadLine(supply / "type") != "Battery" || ReadLine(supply / "scope") == "Device") {
    return std::nullopt;
  }
  const std::optional<int> percent = TryParseInteger<int>(ReadLine(supply / "capacity"));
  if (!percent) {
    return std::nullopt;
  }
  // Remove the space from Linux's "Not charging", so that it matches the name in BatteryStatus.
  const std::string status = Replace(ReadLine(supply / "status"), " ", "");
  return Battery{.status = ParseEnumeration<BatteryStatus>(status, LetterCase::Ignored)
                               .value_or(BatteryStatus::Unknown),
                 .level = static_cast<float>(std::clamp(*percent, 0, 100)) / 100};
}

}  // namespace

std::optional<Battery> ReadBattery(const std::filesystem::path& powerSupplies) try {
  for (const std::filesystem::path& supply : ListFolder(powerSupplies).folders) {
    if (const std::optional<Battery> battery = ReadSupply(supply)) {
      return battery;
    }
  }
  return std::nullopt;
} catch (const FileError&) {
  // The folder may be missing on a machine without power management.
  return std::nullopt;
}

}  // namespace engine
