#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/application_facts.h"
#include "engine/text/date_time.h"
#include "game/program/touch_script.h"

namespace Game {

// What the command line says about a run.
struct Options {
  engine::ApplicationFacts facts;
  std::string scene = "First";
  // A run without a window, at its own pace. Asked for by whatever has a meaning only there.
  bool stepped = false;
  double seconds = 60;
  double speed = 10;
  // For each second of game time.
  int frames = 60;
  // Drawn anew when absent.
  std::optional<std::uint64_t> seed;
  // The game's date at the start; now when absent.
  std::optional<engine::DateTime> date;
  // In pixels.
  int width = 1080;
  int height = 1920;
  // Where pictures of the run go; empty for none.
  std::filesystem::path picture;
  std::vector<double> pictureTimes{1};
  // Where what is heard goes; empty for none.
  std::filesystem::path sound;
  std::vector<TouchStep> touches;
  // Shows the lines that code draws for developers.
  bool debugLines = false;
  // New players are led through their first steps.
  bool tutorial = true;
  bool help = false;
};

extern const std::string_view usage;

// Raises an ArgumentError that tells the player what is wrong.
Options ReadOptions(int count, const char* const* arguments);

}  // namespace Game
