/*
 * Times how a saved game is turned into text by GetContents and back into a game by Read. All four
 * benchmarks get their data from MakeGame, so they handle the same entries, and they prepare it
 * before the timed loop. The difference between a benchmark and its "Bare" partner is what the
 * save classes add to the JSON library.
 */
#include <benchmark/benchmark.h>

#include "engine/run/application.h"
#include "engine/type/json.h"
#include "framework/persistence/save/template_save_game.h"

// Writes and reads a saved game of 5,000 entries. The benchmarks whose names end in "Bare" only use
// the JSON library, on the same text.
namespace Brumbold {
namespace {

using Game = TemplateSaveGameManager::Game;

// Adds five entries for each of 1000 areas, one of each kind of value: a Boolean, an integer, a
// floating-point number, a text and a map.
Game MakeGame() {
  using Levels = std::unordered_map<std::string, std::int32_t>;
  Game game("");
  for (int index = 0; index < 1000; ++index) {
    const std::string prefix = "Idle_World1_Area_" + std::to_string(index);
    game.Set(prefix + "_Unlocked", index % 2 == 0);
    game.Set(prefix + "_Level", index);
    // Gives large numbers with many digits, such as 13,700,000,000 for index 1, which doesn't fit
    // into 32 bits.
    game.Set(prefix + "_Income", index * 1.37e10);
    game.Set(prefix + "_OfflineSince", "2024-05-17T12:30:00." + std::to_string(index));
    game.Set(prefix + "_Buildings", Levels{{"Stand", index}, {"Shop", 3}, {"Gate", 1}});
  }
  return game;
}

void WriteSaveDocument(benchmark::State& state) {
  const engine::Application application;
  const Game game = MakeGame();
  for (auto _ : state) {
    benchmark::DoNotOptimize(game.GetContents());
  }
}
BENCHMARK(WriteSaveDocument);

void WriteSaveDocumentBare(benchmark::State& state) {
  const engine::Application application;
  // Parsed once, outside the timing, so that the loop measures only dump.
  const engine::Json json = engine::Json::parse(MakeGame().GetContents());
  for (auto _ : state) {
    benchmark::DoNotOptimize(json.dump());
  }
}
BENCHMARK(WriteSaveDocumentBare);

void ReadSaveDocument(benchmark::State& state) {
  const engine::Application application;
  const std::string contents = MakeGame().GetContents();
  for (auto _ : state) {
    benchmark::DoNotOptimize(Game::Read(contents, ""));
  }
}
BENCHMARK(ReadSaveDocument);

void ReadSaveDocumentBare(benchmark::State& state) {
  const engine::Application application;
  const std::string contents = MakeGame().GetContents();
  for (auto _ : state) {
    benchmark::DoNotOptimize(nlohmann::json::parse(contents));
  }
}
BENCHMARK(ReadSaveDocumentBare);

}  // namespace
}  // namespace Brumbold
