/*
 * Drives a whole run without a window: it sets up the game and its helpers, starts the scene, and
 * then loops over the frames. In each frame, the touches come first, then the game's own work,
 * then the pictures and the sound. Afterwards it finishes the outputs and quits the game.
 */
#include "game/program/stepped_run.h"

#include <chrono>
#include <optional>
#include <thread>

#include "engine/audio/sound_recording.h"
#include "engine/base/errors.h"
#include "engine/scene/frame_time.h"
#include "game/program/picture_series.h"
#include "game/program/scripted_finger.h"
#include "game/program/stepped_game.h"

namespace Game {

void RunStepped(engine::Application& application, const Options& options,
                const engine::EndSignals& endSignals) {
  engine::Services& services = application.GetServices();
  const engine::FrameTime& time = services.Get<engine::FrameTime>();
  const auto isWantedToEnd = [&] {
    return endSignals.HaveArrived() || services.Get<engine::ApplicationFacts>().quitRequested;
  };

  SteppedGame game(application, {.frames = options.frames,
                                 .seed = options.seed,
                                 .date = options.date,
                                 .isWantedToEnd = isWantedToEnd});
  // Without a file there are no times either, so the series is complete from the start and takes
  // nothing.
  PictureSeries pictures(options.picture,
                         options.picture.empty() ? std::vector<double>{} : options.pictureTimes);
  ScriptedFinger finger(options.touches);
  std::optional<engine::SoundRecording> sound;
  if (!options.sound.empty()) {
    sound.emplace(services.Get<engine::AudioOutput>(), options.sound);
  }
  try {
    application.Start(options.scene);
  } catch (const engine::Error&) {
    // Take a picture anyway, because it shows what is wrong with the scene.
    if (!pictures.IsComplete()) {
      pictures.TakeLast();
    }
    throw;
  }
  const auto start = std::chrono::steady_clock::now();
  // Run at least one frame, for a picture at 0 seconds.
  while ((time.frameCount == 0 || time.preciseUnscaledTime < options.seconds) && !isWantedToEnd()) {
    // The clock still shows the end of the previous frame, so add one frame to get the time that
    // Play expects.
    finger.Play(time.preciseUnscaledTime + game.GetFrameSeconds());
    game.RunFrame();
    pictures.Take(time.preciseUnscaledTime);
    if (sound) {
      sound->Continue(game.GetFrameSeconds());
    }
    // At a speed of 10, the frame at 20 seconds ends no sooner than 2 seconds after the start.
    // Measuring from the start lets a run that fell behind catch up.
    std::this_thread::sleep_until(
        start + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                    std::chrono::duration<double>(time.preciseUnscaledTime / options.speed)));
  }
  if (!pictures.IsComplete()) {
    pictures.TakeLast();
  }
  if (sound) {
    sound->Save();
  }
  game.Quit();
}

}  // namespace Game
