#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/base/logger.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/screen.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "game/stadium/fans/character_spawner.h"

// The stadium's frame with its match and a number of fans, without a picture: to be read as a ratio
// to the one without fans. Run it where the folder "data" is.

namespace {

constexpr float frame = 1 / 60.0f;

void FrameOfTheStadium(benchmark::State& state) {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "stadium_benchmark";
  std::filesystem::remove_all(folder);
  engine::Application application;
  engine::GetService<engine::Logger>().SetEnabled(false);
  engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
  facts.authoredDataFolder = "data";
  facts.persistentDataFolder = folder / "persistent";
  facts.temporaryCacheFolder = folder / "cache";
  engine::GetService<engine::Screen>().width = 1080;
  engine::GetService<engine::Screen>().height = 1920;
  application.Start("Stadium");
  for (int count = 0; count < 600; ++count) {
    application.RunFrame(frame);
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
  }

  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const auto buildings = scenes.FindComponent<Game::BuildingsController>();
  const auto spawner = scenes.FindComponent<Game::CharacterSpawner>();
  if (!buildings || !buildings->GetGameManager() || !spawner) {
    state.SkipWithError("The stadium has not started.");
    return;
  }
  // All round the field, so that they do not reach the exit together.
  engine::Random random(1);
  for (int fan = 0; fan < state.range(0); ++fan) {
    const float side = fan % 2 == 0 ? -12.95f : 12.95f;
    Game::CharacterSpawner::Spawn(
        spawner->GetAnyTemplate(),
        {side + random.Range(-0.8f, 0.8f), 0, random.Range(-21.0f, -5.0f)}, glm::quat(1, 0, 0, 0),
        buildings);
  }
  application.RunFrame(frame);
  for (auto _ : state) {
    application.RunFrame(frame);
  }
}
BENCHMARK(FrameOfTheStadium)->Arg(0)->Arg(200)->Arg(500)->Iterations(300);

}  // namespace
