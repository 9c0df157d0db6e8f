/*
 * Turns the command line into one long test of the game and reports the outcome as the exit code.
 * ParseArguments checks the input, Test picks the run by its kind, and main maps the result to
 * success or failure. The pace and keen kinds build an Application in this process, while life and
 * damage just hand their settings on. A std::exception thrown on the way ends in main, which
 * prints its text and fails.
 */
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

constexpr int wrongUsage = 2;

struct Arguments {
  // Points into the program's own arguments without a copy, which works because they live until
  // the program ends.
  std::string_view kind;
  double daysOrRounds = 0;
  std::uint64_t seed = 0;
  std::filesystem::path data;
  std::filesystem::path user;
};

// Returns nullopt if the arguments are wrong.
std::optional<Arguments> ParseArguments(int count, char** arguments) {
  // The program's name and the five arguments in `usage`.
  if (count != 6) {
    return std::nullopt;
  }
  const std::string_view kind = arguments[1];
  // Test runs the pace test for a kind that it doesn't name, so a new kind needs a branch there as
  // well as an entry here.
  const bool isKnownKind = kind == "pace" || kind == "keen" || kind == "life" || kind == "damage";
  const std::optional<double> daysOrRounds = engine::TryParseReal(arguments[2]);
  const auto seed = engine::TryParseInteger<std::uint64_t>(arguments[3]);
  // Zero days are refused, but a seed of 0 is accepted, because `seed` is tested for its presence
  // and not for its value.
  const bool isValid = isKnownKind && daysOrRounds && *daysOrRounds > 0 && seed;
  if (!isValid) {
    return std::nullopt;
  }
  return Arguments{kind, *daysOrRounds, *seed, arguments[4], arguments[5]};
}

bool TestPace(const Arguments& arguments) {
  Game::Options options;
  options.facts.authoredDataFolder = arguments.data;
  options.facts.persistentDataFolder = arguments.user;
  engine::Application application;
  Game::ConfigureDevice(application.GetServices(), options);
  application.GetServices().Get<engine::Logger>().SetEnabled(false);
  const Game::ErrorOutput errors(application.GetServices().Get<engine::Logger>());
  const bool hasReachedGoals = Game::Soak::RunPace(
      application,
      {.days = arguments.daysOrRounds, .seed = arguments.seed, .isKeen = arguments.kind == "keen"});
  // Reaching the goals isn't enough: an error noted during the run fails the test too.
  return hasReachedGoals && !errors.HasErrors();
}

// Returns whether the test has passed.
bool Test(const Arguments& arguments) {
  if (arguments.kind == "damage") {
    // Drops a fraction, so 2.9 means 2 rounds.
    return Game::Soak::RunDamage({.rounds = static_cast<int>(arguments.daysOrRounds),
                                  .seed = arguments.seed,
                                  .game = arguments.user / "game",
                                  .data = arguments.data,
                                  .user = arguments.user});
  }
  // RunLife forks, so nothing on the way from main to this call may start a thread.
  if (arguments.kind == "life") {
    return Game::Soak::RunLife({.days = arguments.daysOrRounds,
                                .seed = arguments.seed,
                                .data = arguments.data,
                                .user = arguments.user});
  }
  return TestPace(arguments);
}

}  // namespace

int main(int count, char** arguments) {
  // Print each line at once, even into a file, because a run can take hours.
  std::setvbuf(stdout, nullptr, _IOLBF, BUFSIZ);
  try {
    const std::optional<Arguments> parsed = ParseArguments(count, arguments);
    if (!parsed) {
      std::fputs(usage, stderr);
      return wrongUsage;
    }
    return Test(*parsed) ? EXIT_SUCCESS : EXIT_FAILURE;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return EXIT_FAILURE;
  }
}
