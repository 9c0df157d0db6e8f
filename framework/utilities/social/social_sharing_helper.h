#pragma once

#include <string>
#include <vector>

#include "framework/persistence/files/system_path.h"

// Opens the device's share sheet. A not-supported error on a device without one.
namespace Brumbold::SocialSharingHelper {

enum class Chooser { Hide, Show };

// A link takes the place of the files; both may be empty.
void Share(const std::string& body, const std::string& subject, Chooser chooser,
           const std::string& chooserText, const std::string& url,
           const std::vector<std::string>& filePathList);
void ShareImage(const std::string& body, const std::string& subject,
                const Io::Path::SystemPath& imagePath);

}  // namespace Brumbold::SocialSharingHelper
