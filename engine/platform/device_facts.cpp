#include "engine/platform/device_facts.h"

#include <unistd.h>

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/platform_queue.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"

namespace engine {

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

bool DeviceFacts::RequestAdvertisingId(std::function<void(const AdvertisingId&)> onAnswer) const {
  if (!values.advertisingIdSupported) {
    return false;
  }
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
