/*
 * Both functions query the device facts service at each call and keep no state; GetOr supplies the
 * fallback that is passed here.
 */
#include "framework/utilities/device/android_helper.h"

#include "engine/base/services.h"
#include "engine/platform/device_facts.h"

namespace Brumbold::AndroidHelper {

int GetPid() {
  return engine::GetService<engine::DeviceFacts>().GetOr(&engine::DeviceFacts::GetProcessId, 0);
}

std::string GetPackageName() {
  return engine::GetService<engine::DeviceFacts>().GetOr(&engine::DeviceFacts::GetPackageName, {});
}

}  // namespace Brumbold::AndroidHelper
