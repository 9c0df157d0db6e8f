#pragma once

#include <filesystem>
#include <string>

namespace engine {

// The application's name, version and folders. A service, which must be filled in before the first
// frame, because other services read the folders when they are first used.
struct ApplicationFacts {
  // Sets the folders to the usual places for Linux applications.
  ApplicationFacts();

  std::string productName = "Stadium";
  std::string identifier = "com.brumbold.stadium";
  std::string version = "1.0.0";
  std::string platformName = "Android";

  static constexpr bool playing = true;
  bool insideEditor = false;

  // For files that must survive restarts and updates.
  std::filesystem::path persistentDataFolder;
  // For files that the system may delete between two runs.
  std::filesystem::path temporaryCacheFolder;
  // Scenes, templates, assets and tables. Read-only.
  std::filesystem::path authoredDataFolder = "data";
  // Other files that ship with the application. Read-only.
  std::filesystem::path streamingAssetsFolder = "data/streaming";

  // Set this to quit the application at the end of the frame.
  bool quitRequested = false;
};

}  // namespace engine
