#pragma once

#include <string>
#include <vector>

#include "framework/persistence/files/system_path.h"

// Opens the device's share sheet. Throws NotSupportedError on devices without one.
namespace Brumbold::SocialSharingHelper {

enum class Chooser { Hide, Show };

// Shares the text `body`, with `url` attached. If `url` is empty, attaches the files instead, if
// there are any.
void Share(const std::string& body, const std::string& subject, Chooser chooser,
           const std::string& chooserText, const std::string& url,
           const std::vector<std::string>& filePathList);
void ShareImage(const std::string& body, const std::string& subject,
                const Io::Path::SystemPath& imagePath);

}  // namespace Brumbold::SocialSharingHelper
