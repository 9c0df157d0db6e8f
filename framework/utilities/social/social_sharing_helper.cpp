/*
 * Builds one share request from a text and either a link or files, and hands it to the engine's
 * system screens. ShareImage is a shortcut that goes through Share with one file.
 */
#include "framework/utilities/social/social_sharing_helper.h"

#include "engine/base/services.h"
#include "engine/platform/system_screens.h"

namespace Brumbold {

void SocialSharingHelper::Share(const std::string& body, const std::string& subject,
                                Chooser chooser, const std::string& chooserText,
                                const std::string& url,
                                const std::vector<std::string>& filePathList) {
  engine::ShareRequest request{.subject = subject, .body = body};
  // Attach either the link or the files, but not both.
  if (!url.empty()) {
    request.streams.push_back(url);
  } else {
    for (const std::string& path : filePathList) {
      request.streams.push_back("file://" + path);
    }
  }
  // With Chooser::Hide, `chooserText` is ignored and the request keeps its default chooser
  // settings.
  if (chooser == Chooser::Show) {
    request.chooser = true;
    request.chooserTitle = chooserText;
  }
  engine::GetService<engine::SystemScreens>().Share(std::move(request));
}

void SocialSharingHelper::ShareImage(const std::string& body, const std::string& subject,
                                     const Io::Path::SystemPath& imagePath) {
  // The link is left empty because Share would otherwise attach it instead of the image.
  Share(body, subject, Chooser::Show, "Select app to share with", {},
        {ToPlatform(imagePath).string()});
}

}  // namespace Brumbold
