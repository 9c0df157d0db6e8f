#pragma once

#include <string>

#include "framework/persistence/files/system_path.h"

namespace Brumbold::Helper::FilenameHelper {

// The "file://" address.
std::string GetFileUrl(const Io::Path::SystemPath& path);

}  // namespace Brumbold::Helper::FilenameHelper
