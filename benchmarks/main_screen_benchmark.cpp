#include <benchmark/benchmark.h>
#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/screen.h"
#include "engine/run/application.h"
#include "engine/scene/scenes.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/idle/absence_tracker.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game.h"

// FrameOfTheMainScreen measures a frame of the economy and the main screen, with all areas built
// and money coming in. The stadium is empty, and nothing is drawn. Compare it with
// FrameOfAnEmptyScene. Run this in the folder that contains "data".

namespace {

constexpr float frame = 1 / 60.0f;

// Creates a copy of the game's data in which the stadium is empty.
std::filesystem::path CreateData(const std::filesystem::path& folder) {
  namespace files = std::filesystem;
  files::remove_all(folder);
  files::create_directories(folder / "data");
  files::create_directory_symlink(files::absolute("data/resources"), folder / "data/resources");
  files::copy("data/scenes", folder / "data/scenes");
  std::ofstream(folder / "data/scenes/Empty.json") << R"({ "objects": [] })";
  std::ofstream(folder / "data/scenes/IdleGame_01.json") << R"({ "objects": [
      { "name": "Main Camera", "tag": "MainCamera", "components": [{ "type": "Camera" }] } ] })";
  return folder / "data";
}

class GameRun {
 public:
  explicit GameRun(const char* scene) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / "main_screen_benchmark";
    engine::GetService<engine::Logger>().SetEnabled(false);
    engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
    facts.authoredDataFolder = CreateData(folder);
    facts.persistentDataFolder = folder / "persistent";
    facts.temporaryCacheFolder = folder / "cache";
    engine::GetService<engine::Screen>().width = 1080;
    engine::GetService<engine::Screen>().height = 1920;
    application_.Start(scene);
    for (int count = 0; count < 600; ++count) {
      RunNextFrame();
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    }
  }

  void RunNextFrame() { application_.RunFrame(frame); }

 private:
  engine::Application application_;
};

void FrameOfAnEmptyScene(benchmark::State& state) {
  GameRun run("Empty");
  for (auto _ : state) {
    run.RunNextFrame();
  }
}
BENCHMARK(FrameOfAnEmptyScene)->Unit(benchmark::kMicrosecond);

void FrameOfTheMainScreen(benchmark::State& state) {
  GameRun run("First");
  const auto game = engine::GetService<engine::Scenes>().FindComponent<Game::IdleGame>();
  if (!game || !game->absenceTracker->HasComeOnline() || game->hud->GetMainScreen() == nullptr) {
    state.SkipWithError("The main screen has not appeared.");
    return;
  }
  for (const auto& area : game->tuning->GetAreaControllerList()) {
    game->areas->DebugUnlockArea(engine::GetEnumerationName(area->areaId));
    for (const std::string& upgrade : game->areaValues->GetAreaUpgrades(area->areaId)) {
      game->areaUpgrades->UpgradeMaxNoCost(upgrade, area->areaId, 0, 0);
    }
  }
  // Change the money, so that its counter shows a new text in each frame.
  double money = 0;
  for (auto _ : state) {
    money = std::fmod(money + 1234, 9999);
    game->wallet->SetCurrency(money);
    run.RunNextFrame();
  }
}
BENCHMARK(FrameOfTheMainScreen)->Unit(benchmark::kMicrosecond);

}  // namespace
