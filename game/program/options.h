#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/platform/application_facts.h"
#include "engine/text/date_time.h"

namespace Game {

// What the command line says about a run.
struct Options {
  engine::ApplicationFacts facts;
  std::string scene = "First";
  // A run without a window, at its own pace. Asked for by whatever has a meaning only there.
  bool stepped = false;
  double seconds = 60;
  double speed = 10;
  // Drawn anew when absent.
  std::optional<std::uint64_t> seed;
  // The game's date at the start; now when absent.
  std::optional<engine::DateTime> date;
  // In pixels.
  int width = 1080;
  int height = 1920;
  // Where a picture of the last frame goes; empty for none.
  std::filesystem::path picture;
  bool help = false;
};

extern const std::string_view usage;

// Raises an ArgumentError that tells the player what is wrong.
Options ReadOptions(int count, const char* const* arguments);

}  // namespace Game
