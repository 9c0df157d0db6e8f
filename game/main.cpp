/*
 * Turns the command line into options, runs the game with them, and reports the outcome as the
 * exit code. A request for help succeeds before any lock is taken or application created.
 */
#include <cstdio>
#include <cstdlib>
#include <exception>

#include "engine/base/errors.h"
#include "engine/platform/end_signals.h"
#include "engine/platform/folder_lock.h"
#include "engine/scene/application.h"
#include "engine/scene/frame_time.h"
#include "game/error_output.h"
#include "game/options.h"
#include "game/stepped_run.h"

namespace {

// Returns whether everything went well.
bool Run(const Game::Options& options) {
  // Both outlast the application, which may still write files on its way out.
  const engine::EndSignals endSignals;
  const engine::FolderLock lock(options.facts.persistentDataFolder);
  engine::Application application;
  engine::Services& services = application.GetServices();
  services.Get<engine::ApplicationFacts>() = options.facts;
  // Created before the run, so that it can be asked about errors afterwards. It is destroyed
  // before the application whose logger it was given.
  const Game::ErrorOutput errors(services.Get<engine::Logger>());

  Game::RunStepped(application, options, endSignals);
  const engine::FrameTime& time = services.Get<engine::FrameTime>();
  std::printf("%6.2f s  The end, after %lld frames.\n", time.preciseUnscaledTime,
              static_cast<long long>(time.frameCount));
  return !errors.HasErrors();
}

}  // namespace

int main(int count, char** arguments) {
  try {
    const Game::Options options = Game::ReadOptions(count, arguments);
    if (options.help) {
      // `%s` reads up to a null character, so the usage text must end with one.
      std::printf("%s", Game::usage.data());
      return EXIT_SUCCESS;
    }
    return Run(options) ? EXIT_SUCCESS : EXIT_FAILURE;
  } catch (const engine::ArgumentError& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), Game::usage.data());
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
  }
  // Reached only after a caught exception, because each path through the try block returns.
  return EXIT_FAILURE;
}
