#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/base/logger.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/display/scene_painter.h"
#include "engine/display/window.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/screen.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "engine/world/camera.h"
#include "game/idle/debug_tools.h"
#include "game/idle/idle_game.h"
#include "game/stadium/fans/character_spawner.h"
#include "game/stadium/fans/crowd.h"

// FrameOfTheStadium measures a frame of a stadium with all its buildings, a match and a number of
// fans, without drawing it. Compare it with EmptyFrame. PictureOfTheStadium only measures the
// drawing. Run this in the folder that contains "data".

namespace {

constexpr float frame = 1 / 60.0f;

void SetUpFolders() {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "stadium_benchmark";
  std::filesystem::remove_all(folder);
  engine::GetService<engine::Logger>().SetEnabled(false);
  engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
  facts.authoredDataFolder = "data";
  facts.persistentDataFolder = folder / "persistent";
  facts.temporaryCacheFolder = folder / "cache";
  engine::GetService<engine::Screen>().width = 1080;
  engine::GetService<engine::Screen>().height = 1920;
  engine::GetService<engine::Random>().SetSeed(1);
}

void RunFrames(engine::Application& application, int count) {
  for (int number = 0; number < count; ++number) {
    application.RunFrame(frame);
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
  }
}

void EmptyFrame(benchmark::State& state) {
  engine::Application application;
  SetUpFolders();
  for (auto _ : state) {
    application.RunFrame(frame);
  }
}
BENCHMARK(EmptyFrame);

// Returns whether the game has started.
bool StartStadium(engine::Application& application, benchmark::State& state) {
  SetUpFolders();
  application.Start("First");
  RunFrames(application, 600);

  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const auto game = scenes.FindComponent<Game::IdleGame>();
  const auto spawner = scenes.FindComponent<Game::CharacterSpawner>();
  if (!game || !spawner) {
    state.SkipWithError("The stadium has not started.");
    return false;
  }
  game->debugTools->UpgradeAllBuildings();
  engine::GetService<Game::Visitors>().maximum = 1000;
  Game::Crowd::Get().Shutdown();
  RunFrames(application, 1);
  // Spread the fans along the paths on both sides of the field, so that they don't all reach the
  // exit at once.
  const int fans = static_cast<int>(state.range(0));
  engine::Random random(1);
  for (int number = 0; number < fans; ++number) {
    const float x = number % 2 == 0 ? -13.5f : 13.5f;
    spawner->SpawnNext({x, 0, random.Range(-20.0f, 15.0f)}, glm::quat(1, 0, 0, 0));
  }
  RunFrames(application, 60);
  return true;
}

void FrameOfTheStadium(benchmark::State& state) {
  engine::Application application;
  if (!StartStadium(application, state)) {
    return;
  }
  for (auto _ : state) {
    application.RunFrame(frame);
  }
  state.counters["fans"] = Game::Crowd::Get().GetNumberOfActiveCharacters();
}
BENCHMARK(FrameOfTheStadium)->Arg(0)->Arg(200)->Arg(500)->Iterations(600);

enum class View { Still, Trembling };

// Draws in the quality for machines without a graphics card. With View::Trembling, the camera moves
// a little in each frame, so that StaticLayer can't reuse its cached image of the static objects.
// The difference between the two results is the time that StaticLayer saves.
void PictureOfTheStadium(benchmark::State& state, View view) {
  const engine::Window window(engine::WindowKind::Offscreen, engine::ApplicationFacts(), {64, 64});
  engine::ScenePainter picture(engine::PictureQuality::Fast);
  engine::Application application;
  if (!StartStadium(application, state)) {
    return;
  }
  float shift = 0;
  for (auto _ : state) {
    state.PauseTiming();
    application.RunFrame(2 * frame);
    if (view == View::Trembling) {
      shift = 0.001f - shift;
      const auto eye = engine::Camera::GetMain()->GetTransform();
      eye->SetPosition(eye->GetPosition() + glm::vec3(shift, 0, 0));
    }
    state.ResumeTiming();
    picture.Draw();
    glFinish();
  }
}
BENCHMARK_CAPTURE(PictureOfTheStadium, Still, View::Still)
    ->Arg(200)
    ->Iterations(100)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(PictureOfTheStadium, Trembling, View::Trembling)
    ->Arg(200)
    ->Iterations(100)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();

}  // namespace
