#pragma once

#include <filesystem>
#include <string_view>

#include "framework/base/base_path.h"

namespace Brumbold::Io::Path {

// An absolute path in the file system, without "." and "..".
class SystemPath final : public PathManipulation<SystemPath, BasePath> {
 public:
  // A relative path starts at the current folder. Throws ArgumentError if the text is empty.
  explicit SystemPath(std::string_view text);

  static SystemPath CreateFullPath(const BaseRelativePath& path);

  static SystemPath CurrentPath();
  static SystemPath DataPath();
  static SystemPath ProjectPath();
  static SystemPath StreamingAssetsPath();
  static SystemPath TemporaryCachePath();

  // PersistentDataPath and LogPath create their folder if it is missing.
  static SystemPath PersistentDataPath();
  static SystemPath LogPath();

 private:
  static SystemPath GetPersistentDataPath(std::string_view category);
};

// Converts a SystemPath to the type that the standard library and the engine use for paths.
std::filesystem::path ToPlatform(const SystemPath& path);

}  // namespace Brumbold::Io::Path
