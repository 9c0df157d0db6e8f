#include "game/soak/damage_run.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/platform/files.h"
#include "engine/type/json.h"
#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/club/team_slots.h"
#include "game/economy/worlds.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/idle/menus.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/menus/cards/auto_line_up.h"
#include "game/program/device.h"
#include "game/program/error_output.h"
#include "game/soak/durations.h"
#include "game/soak/game_player.h"
#include "game/stadium/boosts/ads_controller.h"

namespace Game::Soak {

namespace {

namespace files = std::filesystem;
using engine::Json;

constexpr const char* preferencesFile = "preferences.json";
constexpr const char* documentKey = "TemplateSaveGameManager_Contents";
constexpr const char* errorFile = "errors.txt";
constexpr std::size_t entriesPerTrial = 30;
// The limits for one trial (a run of the game with a damaged saved game), in CPU time and in real
// time. Most trials only need a few seconds of CPU time.
constexpr rlim_t maxTrialCpuSeconds = 60;
constexpr unsigned maxTrialSeconds = 900;
constexpr double maxMatchSeconds = 10 * minute;
// OpenMenus opens this menu separately from the others, because the menu needs an offer to show.
constexpr const char* videoMenu = "Video Reward";

// To damage a saved game, its entries are replaced with these values. null removes the entry. The
// ten-digit numbers are the limits of int, and the numbers just beyond them.
const std::vector<Json>& GetReplacements() {
  static const std::vector<Json> replacements{nullptr,
                                              0,
                                              -1,
                                              9,
                                              2147483647,
                                              2147483648,
                                              -2147483648,
                                              -2147483649.0,
                                              1e308,
                                              "text",
                                              "-1e99",
                                              true,
                                              Json::array({1, "a"}),
                                              Json::object()};
  return replacements;
}

// The entries of a saved game. In its file, they are a JSON document inside a string.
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

// Keeps a newly opened menu open for a second, then closes it. `menu` is null if the menu could not
// be opened.
void ShowAndClose(GamePlayer& player, const std::string& name, const engine::Ref<IGameMenu>& menu) {
  if (!menu) {
    throw engine::InvalidOperationError("The menu " + name + " does not open.");
  }
  player.PlayPassively(1);
  const auto controller = player.GetGame().scene->GetGameMenuController().As<GameMenuController>();
  // Close menus repeatedly, because another menu opens when a match ends.
  do {
    controller->ForceCloseMenu();
    player.PlayPassively(1);
  } while (!controller->IsMenuFullyClosed());
}

void OpenMenus(GamePlayer& player) {
  IdleGame& game = player.GetGame();
  const auto controller = game.scene->GetGameMenuController().As<GameMenuController>();
  for (const GameMenuController::MenuEntry& entry : controller->GetMenus()) {
    // The video menu needs an offer to show, so it is opened below.
    if (entry.key != videoMenu) {
      ShowAndClose(player, entry.key, controller->OpenMenu(entry.key));
    }
  }
  for (const engine::Ref<IBuilding>& building :
       game.scene->GetBuildingsController()->GetBuildings()) {
    if (building->IsBuilt()) {
      const AreaId area = building->GetAreaId();
      ShowAndClose(player, engine::GetEnumerationName(area), game.menus->OpenPanel(area));
    }
  }
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    game.menus->SetCurrentPlayer(game.teamSlots->GetPlayerInTeam(slot));
    ShowAndClose(player, "Skills", controller->OpenMenu("Skills"));
  }
  const auto offers = game.scene->GetAdsController().As<AdsController>();
  for (const RewardedVideoType type : engine::GetEnumerationValues<RewardedVideoType>()) {
    if (const auto offer = offers->GetPowerUpByType(type, AdPowerUpButton::Mode::Offer)) {
      ShowAndClose(player, videoMenu, controller->OpenVideoRewardPopup(videoMenu, offer));
    }
  }
}

// Waits until a match has ended and the next one has begun.
void WatchMatch(GamePlayer& player) {
  const IdleGame& game = player.GetGame();
  const double end = player.GetPlayedSeconds() + 2 * maxMatchSeconds;
  const auto isInGame = [&] { return game.scene->GetFieldManager()->IsInGame(); };
  const auto isBetweenMatches = [&] { return !isInGame(); };
  const auto playWhile = [&](const auto& condition) {
    while (condition()) {
      if (player.GetPlayedSeconds() > end) {
        throw engine::InvalidOperationError("The match does not go on.");
      }
      player.PlayPassively(1);
    }
  };
  playWhile(isBetweenMatches);
  playWhile(isInGame);
  playWhile(isBetweenMatches);
}

// Creates saved entries of all kinds: for two stadiums, cards, prizes and boosts.
void CreateAllKindsOfEntries(GamePlayer& player) {
  IdleGame& game = player.GetGame();
  // Play in the first stadium, then in the second one, and return to the first.
  for (const int nextWorld : {1, 0}) {
    player.PlayQuickly(hour);
    for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
      game.cards->UnlockPlayer(game.packs->GetRandomPlayerRarity(rarity));
    }
    AutoFillTeam(game);
    player.TakeRewards();
    game.scene->GetAdsController()->ForcePowerUp(RewardedVideoType::EarningsBoostMatch,
                                                 static_cast<float>(hour));
    player.Play(minute);
    game.worlds->SelectWorld(nextWorld);
  }
  game.customisation->SetCustomName("Menders");
  game.customisation->SetCustomUniform(2);
  // Use PlayPassively, because Play might move to the next stadium.
  player.PlayPassively(minute);
}

enum class GameKind { First, Damaged };

void Play(const DamageConditions& conditions, const files::path& user, GameKind kind) {
  Options options;
  options.facts.authoredDataFolder = conditions.data;
  options.facts.persistentDataFolder = user;
  options.facts.temporaryCacheFolder = user / "cache";
  engine::Application application;
  ConfigureDevice(application.GetServices(), options);
  engine::Logger& logger = application.GetServices().Get<engine::Logger>();
  logger.SetEnabled(false);
  const ErrorOutput errors(logger);
  HeadlessGame headlessGame(application, {.framesPerSecond = 15, .seed = conditions.seed});
  GamePlayer player(headlessGame, {}, {});
  application.Start("First");
  player.EnterStadium();
  if (kind == GameKind::First) {
    CreateAllKindsOfEntries(player);
  }
  // Also test the second stadium, because the saved game has entries for both.
  for (const int world : {player.GetGame().worlds->GetWorld(), 1}) {
    player.GetGame().worlds->SelectWorld(world);
    OpenMenus(player);
    WatchMatch(player);
  }
  headlessGame.Quit();
  if (errors.HasErrors()) {
    throw engine::InvalidOperationError("There were errors.");
  }
}

// Plays the game in a child process. Its errors go into a file.
[[noreturn]] void PlayAndExit(const DamageConditions& conditions, const files::path& user,
                              GameKind kind) {
  if (std::freopen((user / errorFile).c_str(), "w", stderr) == nullptr) {
    std::_Exit(EXIT_FAILURE);
  }
  // Write errors without a buffer, because a killed process would lose its contents.
  std::setvbuf(stderr, nullptr, _IONBF, 0);
  const rlimit time{maxTrialCpuSeconds, maxTrialCpuSeconds};
  setrlimit(RLIMIT_CPU, &time);
  // Ends the process after maxTrialSeconds of real time, because a process that hangs may not use
  // any CPU time.
  alarm(maxTrialSeconds);
  try {
    Play(conditions, user, kind);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    std::_Exit(EXIT_FAILURE);
  }
  std::_Exit(EXIT_SUCCESS);
}

// Returns the ID of the child process that plays the game.
pid_t StartGame(const DamageConditions& conditions, const files::path& user, GameKind kind) {
  // Otherwise, the child process might print buffered text again.
  std::fflush(nullptr);
  const pid_t child = fork();
  if (child < 0) {
    throw std::system_error(errno, std::generic_category());
  }
  if (child == 0) {
    PlayAndExit(conditions, user, kind);
  }
  return child;
}

struct GameEnd {
  pid_t process;
  bool isFine;
};

// Waits until any of the games has ended.
GameEnd WaitForGame() {
  int status = 0;
  pid_t process = wait(&status);
  while (process < 0 && errno == EINTR) {
    process = wait(&status);
  }
  if (process < 0) {
    throw std::system_error(errno, std::generic_category());
  }
  return {process, WIFEXITED(status) && WEXITSTATUS(status) == EXIT_SUCCESS};
}

struct Damage {
  std::string key;
  // Points into GetReplacements().
  const Json* value;
};
using Damages = std::vector<Damage>;

// Tests whether the game copes with damaged saved games. Each trial damages several entries. If the
// game fails, two new trials damage one half of these entries each, until the responsible entry is
// found.
class DamageRun {
 public:
  explicit DamageRun(const DamageConditions& conditions)
      : conditions_(conditions), stored_(conditions.game) {}

  bool Run();

 private:
  // A trial in which the game failed. It is followed by two trials with half of the damaged entries
  // each, to find the entry that causes the failure.
  struct FailedTrial {
    Damages damagedEntries;
    std::string errors;
    // How many of the two trials with half of these entries have passed.
    int passedHalves = 0;
  };
  struct Trial {
    Damages damagedEntries;
    // If this trial repeats a failed trial with half of its damaged entries, this is the failed
    // trial. Otherwise null.
    std::shared_ptr<FailedTrial> failedTrial;
    files::path user;
  };

  // Adds trials that replace each entry of the saved game with each value from GetReplacements().
  void Plan(std::mt19937_64& random);
  void Start(Trial trial);
  void OnPassed(const Trial& trial);
  void OnFailed(const Trial& trial);
  void Report(const FailedTrial& failedTrial);

  DamageConditions conditions_;
  StoredGame stored_;
  std::deque<Trial> waiting_;
  std::map<pid_t, Trial> running_;
  int trials_ = 0;
  int failures_ = 0;
};

void DamageRun::Plan(std::mt19937_64& random) {
  std::vector<std::string> keys = stored_.GetKeys();
  std::ranges::shuffle(keys, random);
  const std::vector<Json>& values = GetReplacements();
  for (std::size_t first = 0; first < keys.size(); first += entriesPerTrial) {
    const std::size_t end = std::min(first + entriesPerTrial, keys.size());
    // Each trial uses many different values. From trial to trial, each entry gets the next value.
    for (std::size_t trial = 0; trial < values.size(); ++trial) {
      Damages damagedEntries;
      for (std::size_t index = first; index < end; ++index) {
        const Json& value = values[(index + trial) % values.size()];
        damagedEntries.push_back({.key = keys[index], .value = &value});
      }
      waiting_.push_back({.damagedEntries = std::move(damagedEntries)});
    }
  }
}

void DamageRun::Start(Trial trial) {
  ++trials_;
  trial.user = conditions_.user / std::to_string(trials_);
  files::copy(conditions_.game, trial.user, files::copy_options::recursive);
  StoredGame game = stored_;
  for (const Damage& damage : trial.damagedEntries) {
    game.Replace(damage.key, *damage.value);
  }
  game.Write(trial.user);
  const pid_t process = StartGame(conditions_, trial.user, GameKind::Damaged);
  running_[process] = std::move(trial);
}

void DamageRun::Report(const FailedTrial& failedTrial) {
  ++failures_;
  std::printf("Fails with");
  for (const auto& [key, value] : failedTrial.damagedEntries) {
    const std::string change = value->is_null() ? "removed" : "= " + value->dump();
    std::printf(" %s %s", key.c_str(), change.c_str());
  }
  std::printf("\n%s", failedTrial.errors.c_str());
}

void DamageRun::OnPassed(const Trial& trial) {
  if (!trial.failedTrial) {
    return;
  }
  // This trial has repeated half of a failed one.
  ++trial.failedTrial->passedHalves;
  if (trial.failedTrial->passedHalves == 2) {
    // The game copes with each half of the damaged entries, but not with all of them together.
    Report(*trial.failedTrial);
  }
}

void DamageRun::OnFailed(const Trial& trial) {
  // Try each half of the damaged entries separately, until the faulty ones are found.
  const Damages& entries = trial.damagedEntries;
  const auto failedTrial = std::make_shared<FailedTrial>(FailedTrial{
      .damagedEntries = entries, .errors = engine::ReadFileText(trial.user / errorFile)});
  if (entries.size() == 1) {
    Report(*failedTrial);
    return;
  }
  const auto middle = entries.begin() + static_cast<std::ptrdiff_t>(entries.size() / 2);
  waiting_.push_front({.damagedEntries = {entries.begin(), middle}, .failedTrial = failedTrial});
  waiting_.push_front({.damagedEntries = {middle, entries.end()}, .failedTrial = failedTrial});
}

bool DamageRun::Run() {
  std::mt19937_64 random(conditions_.seed);
  for (int round = 0; round < conditions_.rounds; ++round) {
    Plan(random);
  }
  // Leave half of the processor to other programs.
  const std::size_t processes = std::max(1u, std::thread::hardware_concurrency() / 2);
  while (!waiting_.empty() || !running_.empty()) {
    while (!waiting_.empty() && running_.size() < processes) {
      Trial next = std::move(waiting_.front());
      waiting_.pop_front();
      Start(std::move(next));
    }
    const GameEnd end = WaitForGame();
    const Trial trial = std::move(running_.at(end.process));
    running_.erase(end.process);
    if (end.isFine) {
      OnPassed(trial);
    } else {
      OnFailed(trial);
    }
    files::remove_all(trial.user);
  }
  std::printf("%zu entries, each damaged in %zu ways, in %d games: %d faults.\n",
              stored_.GetKeys().size(), GetReplacements().size(), trials_, failures_);
  return failures_ == 0;
}

}  // namespace

bool RunDamage(const DamageConditions& conditions) {
  // Play first, so that the saved game contains all kinds of entries that can be damaged.
  StartGame(conditions, conditions.game, GameKind::First);
  if (!WaitForGame().isFine) {
    std::printf("The undamaged game fails.\n%s",
                engine::ReadFileText(conditions.game / errorFile).c_str());
    return false;
  }
  return DamageRun(conditions).Run();
}

}  // namespace Game::Soak
