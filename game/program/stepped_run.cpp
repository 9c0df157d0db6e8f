#include "game/program/stepped_run.h"

#include <chrono>
#include <memory>
#include <thread>

#include "engine/base/errors.h"
#include "engine/base/platform_queue.h"
#include "engine/base/random.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "engine/scene/frame_time.h"
#include "game/program/picture_series.h"
#include "game/program/scripted_finger.h"

namespace Game {

namespace {

// How long a wait for a slow server may keep the game from ending.
constexpr std::chrono::milliseconds patience(100);

engine::SimulatedClock& UseSimulatedClock(engine::Services& services, const Options& options) {
  const engine::Clock real;
  const engine::DateTime start = options.date.value_or(real.GetUtcNow());
  auto clock = std::make_unique<engine::SimulatedClock>(start, real.GetLocalOffset(start));
  engine::SimulatedClock& result = *clock;
  services.Replace<engine::Clock>(std::move(clock));
  return result;
}

}  // namespace

void RunStepped(engine::Application& application, const Options& options,
                const engine::EndSignals& endSignals) {
  const double frameSeconds = 1.0 / options.frames;
  const engine::TimeSpan frameSpan =
      engine::TimeSpan::FromTicks(engine::TimeSpan::ticksPerSecond / options.frames);
  engine::Services& services = application.GetServices();
  engine::SimulatedClock& clock = UseSimulatedClock(services, options);
  if (options.seed) {
    services.Get<engine::Random>().SetSeed(*options.seed);
  }
  // Results of several threads would arrive in any order.
  engine::ThreadPool& fileWork =
      services.Replace<engine::ThreadPool>(std::make_unique<engine::ThreadPool>(0));
  engine::PlatformQueue& answers = services.Get<engine::PlatformQueue>();
  const engine::FrameTime& time = services.Get<engine::FrameTime>();
  const auto isWantedToEnd = [&] {
    return endSignals.HaveArrived() || services.Get<engine::ApplicationFacts>().quitRequested;
  };

  PictureSeries pictures(options.picture,
                         options.picture.empty() ? std::vector<double>{} : options.pictureTimes);
  ScriptedFinger finger(options.touches);
  try {
    application.Start(options.scene);
  } catch (const engine::Error&) {
    // It shows what is wrong with the scene.
    if (!pictures.IsComplete()) {
      pictures.TakeLast();
    }
    throw;
  }
  const auto start = std::chrono::steady_clock::now();
  while (time.preciseUnscaledTime < options.seconds && !isWantedToEnd()) {
    clock.Advance(frameSpan);
    finger.Play(time.preciseUnscaledTime + frameSeconds);
    application.RunFrame(frameSeconds);
    fileWork.WaitUntilIdle();
    while (!answers.WaitForReserved(patience) && !isWantedToEnd()) {
    }
    pictures.Take(time.preciseUnscaledTime);
    std::this_thread::sleep_until(
        start + std::chrono::duration_cast<std::chrono::steady_clock::duration>(
                    std::chrono::duration<double>(time.preciseUnscaledTime / options.speed)));
  }
  if (!pictures.IsComplete()) {
    pictures.TakeLast();
  }
  application.SetPaused(true);
  application.Quit();
  fileWork.WaitUntilIdle();
}

}  // namespace Game
