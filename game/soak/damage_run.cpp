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

// To damage a saved game, its entries are replaced with these values. null removes the entry.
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
  IdleGame& game = player.GetGame();
  const auto menus = game.scene->GetGameMenuController().As<GameMenuController>();
  const auto openAndClose = [&](const std::string& what, const engine::Ref<IGameMenu>& menu) {
    if (!menu) {
      throw engine::InvalidOperationError("The menu " + what + " does not open.");
    }
    player.PlayPassively(1);
    // Close menus repeatedly, because another menu opens when a match ends.
    do {
      menus->ForceCloseMenu();
      player.PlayPassively(1);
    } while (!menus->IsMenuFullyClosed());
  };
  for (const GameMenuController::MenuEntry& entry : menus->GetMenus()) {
    if (entry.key != videoMenu) {
      openAndClose(entry.key, menus->OpenMenu(entry.key));
    }
  }
  for (const engine::Ref<IBuilding>& building :
       game.scene->GetBuildingsController()->GetBuildings()) {
    openAndClose(engine::GetEnumerationName(building->GetAreaId()),
                 game.menus->OpenPanel(building->GetAreaId()));
  }
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    game.menus->SetCurrentPlayer(game.teamSlots->GetPlayerInTeam(slot));
    openAndClose("Skills", menus->OpenMenu("Skills"));
  }
  const auto offers = game.scene->GetAdsController().As<AdsController>();
  for (const RewardedVideoType type : engine::GetEnumerationValues<RewardedVideoType>()) {
    if (const auto offer = offers->GetPowerUpByType(type, AdPowerUpButton::Mode::Offer)) {
      openAndClose(videoMenu, menus->OpenVideoRewardPopup(videoMenu, offer));
    }
  }
}

// Waits until a match has ended and the next one has begun.
void WatchMatch(GamePlayer& player) {
  const IdleGame& game = player.GetGame();
  const double end = player.GetPlayedSeconds() + 2 * maxMatchSeconds;
  const auto waitUntil = [&](bool isInGame) {
    while (game.scene->GetFieldManager()->IsInGame() != isInGame) {
      if (player.GetPlayedSeconds() > end) {
        throw engine::InvalidOperationError("The match does not go on.");
      }
      player.PlayPassively(1);
    }
  };
  waitUntil(true);
  waitUntil(false);
  waitUntil(true);
}

// Creates saved entries of all kinds: for two stadiums, cards, prizes and boosts.
void CreateAllKindsOfEntries(GamePlayer& player) {
  IdleGame& game = player.GetGame();
  for (const int world : {1, 0}) {
    player.PlayQuickly(hour);
    for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
      game.cards->UnlockPlayer(game.packs->GetRandomPlayerRarity(rarity));
    }
    AutoFillTeam(game);
    player.TakeRewards();
    game.scene->GetAdsController()->ForcePowerUp(RewardedVideoType::EarningsBoostMatch,
                                                 static_cast<float>(hour));
    player.Play(minute);
    game.worlds->SelectWorld(world);
  }
  // Use PlayPassively, because Play might move to the next stadium.
  game.customisation->SetCustomName("Menders");
  game.customisation->SetCustomUniform(2);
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

// Plays the game in a child process, whose errors go into a file.
pid_t StartGame(const DamageConditions& conditions, const files::path& user, GameKind kind) {
  std::fflush(nullptr);
  const pid_t child = fork();
  if (child < 0) {
    throw std::system_error(errno, std::generic_category());
  }
  if (child > 0) {
    return child;
  }
  if (std::freopen((user / errorFile).c_str(), "w", stderr) == nullptr) {
    std::_Exit(EXIT_FAILURE);
  }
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

struct GameEnd {
  pid_t process;
  bool isFine;
};

GameEnd WaitForGame() {
  int status = 0;
  pid_t process = 0;
  while ((process = wait(&status)) < 0) {
    if (errno != EINTR) {
      throw std::system_error(errno, std::generic_category());
    }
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
  void Finish(const Trial& trial, bool isFine);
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
    for (std::size_t turn = 0; turn < values.size(); ++turn) {
      Damages damagedEntries;
      for (std::size_t index = first; index < end; ++index) {
        damagedEntries.push_back({keys[index], &values[(index + turn) % values.size()]});
      }
      waiting_.push_back({std::move(damagedEntries), nullptr, {}});
    }
  }
}

void DamageRun::Start(Trial trial) {
  trial.user = conditions_.user / std::to_string(++trials_);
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
    std::printf(" %s %s", key.c_str(),
                value->is_null() ? "removed" : ("= " + value->dump()).c_str());
  }
  std::printf("\n%s", failedTrial.errors.c_str());
}

void DamageRun::Finish(const Trial& trial, bool isFine) {
  if (isFine) {
    // If the game copes with each half of the damaged entries, but not with all of them together,
    // report them all.
    if (trial.failedTrial && ++trial.failedTrial->passedHalves == 2) {
      Report(*trial.failedTrial);
    }
  } else {
    const auto failedTrial = std::make_shared<FailedTrial>(
        FailedTrial{trial.damagedEntries, engine::ReadFileText(trial.user / errorFile)});
    if (trial.damagedEntries.size() == 1) {
      Report(*failedTrial);
    } else {
      const auto middle = trial.damagedEntries.begin() +
                          static_cast<std::ptrdiff_t>(trial.damagedEntries.size() / 2);
      waiting_.push_front({{trial.damagedEntries.begin(), middle}, failedTrial, {}});
      waiting_.push_front({{middle, trial.damagedEntries.end()}, failedTrial, {}});
    }
  }
  files::remove_all(trial.user);
}

bool DamageRun::Run() {
  std::mt19937_64 random(conditions_.seed);
  for (int round = 0; round < conditions_.rounds; ++round) {
    Plan(random);
  }
  const std::size_t processes = std::max(1u, std::thread::hardware_concurrency() / 2);
  while (!waiting_.empty() || !running_.empty()) {
    while (!waiting_.empty() && running_.size() < processes) {
      Trial next = std::move(waiting_.front());
      waiting_.pop_front();
      Start(std::move(next));
    }
    const GameEnd end = WaitForGame();
    const auto ended = running_.extract(end.process);
    Finish(ended.mapped(), end.isFine);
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
