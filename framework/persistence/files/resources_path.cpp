#include "framework/persistence/files/resources_path.h"

#include <algorithm>
#include <vector>

#include "engine/base/errors.h"
#include "engine/text/text.h"

namespace Brumbold::Io::Path {

std::string ResourcesPath::Manipulator::GetAsString(const ResourcesPath& path) {
  std::vector<std::string> parts = path.Split();
  parts.back() = path.GetFilenameMinusExtension();
  // Search backwards for the last "Resources" folder, starting before the file's own name.
  const auto resourcesFolder = std::find_if(
      parts.rbegin() + 1, parts.rend(),
      [](const std::string& part) { return engine::EqualsIgnoringCase(part, "resources"); });
  if (resourcesFolder == parts.rend()) {
    throw engine::InvalidOperationError("Specified path does not contain a 'Resources' folder - " +
                                        BasePath::Manipulator::GetAsString(path));
  }
  // Keep only the parts after that folder. base() returns an iterator to the first of them.
  parts.erase(parts.begin(), resourcesFolder.base());
  return engine::Join(parts, "/");
}

}  // namespace Brumbold::Io::Path
