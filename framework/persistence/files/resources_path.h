#pragma once

#include <string>
#include <string_view>

#include "framework/base/base_path.h"

namespace Brumbold::Io::Path {

// The path of an asset inside one of the project's "Resources" folders.
class ResourcesPath final : public PathManipulation<ResourcesPath, BaseRelativePath> {
 public:
  struct Manipulator {
    // The name by which the asset is loaded: "Resources/Configuration/AppConfig.asset" gives
    // "Configuration/AppConfig". An invalid-operation error outside such a folder.
    static std::string GetAsString(const ResourcesPath& path);
  };

  explicit ResourcesPath(std::string_view text) : PathManipulation(text) {}
};

}  // namespace Brumbold::Io::Path
