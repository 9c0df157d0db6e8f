#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/errors.h"
#include "engine/display/scene_painter.h"
#include "engine/display/sound_device.h"
#include "engine/display/window.h"
#include "engine/display/window_input.h"
#include "engine/pictures/picture_file.h"
#include "engine/platform/files.h"
#include "engine/platform/folder_lock.h"
#include "engine/platform/preference_store.h"
#include "engine/platform/system_screens.h"
#include "engine/platform/termination_signals.h"
#include "engine/run/application.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scene_source.h"
#include "engine/ui/immediate_gui.h"
#include "engine/world/debug_lines.h"
#include "game/program/device.h"
#include "game/program/error_output.h"
#include "game/program/headless_run.h"
#include "game/program/options.h"
#include "game/program/window_close_guard.h"
#include "game/tutorial/tutorial_controller.h"

namespace {

void ShowIcon(engine::Window& window, const engine::ApplicationFacts& facts) {
  try {
    window.SetIcon(engine::DecodePicture(
        engine::ReadFileBytes(facts.authoredDataFolder / "resources/art/game/application.png")));
  } catch (const engine::Error&) {
    // Go on without an icon, because some data folders don't contain one.
  }
}

// An error that keeps the game from starting. It is also shown in a message box, because players
// who start the game from the desktop see no terminal.
class StartupError : public engine::Error {
 public:
  using Error::Error;
};

// Returns nullptr if the game needs no window, or if there is no display.
std::unique_ptr<engine::Window> OpenWindow(const Game::Options& options) {
  const glm::ivec2 size(options.width, options.height);
  if (!options.picture.empty()) {
    return std::make_unique<engine::Window>(engine::WindowKind::Offscreen, options.facts, size);
  }
  if (options.headless) {
    return nullptr;
  }
  try {
    auto window = std::make_unique<engine::Window>(engine::WindowKind::Shown, options.facts, size);
    ShowIcon(*window, options.facts);
    return window;
  } catch (const engine::NotSupportedError& error) {
    // There is a display, so the player expects a window. Don't start the game without one, because
    // they would think that it isn't running.
    throw StartupError("The game needs a newer graphics driver. Please update yours.\n" +
                       std::string(error.what()));
  } catch (const engine::InvalidOperationError& error) {
    std::fprintf(stderr, "The game runs without a window. %s\n", error.what());
    return nullptr;
  }
}

// To save power, the game runs fewer frames when the screen hasn't changed for this many frames.
constexpr int unchangedFramesBeforeIdle = 10;
// The time between two frames while the screen doesn't change. If it were much longer,
// RunFramesForPicture would run two frames at once to catch up.
constexpr std::chrono::milliseconds idleFrameInterval(33);

// How often the screen is redrawn per second, at most, on machines without a graphics card, where
// drawing is slow. Redrawing it more often would hardly look better.
constexpr int maxSoftwareFrameRate = 30;

// Runs the game until the player closes the window or the system wants the process to end. Then
// saves the game.
void RunInWindow(engine::Application& application, const Game::Options& options,
                 const engine::TerminationSignals& endSignals, engine::Window& window,
                 engine::ScenePainter& picture) {
  engine::AudioOutput& output = application.GetServices().Get<engine::AudioOutput>();
  engine::SoundDevice sound(output);
  engine::WindowInput input(window);
  input.Read();
  bool paused = false;
  // Pauses or resumes the game. Pausing also saves it.
  const auto setPaused = [&](bool value) {
    if (std::exchange(paused, value) != value) {
      if (value) {
        output.Pause();
      }
      application.SetPaused(value);
    }
  };
  const auto end = [&] {
    setPaused(true);
    application.Quit();
  };
  window.SetDisplayLostHandler([&end] {
    std::fputs("The display has gone.\n", stderr);
    end();
  });
  try {
    application.Start(options.scene);
  } catch (const engine::Error& error) {
    // Keep the window open, because it shows the error messages about the scene's data.
    std::fprintf(stderr, "%s\n", error.what());
  }
  using Clock = std::chrono::steady_clock;
  Clock::time_point last = Clock::now();
  int unchangedFrames = 0;
  Game::WindowCloseGuard closeGuard;
  while (!endSignals.HaveArrived() &&
         !application.GetServices().Get<engine::ApplicationFacts>().quitRequested) {
    if (input.TakeCloseRequest()) {
      setPaused(true);
      if (closeGuard.MayClose()) {
        break;
      }
      // Bring the window to the front, because it shows the player why it hasn't closed.
      window.Raise();
      if (input.IsInBackground()) {
        // The window was in the background, so the player can't have seen the warning that the game
        // isn't saved. Show it again the next time.
        closeGuard = {};
      }
    }
    setPaused(input.IsInBackground());
    if (paused) {
      input.WaitAndRead(100);
      last = Clock::now();
      continue;
    }
    input.Read();
    const Clock::time_point now = Clock::now();
    application.RunFramesForPicture(std::chrono::duration<double>(now - last).count());
    last = now;
    for (const std::string& address :
         application.GetServices().Get<engine::SystemScreens>().addresses.Take()) {
      engine::OpenAddress(address);
    }
    sound.Update();
    picture.Draw();
    if (input.TakeRedrawRequest() || picture.NeedsCopyToWindow()) {
      window.Show([&] { picture.CopyToWindow(window.GetSize()); });
      unchangedFrames = 0;
    } else {
      ++unchangedFrames;
    }
    window.WaitForDisplay();
    if (unchangedFrames >= unchangedFramesBeforeIdle) {
      const auto left =
          std::chrono::ceil<std::chrono::milliseconds>(last + idleFrameInterval - Clock::now());
      input.WaitAndRead(std::max(0, static_cast<int>(left.count())));
    }
  }
  window.SetDisplayLostHandler(nullptr);
  end();
}

// Doesn't let the game start if the player's files can't be opened. Otherwise, a new game would
// replace their saved one.
template <typename Work>
auto UsePlayerFiles(const Game::Options& options, const Work& work) try {
  return work();
} catch (const engine::FileError& error) {
  const std::string message =
      "The game can't open its files. Don't worry, nothing in them has changed.\n" +
      std::string(error.what());
  if (options.headless) {
    throw engine::FileError(message);
  }
  throw StartupError(message);
}

engine::FolderLock LockUserFolder(const Game::Options& options) {
  try {
    return engine::FolderLock(options.facts.persistentDataFolder);
  } catch (const engine::InvalidOperationError& error) {
    // The game is already running.
    if (options.headless) {
      throw;
    }
    throw StartupError(error.what());
  } catch (const engine::FileError& error) {
    throw engine::FileError(std::string(error.what()) +
                            "\nThe game keeps its files there; --user FOLDER names another place.");
  }
}

// Returns whether the game ran without exceptions.
bool Run(const Game::Options& options) {
  // `endSignals` and `lock` must outlive the application, which may still write files while it
  // ends.
  const engine::TerminationSignals endSignals;
  const engine::FolderLock lock = UsePlayerFiles(options, [&] { return LockUserFolder(options); });
  const std::unique_ptr<engine::Window> window = OpenWindow(options);
  std::optional<engine::ScenePainter> picture;
  if (window != nullptr) {
    // Drawing in a visible window must keep up with the game. A screenshot (--picture) may take
    // longer.
    const engine::PictureQuality quality =
        options.picture.empty() ? engine::ChooseQualityForDriver() : engine::PictureQuality::Fine;
    picture.emplace(quality);
    if (quality == engine::PictureQuality::Fast) {
      window->LimitPictureRate(maxSoftwareFrameRate);
    }
  }
  engine::Application application;
  engine::Services& services = application.GetServices();
  Game::ConfigureDevice(services, options);
  services.Get<Game::TutorialOptions>().isEnabled = options.tutorial;
  const Game::ErrorOutput errors(services.Get<engine::Logger>());
  UsePlayerFiles(options, [&] { services.Get<engine::PreferenceStore>().Load(); });

  services.Get<engine::DebugLines>().visible = options.debugLines;
  services.Get<engine::ImmediateGui>().visible = options.debugLines;
  if (picture) {
    picture->RegisterServices(services);
  }
  if (window != nullptr && !options.headless) {
    if (!services.Get<engine::SceneSource>().HasScene(options.scene)) {
      throw StartupError("The game's data has no scene \"" + options.scene + "\".");
    }
    RunInWindow(application, options, endSignals, *window, *picture);
  } else {
    Game::RunHeadless(application, options, endSignals);
  }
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
      std::printf("%s\n%s", Game::usage.data(), Game::touchScriptHelp.data());
      return EXIT_SUCCESS;
    }
    return Run(options) ? EXIT_SUCCESS : EXIT_FAILURE;
  } catch (const engine::ArgumentError& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), Game::usage.data());
  } catch (const StartupError& error) {
    std::fprintf(stderr, "%s\n", error.what());
    engine::ShowMessage(engine::ApplicationFacts().productName, error.what());
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
  }
  return EXIT_FAILURE;
}
