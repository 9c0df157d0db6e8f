#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <memory>
#include <string>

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

// The game runs fewer frames when the screen hasn't changed for this many frames.
constexpr int unchangedFramesBeforeIdle = 10;
// The time between two frames while the screen doesn't change. If it were much longer,
// RunFramesForPicture would run two frames at once to catch up.
constexpr std::chrono::milliseconds idleFrameInterval(33);
// How often a paused game checks whether it should end, even if the window gets no input.
constexpr int pausedWaitMilliseconds = 100;

// How often the screen is redrawn per second, at most, on machines without a graphics card, where
// drawing is slow. Redrawing it more often would hardly look better.
constexpr int maxSoftwareFrameRate = 30;

// Runs the game in a window.
class WindowedGame {
 public:
  WindowedGame(engine::Application& application, engine::Window& window,
               engine::ScenePainter& painter)
      : application_(application),
        window_(window),
        painter_(painter),
        audio_(application.GetServices().Get<engine::AudioOutput>()),
        sound_(audio_),
        input_(window) {}

  // Returns when the player has closed the window or the system wants the process to end. The game
  // is saved then.
  void Run(const std::string& scene, const engine::TerminationSignals& endSignals) {
    input_.Read();
    window_.SetDisplayLostHandler([this] {
      std::fputs("The display has gone.\n", stderr);
      End();
    });
    Start(scene);
    // Start the clock now, so that the first frame doesn't include the time for loading the scene.
    lastFrame_ = Clock::now();
    while (!endSignals.HaveArrived() &&
           !application_.GetServices().Get<engine::ApplicationFacts>().quitRequested) {
      if (input_.TakeCloseRequest() && TryClose()) {
        break;
      }
      SetPaused(input_.IsInBackground());
      if (isPaused_) {
        input_.WaitAndRead(pausedWaitMilliseconds);
        lastFrame_ = Clock::now();
      } else {
        RunFrame();
        ShowFrame();
        WaitIfNothingChanges();
      }
    }
    window_.SetDisplayLostHandler(nullptr);
    End();
  }

 private:
  using Clock = std::chrono::steady_clock;

  void Start(const std::string& scene) {
    try {
      application_.Start(scene);
    } catch (const engine::Error& error) {
      // Keep the window open, because it shows the error messages about the scene's data.
      std::fprintf(stderr, "%s\n", error.what());
    }
  }

  void End() {
    SetPaused(true);
    application_.Quit();
  }

  // Pauses or resumes the game. Pausing also saves it.
  void SetPaused(bool paused) {
    if (paused == isPaused_) {
      return;
    }
    isPaused_ = paused;
    if (paused) {
      audio_.Pause();
    }
    application_.SetPaused(paused);
  }

  // Returns whether the window may close. If the game can't be saved, the player is warned first.
  bool TryClose() {
    SetPaused(true);
    if (closeGuard_.MayClose()) {
      return true;
    }
    // Bring the window to the front, because it shows the player why it hasn't closed.
    window_.Raise();
    if (input_.IsInBackground()) {
      // The window was in the background, so the player can't have seen the warning that the game
      // isn't saved. Show it again the next time.
      closeGuard_ = {};
    }
    return false;
  }

  void RunFrame() {
    input_.Read();
    const Clock::time_point now = Clock::now();
    application_.RunFramesForPicture(std::chrono::duration<double>(now - lastFrame_).count());
    lastFrame_ = now;
    for (const std::string& address :
         application_.GetServices().Get<engine::SystemScreens>().addresses.Take()) {
      engine::OpenAddress(address);
    }
    sound_.Update();
  }

  void ShowFrame() {
    painter_.Draw();
    if (input_.TakeRedrawRequest() || painter_.NeedsCopyToWindow()) {
      window_.Show([this] { painter_.CopyToWindow(window_.GetSize()); });
      unchangedFrames_ = 0;
    } else {
      ++unchangedFrames_;
    }
    window_.WaitForDisplay();
  }

  // Runs fewer frames while the screen doesn't change, to save power.
  void WaitIfNothingChanges() {
    if (unchangedFrames_ >= unchangedFramesBeforeIdle) {
      const auto left = std::chrono::ceil<std::chrono::milliseconds>(
          lastFrame_ + idleFrameInterval - Clock::now());
      input_.WaitAndRead(std::max(0, static_cast<int>(left.count())));
    }
  }

  engine::Application& application_;
  engine::Window& window_;
  engine::ScenePainter& painter_;
  engine::AudioOutput& audio_;
  engine::SoundDevice sound_;
  engine::WindowInput input_;
  Game::WindowCloseGuard closeGuard_;
  bool isPaused_ = false;
  // When the last frame started, or when the pause ended.
  Clock::time_point lastFrame_;
  int unchangedFrames_ = 0;
};

// Returns the result of `work`, which opens the player's files. If that fails, throws an error that
// tells the player what has happened. The game must not start then, because a new game would
// replace their saved one.
template <typename Work>
auto ExplainFileErrors(const Game::Options& options, const Work& work) {
  try {
    return work();
  } catch (const engine::FileError& error) {
    const std::string message =
        "The game can't open its files. Don't worry, nothing in them has changed.\n" +
        std::string(error.what());
    if (options.headless) {
      throw engine::FileError(message);
    }
    // Also show the message in a message box.
    throw StartupError(message);
  }
}

engine::FolderLock LockUserFolder(const Game::Options& options) {
  try {
    return engine::FolderLock(options.facts.persistentDataFolder);
  } catch (const engine::InvalidOperationError& error) {
    // The game is already running. Unless this is a headless run, also say so in a message box.
    if (options.headless) {
      throw;
    }
    throw StartupError(error.what());
  } catch (const engine::FileError& error) {
    throw engine::FileError(std::string(error.what()) +
                            "\nThe game keeps its files there; --user FOLDER names another place.");
  }
}

// Returns nullptr if there is no window to draw in.
std::unique_ptr<engine::ScenePainter> CreatePainter(engine::Window* window,
                                                    const Game::Options& options) {
  if (window == nullptr) {
    return nullptr;
  }
  // Drawing in a visible window must keep up with the game. A screenshot (--picture) may take
  // longer.
  const engine::PictureQuality quality =
      options.picture.empty() ? engine::ChooseQualityForDriver() : engine::PictureQuality::Fine;
  auto painter = std::make_unique<engine::ScenePainter>(quality);
  if (quality == engine::PictureQuality::Fast) {
    // This computer has no graphics card, so drawing is slow.
    window->LimitPictureRate(maxSoftwareFrameRate);
  }
  return painter;
}

// Returns whether the game ran without exceptions.
bool Run(const Game::Options& options) {
  // `endSignals` and `lock` must outlive the application, which may still write files while it
  // ends.
  const engine::TerminationSignals endSignals;
  const engine::FolderLock lock =
      ExplainFileErrors(options, [&] { return LockUserFolder(options); });
  const std::unique_ptr<engine::Window> window = OpenWindow(options);
  const std::unique_ptr<engine::ScenePainter> painter = CreatePainter(window.get(), options);
  engine::Application application;
  engine::Services& services = application.GetServices();
  Game::ConfigureDevice(services, options);
  services.Get<Game::TutorialOptions>().isEnabled = options.tutorial;
  const Game::ErrorOutput errors(services.Get<engine::Logger>());
  ExplainFileErrors(options, [&] { services.Get<engine::PreferenceStore>().Load(); });

  services.Get<engine::DebugLines>().visible = options.debugLines;
  services.Get<engine::ImmediateGui>().visible = options.debugLines;
  if (painter != nullptr) {
    painter->RegisterServices(services);
  }
  if (window != nullptr && !options.headless) {
    if (!services.Get<engine::SceneSource>().HasScene(options.scene)) {
      throw StartupError("The game's data has no scene \"" + options.scene + "\".");
    }
    WindowedGame(application, *window, *painter).Run(options.scene, endSignals);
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
      std::printf("%s\n%s", Game::usage, Game::touchScriptHelp);
      return EXIT_SUCCESS;
    }
    return Run(options) ? EXIT_SUCCESS : EXIT_FAILURE;
  } catch (const engine::ArgumentError& error) {
    std::fprintf(stderr, "%s\n%s", error.what(), Game::usage);
  } catch (const StartupError& error) {
    std::fprintf(stderr, "%s\n", error.what());
    engine::ShowMessage(engine::ApplicationFacts().productName, error.what());
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
  }
  return EXIT_FAILURE;
}
