#pragma once

#include <filesystem>
#include <string>

namespace engine {

// What the running application is called and where it keeps its files. A service, to be filled in
// before the first frame: services read the folders when they are first used.
struct ApplicationFacts {
  // Puts the folders where Linux applications keep theirs.
  ApplicationFacts();

  std::string productName = "Stadium";
  std::string identifier = "com.brumbold.stadium";
  std::string version = "1.0.0";
  std::string platformName = "Android";

  static constexpr bool playing = true;
  bool insideEditor = false;

  // Survives restarts and updates.
  std::filesystem::path persistentDataFolder;
  // May be emptied by the system between two runs.
  std::filesystem::path temporaryCacheFolder;
  // Scenes, templates, assets and tables as their authors wrote them; read only.
  std::filesystem::path authoredDataFolder = "data";
  // Files that ship with the application and are read as they are; read only.
  std::filesystem::path streamingAssetsFolder = "data/streaming";

  // Set by whoever wants the application to end; the frame loop ends after the frame.
  bool quitRequested = false;
};

}  // namespace engine
