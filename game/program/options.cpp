/*
 * Turns the command line into an Options object, or throws an ArgumentError that says what is
 * wrong with it. ReadOptions walks through the pairs of name and value and hands each to
 * ReadOption, which stores the value or passes it to a parser for its type. Rules that involve
 * several options are checked after the loop, so the order of the options doesn't matter to them.
 * Whether the run is headless is also worked out here, from the options that were given.
 */
#include "game/program/options.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/errors.h"
#include "engine/platform/files.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "game/program/picture_series.h"

namespace Game {

// Print this as an argument of printf, never as its format, because it contains "%t". The defaults
// are only text here, so change them together with the values in Options.
const char* const usage =
    "Usage: play [--data FOLDER] [--user FOLDER] [--scene NAME] [--seconds N] [--speed N]\n"
    "            [--frames N] [--seed N] [--date YYYY-MM-DD] [--size WIDTHxHEIGHT]\n"
    "            [--picture FILE [--at SECONDS]] [--sound FILE] [--touch STEPS]\n"
    "            [--debug lines] [--tutorial yes|no]\n"
    "  --data     the folder with the game's data files (default: data)\n"
    "  --user     the folder for saved games and other files that the game writes (default: in\n"
    "             the user's data folder)\n"
    "  --scene    the first scene (default: First)\n"
    "  --size     the size of the screen in pixels (default: 1080x1920)\n"
    "  --tutorial \"no\" starts the game without the tutorial (default: yes)\n"
    "  --picture  saves a screenshot as a PNG file and quits; works without a display\n"
    "  --at       the game time of the screenshot in seconds (default: 1). Several times, such as\n"
    "             2,3.5 or 2..3/0.1 (every tenth of a second), make several pictures. They are\n"
    "             placed side by side in one file. To get a file for each, write %t in FILE: it "
    "is\n"
    "             replaced by the time\n"
    "  --debug    \"lines\" shows the lines and texts that code draws for developers\n"
    "The game opens a window if there is a display. With --picture or one of these options, it "
    "runs\n"
    "without a window:\n"
    "  --sound    records the sound as a WAV file\n"
    "  --touch    simulates touches, from a text or a file; see below\n"
    "  --seconds  quits after this game time (default: 60)\n"
    "  --speed    how many times faster than real time the game runs (default: 10)\n"
    "  --frames   the number of frames for each second of game time (default: 60)\n"
    "  --seed     the seed for random numbers, to repeat a run (default: a new one each time)\n"
    "  --date     the date at the start, at midnight UTC (default: now)\n";

namespace {

double ParsePositive(const std::string& name, const std::string& value) {
  const std::optional<double> number = engine::TryParseReal(value);
  // Written as !(x > 0) instead of x <= 0, so that NaN is refused too. Infinity passes that test
  // and needs its own.
  if (!number || !(*number > 0) || !std::isfinite(*number)) {
    throw engine::ArgumentError(name + " takes a number above 0, not \"" + value + "\".");
  }
  return *number;
}

std::uint64_t ParseSeed(const std::string& value) {
  // Parsed as a 64-bit integer, because a double would round seeds above 2^53 and the run could
  // not be repeated exactly.
  const std::optional<std::uint64_t> seed = engine::TryParseInteger<std::uint64_t>(value);
  if (!seed) {
    throw engine::ArgumentError("--seed takes a whole number, not \"" + value + "\".");
  }
  return *seed;
}

// Changes the options only when both sides are valid. Everything else, such as "1080", "0x1920" or
// "1x2x3", ends at the one error below.
void ParseSize(const std::string& value, Options& options) {
  const auto isValidSide = [](int side) {
    constexpr int maxSide = 8192;
    return side >= 1 && side <= maxSide;
  };
  const auto parts = engine::Split(value, 'x');
  if (parts.size() == 2) {
    const std::optional<int> width = engine::TryParseInteger<int>(parts[0]);
    const std::optional<int> height = engine::TryParseInteger<int>(parts[1]);
    if (width && height && isValidSide(*width) && isValidSide(*height)) {
      options.width = *width;
      options.height = *height;
      return;
    }
  }
  throw engine::ArgumentError("--size takes a size such as 1080x1920, not \"" + value + "\".");
}

// Checks only the form, three whole numbers between hyphens. Whether the month and day exist is
// left to DateTime.
engine::DateTime ParseDate(const std::string& value) {
  const auto parts = engine::Split(value, '-');
  if (parts.size() == 3) {
    const std::optional<int> year = engine::TryParseInteger<int>(parts[0]);
    const std::optional<int> month = engine::TryParseInteger<int>(parts[1]);
    const std::optional<int> day = engine::TryParseInteger<int>(parts[2]);
    if (year && month && day) {
      return engine::DateTime(engine::CalendarFields{*year, *month, *day});
    }
  }
  throw engine::ArgumentError("--date takes a date such as 2026-04-01, not \"" + value + "\".");
}

std::vector<TouchStep> ReadTouches(const std::string& value) {
  std::error_code error;
  // With an error code, a text that can't be looked up as a path gives false instead of an
  // exception, and is then read as the script itself. So is the name of a file that doesn't exist.
  const bool isFile = std::filesystem::is_regular_file(value, error);
  return ReadTouchScript(isFile ? engine::ReadFileText(value) : value);
}

// Returns whether the game runs without a window if this option is given.
bool IsHeadlessOption(std::string_view name) {
  // --picture is not listed, because ReadOptions handles it separately after the loop.
  constexpr std::array<std::string_view, 7> names = {"--seconds", "--speed", "--frames", "--seed",
                                                     "--date",    "--touch", "--sound"};
  return std::ranges::find(names, name) != names.end();
}

void ReadOption(const std::string& name, const std::string& value, Options& options) {
  if (name == "--data") {
    options.facts.authoredDataFolder = value;
    // Derived from the data folder, so that both move together: "--data build" gives
    // build/streaming.
    options.facts.streamingAssetsFolder = options.facts.authoredDataFolder / "streaming";
  } else if (name == "--user") {
    options.facts.persistentDataFolder = value;
  } else if (name == "--scene") {
    options.scene = value;
  } else if (name == "--size") {
    ParseSize(value, options);
  } else if (name == "--picture") {
    options.picture = value;
  } else if (name == "--sound") {
    options.sound = value;
  } else if (name == "--at") {
    options.pictureTimes = ReadPictureTimes(value);
  } else if (name == "--touch") {
    options.touches = ReadTouches(value);
  } else if (name == "--seconds") {
    options.seconds = ParsePositive(name, value);
  } else if (name == "--speed") {
    options.speed = ParsePositive(name, value);
  } else if (name == "--frames") {
    // Text that isn't a whole number becomes 0 and so fails the same test as 0 and negative
    // numbers.
    options.framesPerSecond = engine::TryParseInteger<int>(value).value_or(0);
    if (options.framesPerSecond < 1) {
      throw engine::ArgumentError("--frames takes a whole number above 0.");
    }
  } else if (name == "--seed") {
    options.seed = ParseSeed(value);
  } else if (name == "--date") {
    options.date = ParseDate(value);
  } else if (name == "--debug" && value == "lines") {
    options.debugLines = true;
  } else if (name == "--tutorial") {
    if (value != "yes" && value != "no") {
      throw engine::ArgumentError("--tutorial takes yes or no.");
    }
    options.tutorial = value == "yes";
  } else {
    throw engine::ArgumentError("There is no option " + name + ".");
  }
}

}  // namespace

Options ReadOptions(int count, const char* const* arguments) {
  Options options;
  // Needed because the times have a default, so the list itself doesn't show whether --at was
  // given.
  bool hasPictureTimes = false;
  // Each option consists of two arguments: its name and its value. Only --help has no value.
  for (int index = 1; index < count; index += 2) {
    const std::string name = arguments[index];
    // Returns at once, so later arguments are not read and the checks after the loop are skipped.
    // An error in an earlier option is still thrown first.
    if (name == "--help") {
      options.help = true;
      return options;
    }
    // Only a missing last argument is noticed. After "--scene", even "--help" is taken as the
    // value.
    if (index + 1 == count) {
      throw engine::ArgumentError(name + " takes a value.");
    }
    ReadOption(name, arguments[index + 1], options);
    hasPictureTimes = hasPictureTimes || name == "--at";
    // Once set, the flag stays set, whatever options follow.
    options.headless = options.headless || IsHeadlessOption(name);
  }
  if (hasPictureTimes && options.picture.empty()) {
    throw engine::ArgumentError("--at needs a --picture.");
  }
  // This replaces any --seconds, wherever it stood: "--at 2,3.5 --seconds 60" ends at 3.5. The
  // list of times must not be empty here, as back() needs an element.
  if (!options.picture.empty()) {
    options.headless = true;
    // The game ends with the last screenshot. The times are in rising order.
    options.seconds = options.pictureTimes.back();
  }
  return options;
}

}  // namespace Game
