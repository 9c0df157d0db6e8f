#pragma once

#include <string>

#include "framework/persistence/files/system_path.h"

namespace Brumbold::Helper::FilenameHelper {

// Returns the "file://" URL of the path.
std::string GetFileUrl(const Io::Path::SystemPath& path);

}  // namespace Brumbold::Helper::FilenameHelper
