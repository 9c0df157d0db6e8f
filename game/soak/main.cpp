#include <cstdio>
#include <cstdlib>
#include <exception>
#include <optional>
#include <string_view>

#include "engine/text/numbers.h"
#include "game/program/device.h"
#include "game/program/error_output.h"
#include "game/soak/damage_run.h"
#include "game/soak/life_run.h"
#include "game/soak/pace_run.h"

namespace {

constexpr const char* usage =
    "Usage: soak pace|keen|life DAYS SEED DATA USER\n"
    "       soak damage ROUNDS SEED DATA USER\n"
    "  pace    plays the game four times a day, and prints each new purchase and rank\n"
    "  keen    the same for somebody who plays four times as much\n"
    "  life    ends the game in every possible way, and checks that nothing gets lost\n"
    "  damage  damages entries of the saved game in USER/game, and checks that it still works\n"
    "DATA is the folder with the game's data files, and USER the one for saved games.\n";

int Run(int count, char** arguments) {
  const std::string_view kind = count == 6 ? arguments[1] : "";
  const std::optional<double> days = count == 6 ? engine::TryParseReal(arguments[2]) : std::nullopt;
  const auto seed =
      count == 6 ? engine::TryParseInteger<std::uint64_t>(arguments[3]) : std::nullopt;
  if ((kind != "pace" && kind != "keen" && kind != "life" && kind != "damage") || !days ||
      !(*days > 0) || !seed) {
    std::fputs(usage, stderr);
    return 2;
  }
  if (kind == "damage") {
    const std::filesystem::path user = arguments[5];
    return Game::Soak::RunDamage({.rounds = static_cast<int>(*days),
                                  .seed = *seed,
                                  .game = user / "game",
                                  .data = arguments[4],
                                  .user = user})
               ? EXIT_SUCCESS
               : EXIT_FAILURE;
  }
  if (kind == "life") {
    return Game::Soak::RunLife(
               {.days = *days, .seed = *seed, .data = arguments[4], .user = arguments[5]})
               ? EXIT_SUCCESS
               : EXIT_FAILURE;
  }
  Game::Options options;
  options.facts.authoredDataFolder = arguments[4];
  options.facts.persistentDataFolder = arguments[5];
  engine::Application application;
  Game::ConfigureDevice(application.GetServices(), options);
  application.GetServices().Get<engine::Logger>().SetEnabled(false);
  const Game::ErrorOutput errors(application.GetServices().Get<engine::Logger>());
  const bool isFine =
      Game::Soak::RunPace(application, {.days = *days, .seed = *seed, .isKeen = kind == "keen"});
  return isFine && !errors.HasErrors() ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace

int main(int count, char** arguments) {
  std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);
  try {
    return Run(count, arguments);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return EXIT_FAILURE;
  }
}
