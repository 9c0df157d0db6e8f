#pragma once

#include <filesystem>
#include <string_view>

#include "framework/base/base_path.h"

namespace Brumbold::Io::Path {

// A place in the file system: always a full path, without "." and ".." in it.
class SystemPath final : public PathManipulation<SystemPath, BasePath> {
 public:
  // A relative text counts from the current folder. An empty one is an argument error.
  explicit SystemPath(std::string_view text);

  static SystemPath CreateFullPath(const BaseRelativePath& path);

  static SystemPath CurrentPath();
  static SystemPath DataPath();
  static SystemPath ProjectPath();
  static SystemPath StreamingAssetsPath();
  static SystemPath TemporaryCachePath();

  // These two create their folder when it is missing.
  static SystemPath PersistentDataPath();
  static SystemPath LogPath();

 private:
  static SystemPath GetPersistentDataPath(std::string_view category);
};

// For the functions of the standard library and the engine.
std::filesystem::path ToPlatform(const SystemPath& path);

}  // namespace Brumbold::Io::Path
