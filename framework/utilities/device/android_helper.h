#pragma once

#include <string>

// The running process and its package. Main thread only.
namespace Brumbold::AndroidHelper {

// 0 and empty when the device does not tell.
int GetPid();
std::string GetPackageName();

}  // namespace Brumbold::AndroidHelper
