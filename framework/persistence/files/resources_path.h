#pragma once

#include <string>
#include <string_view>

#include "framework/base/base_path.h"

namespace Brumbold::Io::Path {

// The path of an asset inside one of the project's "Resources" folders.
class ResourcesPath final : public PathManipulation<ResourcesPath, BaseRelativePath> {
 public:
  struct Manipulator {
    // Returns the name for loading the asset: "Resources/Configuration/AppConfig.asset" gives
    // "Configuration/AppConfig". Throws InvalidOperationError if the path has no "Resources"
    // folder.
    static std::string GetAsString(const ResourcesPath& path);
  };

  explicit ResourcesPath(std::string_view text) : PathManipulation(text) {}
};

}  // namespace Brumbold::Io::Path
