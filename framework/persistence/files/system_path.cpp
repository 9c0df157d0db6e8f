#include "framework/persistence/files/system_path.h"

#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/text/text.h"

namespace Brumbold::Io::Path {

namespace {

const engine::ApplicationFacts& GetApplicationFacts() {
  return engine::GetService<engine::ApplicationFacts>();
}

// Makes the path absolute and resolves "." and "..", without following links in the file system.
// Keeps a trailing slash.
std::string GetFullPath(std::string text) {
  if (text.empty()) {
    throw engine::ArgumentError("Cannot specify empty strings when using path-type " +
                                engine::TypeOf<SystemPath>().GetFullName());
  }
  if (text.front() != '/') {
    text = std::filesystem::current_path().string() + "/" + text;
  }
  std::vector<std::string_view> parts;
  for (const std::string_view part : engine::Split(text, '/')) {
    if (part == "..") {
      if (!parts.empty()) {
        parts.pop_back();
      }
    } else if (!part.empty() && part != ".") {
      parts.push_back(part);
    }
  }
  std::string fullPath = "/" + engine::Join(parts, "/");
  if (text.ends_with('/') && !fullPath.ends_with('/')) {
    fullPath += '/';
  }
  return fullPath;
}

}  // namespace

SystemPath::SystemPath(std::string_view text)
    : PathManipulation(GetFullPath(ValidateAndFixupPathString(text))) {
}

SystemPath SystemPath::CreateFullPath(const BaseRelativePath& path) {
  return CurrentPath().Append(path);
}

SystemPath SystemPath::CurrentPath() {
  return SystemPath(std::filesystem::current_path().string());
}

SystemPath SystemPath::DataPath() {
  return SystemPath(GetApplicationFacts().authoredDataFolder.string());
}

SystemPath SystemPath::ProjectPath() {
  return DataPath().AppendRelativePath("..");
}

SystemPath SystemPath::StreamingAssetsPath() {
  return SystemPath(GetApplicationFacts().streamingAssetsFolder.string());
}

SystemPath SystemPath::TemporaryCachePath() {
  return SystemPath(GetApplicationFacts().temporaryCacheFolder.string());
}

SystemPath SystemPath::PersistentDataPath() {
  return GetPersistentDataPath("Data");
}

SystemPath SystemPath::LogPath() {
  return GetPersistentDataPath("Logs");
}

SystemPath SystemPath::GetPersistentDataPath(std::string_view category) {
  const SystemPath path =
      SystemPath(GetApplicationFacts().persistentDataFolder.string()).AppendRelativePath(category);
  engine::CreateFolder(Manipulator::GetAsString(path));
  return path;
}

std::filesystem::path ToPlatform(const SystemPath& path) {
  return SystemPath::Manipulator::GetAsString(path);
}

}  // namespace Brumbold::Io::Path
