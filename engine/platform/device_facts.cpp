/*
 * Answers questions about the device from stored values, some of which ReadMachine replaces with
 * what it finds in Linux system files. The getters here call Check first, so a fact listed in
 * `failing` throws instead of giving a value. The advertising ID is the exception: it arrives
 * through a callback.
 */
#include "engine/platform/device_facts.h"

#include <unistd.h>

#include <algorithm>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/text/text.h"

namespace engine {

namespace {

bool IsPlainText(std::string_view text) {
  return !text.empty() &&
         std::ranges::all_of(text, [](char letter) { return letter >= ' ' && letter <= '~'; });
}

}  // namespace

// The paths below have no leading slash, because appending an absolute path would discard `root`.
void DeviceFacts::ReadMachine(const std::filesystem::path& root) {
  const std::string name = TryReadFileText(root / "sys/class/dmi/id/product_name");
  const std::string_view model = Trim(name);
  if (IsPlainText(model)) {
    values.model = model;
  }
  const std::string release = TryReadFileText(root / "etc/os-release");
  for (const std::string_view line : Split(release, '\n')) {
    constexpr std::string_view key = "VERSION_ID=";
    // For example, VERSION_ID="22.04" gives 22.04. If several lines match, the last usable one
    // wins.
    if (line.starts_with(key)) {
      // The value may be in quotes.
      const std::string_view version = Trim(Trim(line.substr(key.size())), "\"'");
      if (IsPlainText(version)) {
        values.osVersion = version;
      }
    }
  }
  // From now on GetBattery reads this folder on each call, and values.battery is only the
  // fallback.
  powerSupplies_ = root / "sys/class/power_supply";
}

const std::string& DeviceFacts::GetPackageName() const {
  Check(DeviceFact::Activity);
  return Read(DeviceFact::PackageName, GetService<ApplicationFacts>().identifier);
}

std::int64_t DeviceFacts::GetVersionCode() const {
  Check(DeviceFact::Activity);
  return Read(DeviceFact::VersionCode, values.versionCode);
}

int DeviceFacts::GetProcessId() const {
  Check(DeviceFact::ProcessId);
  return getpid();
}

Battery DeviceFacts::GetBattery() const {
  Check(DeviceFact::Battery);
  if (powerSupplies_.empty()) {
    return values.battery;
  }
  return ReadBattery(powerSupplies_).value_or(values.battery);
}

bool DeviceFacts::RequestAdvertisingId(std::function<void(const AdvertisingId&)> onAnswer) const {
  // When this returns false, onAnswer is never called.
  if (!values.advertisingIdSupported) {
    return false;
  }
  // The answer is copied now, so later changes to `values` don't affect it.
  GetService<PlatformQueue>().Post(
      [onAnswer = std::move(onAnswer), answer = values.advertisingId] { onAnswer(answer); });
  return true;
}

void DeviceFacts::Check(DeviceFact fact) const {
  if (failing.contains(fact)) {
    throw InvalidOperationError("The device does not answer.");
  }
}

}  // namespace engine
