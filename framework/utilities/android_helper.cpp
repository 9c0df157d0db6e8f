/*
 * Asks the DeviceFacts service for the process id and package name, passing 0 and an empty text to
 * GetOr as fallbacks.
 */
#include "framework/utilities/android_helper.h"

#include "engine/device_facts.h"
#include "engine/services.h"

namespace Brumbold::AndroidHelper {

int GetPid() {
  return engine::GetService<engine::DeviceFacts>().GetOr(&engine::DeviceFacts::GetProcessId, 0);
}

std::string GetPackageName() {
  return engine::GetService<engine::DeviceFacts>().GetOr(&engine::DeviceFacts::GetPackageName, {});
}

}  // namespace Brumbold::AndroidHelper
