#include "game/program/headless_run.h"

#include <chrono>
#include <optional>
#include <thread>

#include "engine/audio/sound_recording.h"
#include "engine/base/errors.h"
#include "engine/scene/frame_time.h"
#include "game/program/headless_game.h"
#include "game/program/picture_series.h"
#include "game/program/scripted_finger.h"

namespace Game {

void RunHeadless(engine::Application& application, const Options& options,
                 const engine::TerminationSignals& endSignals) {
  engine::Services& services = application.GetServices();
  const engine::FrameTime& time = services.Get<engine::FrameTime>();
  const auto shouldEnd = [&] {
    return endSignals.HaveArrived() || services.Get<engine::ApplicationFacts>().quitRequested;
  };

  HeadlessGame game(application, {.framesPerSecond = options.framesPerSecond,
                                  .seed = options.seed,
                                  .date = options.date,
                                  .shouldEnd = shouldEnd});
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
    // Take a screenshot anyway, because it shows what is wrong with the scene.
    if (!pictures.IsComplete()) {
      pictures.TakeNext();
    }
    throw;
  }
  const auto start = std::chrono::steady_clock::now();
  // Run at least one frame, even if the user only wants a screenshot of the start (`--at 0`).
  while ((time.frameCount == 0 || time.preciseUnscaledTime < options.seconds) && !shouldEnd()) {
    finger.Play(time.preciseUnscaledTime + game.GetFrameSeconds());
    game.RunFrame();
    pictures.Take(time.preciseUnscaledTime);
    if (sound) {
      sound->Continue(game.GetFrameSeconds());
    }
    // Don't run faster than `--speed` allows.
    const std::chrono::duration<double> realSeconds(time.preciseUnscaledTime / options.speed);
    std::this_thread::sleep_until(
        start + std::chrono::duration_cast<std::chrono::steady_clock::duration>(realSeconds));
  }
  // If the run has ended early, take a last screenshot anyway.
  if (!pictures.IsComplete()) {
    pictures.TakeNext();
  }
  if (sound) {
    sound->Save();
  }
  game.Quit();
}

}  // namespace Game
