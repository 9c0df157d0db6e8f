#include "game/soak/damage_run.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <string>
#include <system_error>
#include <utility>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/platform/files.h"
#include "engine/type/json.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/program/device.h"
#include "game/program/error_output.h"
#include "game/soak/durations.h"
#include "game/soak/game_player.h"

namespace Game::Soak {

namespace {

namespace files = std::filesystem;
using engine::Json;

constexpr const char* preferencesFile = "preferences.json";
constexpr const char* documentKey = "TemplateSaveGameManager_Contents";
// Of real time. A trial takes a few.
constexpr unsigned longestTrial = 60;
constexpr double longestMatch = 10 * minute;
// Opens only with an offer.
constexpr const char* videoMenu = "Video Reward";

// What takes an entry's place; null removes it.
const std::vector<Json>& GetReplacements() {
  static const std::vector<Json> replacements{
      nullptr,       0,     -1,     9,       2147483647, 2147483648, -2147483648,
      -2147483649.0, 1e308, "text", "-1e99", true,       Json::array({1, "a"}), Json::object()};
  return replacements;
}

class StoredGame {
 public:
  explicit StoredGame(const files::path& folder)
      : preferences_(engine::ParseJson(engine::ReadFileText(folder / preferencesFile))),
        document_(engine::ParseJson(preferences_.at(documentKey).get<std::string>())) {}

  std::vector<std::string> GetKeys() const {
    std::vector<std::string> keys;
    for (const auto& entry : document_.items()) {
      keys.push_back(entry.key());
    }
    return keys;
  }
  void Replace(const std::string& key, const Json& value) {
    if (value.is_null()) {
      document_.erase(key);
    } else {
      document_[key] = value;
    }
  }
  void Write(const files::path& folder) {
    preferences_[documentKey] = document_.dump();
    engine::WriteFile(folder / preferencesFile, preferences_.dump());
  }

 private:
  Json preferences_;
  Json document_;
};

void OpenMenus(GamePlayer& player) {
  const auto menus =
      player.GetGame().GetGameMenuController().As<GameMenuController>();
  for (const GameMenuController::MenuEntry& entry : menus->GetMenus()) {
    if (entry.key == videoMenu) {
      continue;
    }
    if (!menus->OpenMenu(entry.key)) {
      throw engine::InvalidOperationError("The menu " + entry.key + " does not open.");
    }
    player.Watch(1);
    menus->ForceCloseMenu();
    player.Watch(1);
  }
}

// Until one has ended that began meanwhile.
void WatchMatch(GamePlayer& player) {
  const IdleGameManager& game = player.GetGame();
  const double end = player.GetPlayedSeconds() + 2 * longestMatch;
  const auto waitUntil = [&](bool isInGame) {
    while (game.GetFieldManager()->IsInGame() != isInGame) {
      if (player.GetPlayedSeconds() > end) {
        throw engine::InvalidOperationError("The match does not go on.");
      }
      player.Watch(1);
    }
  };
  waitUntil(true);
  waitUntil(false);
  waitUntil(true);
}

void Play(const DamageConditions& conditions, const files::path& user) {
  Options options;
  options.facts.authoredDataFolder = conditions.data;
  options.facts.persistentDataFolder = user;
  options.facts.temporaryCacheFolder = user / "cache";
  engine::Application application;
  DescribeDevice(application.GetServices(), options);
  engine::Logger& logger = application.GetServices().Get<engine::Logger>();
  logger.SetEnabled(false);
  const ErrorOutput errors(logger);
  SteppedGame stepped(application, {.frames = 15, .seed = conditions.seed});
  GamePlayer player(stepped, {}, {});
  application.Start("First");
  player.Enter();
  OpenMenus(player);
  WatchMatch(player);
  OpenMenus(player);
  stepped.Quit();
  if (errors.HasErrors()) {
    throw engine::InvalidOperationError("There were errors.");
  }
}

bool PlayInChild(const DamageConditions& conditions, const files::path& user) {
  std::fflush(nullptr);
  const pid_t child = fork();
  if (child < 0) {
    throw std::system_error(errno, std::generic_category());
  }
  if (child == 0) {
    alarm(longestTrial);
    try {
      Play(conditions, user);
    } catch (const std::exception& error) {
      std::fprintf(stderr, "%s\n", error.what());
      std::_Exit(EXIT_FAILURE);
    }
    std::_Exit(EXIT_SUCCESS);
  }
  int status = 0;
  while (waitpid(child, &status, 0) < 0 && errno == EINTR) {
  }
  if (WIFSIGNALED(status)) {
    std::fprintf(stderr, WTERMSIG(status) == SIGALRM ? "The game hangs.\n" : "The game crashed.\n");
  }
  return WIFEXITED(status) && WEXITSTATUS(status) == EXIT_SUCCESS;
}

}  // namespace

bool RunDamage(const DamageConditions& conditions) {
  // Then it has all entries that playing makes.
  if (!PlayInChild(conditions, conditions.game)) {
    std::printf("The undamaged game fails.\n");
    return false;
  }
  const StoredGame stored(conditions.game);
  const std::vector<std::string> keys = stored.GetKeys();
  int trials = 0;
  int failures = 0;
  const auto tryOut = [&](const std::vector<std::string>& damaged, const Json& value) {
    const files::path user = conditions.user / std::to_string(++trials);
    files::copy(conditions.game, user, files::copy_options::recursive);
    StoredGame game = stored;
    for (const std::string& key : damaged) {
      game.Replace(key, value);
    }
    game.Write(user);
    if (!PlayInChild(conditions, user)) {
      ++failures;
      std::printf("Fails with %s %s\n",
                  damaged.size() == 1 ? damaged.front().c_str() : "all entries",
                  value.is_null() ? "removed" : ("= " + value.dump()).c_str());
    }
    files::remove_all(user);
  };
  for (const Json& value : GetReplacements()) {
    tryOut(keys, value);
  }
  std::vector<std::pair<std::string, const Json*>> changes;
  for (const std::string& key : keys) {
    for (const Json& value : GetReplacements()) {
      changes.emplace_back(key, &value);
    }
  }
  std::shuffle(changes.begin(), changes.end(), std::mt19937_64(conditions.seed));
  changes.resize(std::min(changes.size(), static_cast<std::size_t>(conditions.trials)));
  for (const auto& [key, value] : changes) {
    tryOut({key}, *value);
  }
  std::printf("%d of %d damaged games failed (%zu entries).\n", failures, trials, keys.size());
  return failures == 0;
}

}  // namespace Game::Soak
