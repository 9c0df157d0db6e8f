#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>
#include <string_view>
#include <thread>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/clock.h"
#include "engine/scene/application.h"
#include "engine/scene/frame_time.h"
#include "engine/text/time_span.h"

namespace {

constexpr double frameSeconds = 1.0 / 60;
constexpr engine::TimeSpan frameSpan =
    engine::TimeSpan::FromTicks(engine::TimeSpan::ticksPerSecond / 60);

constexpr std::string_view usage =
    "Usage: play [--data FOLDER] [--user FOLDER] [--scene NAME] [--seconds N] [--speed N]\n"
    "  --data     the authored data (default: data)\n"
    "  --user     where the game keeps its files (default: the user's own data folder)\n"
    "  --scene    the first scene (default: First)\n"
    "  --seconds  how much game time to run at the most (default: 60)\n"
    "  --speed    how much faster than real time it runs (default: 10)\n";

struct Options {
  std::string scene = "First";
  double seconds = 60;
  double speed = 10;
};

double ParsePositive(const std::string& name, const std::string& value) {
  char* end = nullptr;
  const double number = std::strtod(value.c_str(), &end);
  if (value.empty() || *end != '\0' || !(number > 0)) {
    throw engine::ArgumentError(name + " takes a number above 0, not \"" + value + "\".");
  }
  return number;
}

Options ReadOptions(int count, char** arguments) {
  engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
  Options options;
  for (int index = 1; index < count; index += 2) {
    const std::string name = arguments[index];
    if (index + 1 == count) {
      throw engine::ArgumentError(name + " takes a value.");
    }
    const std::string value = arguments[index + 1];
    if (name == "--data") {
      facts.authoredDataFolder = value;
      facts.streamingAssetsFolder = facts.authoredDataFolder / "streaming";
    } else if (name == "--user") {
      facts.persistentDataFolder = value;
    } else if (name == "--scene") {
      options.scene = value;
    } else if (name == "--seconds") {
      options.seconds = ParsePositive(name, value);
    } else if (name == "--speed") {
      options.speed = ParsePositive(name, value);
    } else {
      throw engine::ArgumentError("There is no option " + name + ".");
    }
  }
  return options;
}

// Returns whether everything went well.
bool Run(engine::Application& application, const Options& options) {
  engine::Services& services = application.GetServices();
  // The game's clocks keep step with its frames, at any speed.
  const engine::Clock real;
  const engine::DateTime now = real.GetUtcNow();
  engine::SimulatedClock& clock =
      static_cast<engine::SimulatedClock&>(services.Replace<engine::Clock>(
          std::make_unique<engine::SimulatedClock>(now, real.GetLocalOffset(now))));
  application.Start(options.scene);

  const auto start = std::chrono::steady_clock::now();
  const engine::FrameTime& time = services.Get<engine::FrameTime>();
  while (time.preciseUnscaledTime < options.seconds &&
         !services.Get<engine::ApplicationFacts>().quitRequested) {
    clock.Advance(frameSpan);
    application.RunFrame(frameSeconds);
    std::this_thread::sleep_until(
        start + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                    std::chrono::duration<double>(time.preciseUnscaledTime / options.speed)));
  }
  application.SetPaused(true);
  application.Quit();

  std::printf("%6.2f s  The end, after %lld frames.\n", time.preciseUnscaledTime,
              static_cast<long long>(time.frameCount));
  const std::vector<std::string> failures = services.Get<engine::Logger>().TakeReportedExceptions();
  for (const std::string& failure : failures) {
    std::fprintf(stderr, "Failed: %s\n", failure.c_str());
  }
  return failures.empty();
}

}  // namespace

int main(int count, char** arguments) {
  try {
    engine::Application application;
    if (count == 2 && std::string_view(arguments[1]) == "--help") {
      std::printf("%s", usage.data());
      return EXIT_SUCCESS;
    }
    return Run(application, ReadOptions(count, arguments)) ? EXIT_SUCCESS : EXIT_FAILURE;
  } catch (const engine::ArgumentError& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), usage.data());
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
  }
  return EXIT_FAILURE;
}
