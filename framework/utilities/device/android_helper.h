#pragma once

#include <string>

// The running process and its package. Main thread only.
namespace Brumbold::AndroidHelper {

// If the device does not provide the value, GetPid returns 0, and GetPackageName an empty string.
int GetPid();
std::string GetPackageName();

}  // namespace Brumbold::AndroidHelper
