#pragma once

#include <string>

// The running process and its package. Main thread only.
namespace Brumbold::AndroidHelper {

// These return 0 or an empty string if the device does not provide the value.
int GetPid();
std::string GetPackageName();

}  // namespace Brumbold::AndroidHelper
