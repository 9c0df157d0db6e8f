#include "game/program/headless_game.h"

#include <chrono>
#include <memory>
#include <utility>

#include "engine/base/platform_queue.h"
#include "engine/base/random.h"

namespace Game {

namespace {

// While the game waits for a slow server, it checks this often whether the run should end.
constexpr std::chrono::milliseconds endCheckInterval(100);

engine::SimulatedClock& UseSimulatedClock(engine::Services& services,
                                          const HeadlessGame::Conditions& conditions) {
  const engine::Clock real;
  const engine::DateTime start = conditions.date.value_or(real.GetUtcNow());
  auto clock = std::make_unique<engine::SimulatedClock>(start, real.GetLocalOffset(start));
  clock->Advance(conditions.uptimeAtStart);
  // Set the date again, because Advance has also changed it.
  clock->SetUtcNow(start);
  engine::SimulatedClock& result = *clock;
  services.Replace<engine::Clock>(std::move(clock));
  return result;
}

}  // namespace

HeadlessGame::HeadlessGame(engine::Application& application, Conditions conditions)
    : application_(application),
      conditions_(std::move(conditions)),
      clock_(&UseSimulatedClock(application.GetServices(), conditions_)),
      // No threads, because their results would arrive in random order.
      threadPool_(&application.GetServices().Replace<engine::ThreadPool>(
          std::make_unique<engine::ThreadPool>(0))) {
  if (conditions_.seed) {
    application.GetServices().Get<engine::Random>().SetSeed(*conditions_.seed);
  }
}

void HeadlessGame::RunFrame() {
  clock_->Advance(
      engine::TimeSpan::FromTicks(engine::TimeSpan::ticksPerSecond / conditions_.framesPerSecond));
  application_.RunFrame(GetFrameSeconds());
  threadPool_->WaitUntilIdle();
  // Wait for all downloads, unless the run should end first.
  engine::PlatformQueue& answers = application_.GetServices().Get<engine::PlatformQueue>();
  while (!answers.WaitForReserved(endCheckInterval) && !conditions_.shouldEnd()) {
  }
}

void HeadlessGame::PauseFor(engine::TimeSpan time, const std::function<void()>& onPaused) {
  application_.SetPaused(true);
  if (onPaused) {
    onPaused();
  }
  clock_->Advance(time);
  application_.SetPaused(false);
}

void HeadlessGame::Quit() {
  // Pausing saves the game.
  application_.SetPaused(true);
  application_.Quit();
  threadPool_->WaitUntilIdle();
}

}  // namespace Game
