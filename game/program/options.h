#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/platform/application_facts.h"
#include "engine/text/date_time.h"
#include "game/program/touch_script.h"

namespace Game {

// The options from the command line.
struct Options {
  engine::ApplicationFacts facts;
  std::string scene = "First";
  // Whether to run without a window, `speed` times as fast as in real time. Command-line options
  // that only work without a window also set this.
  bool headless = false;
  double seconds = 60;
  double speed = 10;
  // Per second of game time.
  int framesPerSecond = 60;
  // Random if empty.
  std::optional<std::uint64_t> seed;
  // The date in the game at the start. If empty, the game starts at the current date.
  std::optional<engine::DateTime> date;
  // In pixels.
  int width = 1080;
  int height = 1920;
  // The file in which to save screenshots, side by side. With "%t" (the time) in its name, each
  // screenshot gets its own file. Empty for none.
  std::filesystem::path picture;
  std::vector<double> pictureTimes{1};
  // The file in which to record the game's sound. Empty for no recording.
  std::filesystem::path sound;
  std::vector<TouchStep> touches;
  // Whether to show the debug lines that code draws for developers.
  bool debugLines = false;
  // Whether new players get the tutorial.
  bool tutorial = true;
  bool help = false;
};

extern const char* const usage;

// Throws ArgumentError, with a message for the user, if an option is wrong.
Options ReadOptions(int count, const char* const* arguments);

}  // namespace Game
