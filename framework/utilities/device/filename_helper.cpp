#include "framework/utilities/device/filename_helper.h"

#include "framework/utilities/device/email_helper.h"

namespace Brumbold::Helper::FilenameHelper {

std::string GetFileUrl(const Io::Path::SystemPath& path) {
  std::string url = "file://";
  for (const std::string& part : path.Split()) {
    if (!part.empty()) {
      url += "/" + EmailHelper::EscapeText(part);
    }
  }
  return url;
}

}  // namespace Brumbold::Helper::FilenameHelper
