#include "game/soak/life_run.h"

#include <malloc.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <random>
#include <system_error>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/platform/clock.h"
#include "engine/platform/files.h"
#include "engine/text/numbers.h"
#include "game/economy/earning_rates.h"
#include "game/economy/offline_pay.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/idle/campaign.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/program/device.h"
#include "game/soak/durations.h"
#include "game/soak/game_player.h"
#include "game/soak/possessions.h"

namespace Game::Soak {

namespace {

namespace files = std::filesystem;

// How one run of the game ends.
enum class Ending { Quit, KilledWhilePlaying, KilledInBackground };

// What the player does in one run of the game.
struct Plan {
  int visits = 1;
  Ending ending = Ending::Quit;
  bool restarts = false;
  // Whether the player has a new phone and restores the game from the cloud.
  bool restoresFromCloud = false;
};

// What was saved in one place, such as the device or the cloud, and when.
struct Record {
  bool exists = false;
  Possessions possessions;
  double time = 0;
  // The test can't always tell how much money was in the saved game. In that case, `possessions`
  // contains the lowest possible amount, and this is the highest.
  double maxMoney = 0;
};

// This is in shared memory, so that it outlives the game's process.
struct SharedState {
  // Seconds since 1970, and seconds since the device was switched on.
  double now = 0;
  double uptime = 0;
  Record device;
  Record cloud;
  // What the player had in each stadium when they left it. Values that don't belong to a single
  // stadium, such as the hard currency, are 0.
  std::array<Record, 8> stadiums;

  int purchases = 0;
  int kills = 0;
  int restarts = 0;
  int cloudRestores = 0;
  int rewards = 0;
  int worldChanges = 0;
  double maxMemory = 0;
  // The most that the memory of a running game has grown, in bytes.
  double maxMemoryGrowth = 0;
  char failures[2000] = {};

  // Adds the failure, unless it is already in the list.
  void AddFailure(const std::string& failure) {
    const std::size_t length = std::strlen(failures);
    if (std::strstr(failures, failure.c_str()) == nullptr) {
      std::snprintf(failures + length, sizeof(failures) - length, "%s\n", failure.c_str());
    }
  }
};

// Writes logged errors to the shared state at once, because the process may be killed.
class ErrorRecorder final : public engine::LogHandler {
 public:
  explicit ErrorRecorder(SharedState& sharedState) : sharedState_(sharedState) {}

  void LogFormat(engine::LogType type, const engine::Ref<engine::Object>&, std::string_view format,
                 std::span<const std::string> arguments) override {
    if (type == engine::LogType::Error || type == engine::LogType::Assert) {
      sharedState_.AddFailure(engine::FormatArguments(format, arguments));
    }
  }
  void LogException(std::exception_ptr exception, const engine::Ref<engine::Object>&) override {
    sharedState_.AddFailure(engine::DescribeException(exception));
  }

 private:
  SharedState& sharedState_;
};

// One run of the game, in its own process.
class LifeSession {
 public:
  LifeSession(const LifeConditions& conditions, const Plan& plan, std::uint64_t seed,
              const files::path& user, SharedState& sharedState);

  void Run();

 private:
  void OnStadiumOpened();
  void OnFrame();
  void WatchFiles();
  void CheckReturn(const Record& left, const std::string& returnKind);
  void Visit();
  // Moves to another stadium.
  void GoToRandomWorld();
  // Whenever the player moves to another stadium, checks that this stadium is as they left it. This
  // includes the moves that StadiumOwner makes.
  void WatchWorldChanges();
  Possessions CountStadium();
  void CheckStadium(int world);
  void ExpectSave(const std::string& what);
  void StayInBackground();
  [[noreturn]] static void KillProcess() {
    std::raise(SIGKILL);
    std::abort();
  }
  double GetRandom(double from, double to) {
    return std::uniform_real_distribution(from, to)(random_);
  }

  const Plan plan_;
  const double maxVisitMinutes_;
  SharedState& sharedState_;
  std::mt19937_64 random_;
  const files::path saveFile_;
  const files::path cloudFile_;
  engine::Application application_;
  std::optional<HeadlessGame> headlessGame_;
  std::optional<GamePlayer> player_;

  // The last thing that was won or bought, until the game has saved it.
  std::string unsavedEvent_;
  double unsavedSince_ = 0;
  files::file_time_type savedAt_;
  files::file_time_type cloudSavedAt_;
  // The money at the end of the last frame.
  double moneyInLastFrame_ = 0;
  // What was saved before the game ended or restarted. Checked when the stadium opens again, unless
  // this is null.
  const Record* expectedRecord_ = nullptr;
  std::string returnKind_;
  bool isRestored_ = false;
  std::optional<double> killTime_;
  engine::Subscription worldEnds_;
  engine::Subscription worldBegins_;
};

files::file_time_type GetFileTime(const files::path& file) {
  std::error_code error;
  const auto time = files::last_write_time(file, error);
  return error ? files::file_time_type::min() : time;
}

files::path GetCloudFolder(const files::path& user) {
  return user / "CloudSaves";
}

files::path FindCloudFile(const files::path& user) {
  return GetCloudFolder(user) / "SaveGame.save";
}

LifeSession::LifeSession(const LifeConditions& conditions, const Plan& plan, std::uint64_t seed,
                         const files::path& user, SharedState& sharedState)
    : plan_(plan),
      maxVisitMinutes_(conditions.maxVisitMinutes),
      sharedState_(sharedState),
      random_(seed),
      saveFile_(user / "preferences.json"),
      cloudFile_(FindCloudFile(user)),
      savedAt_(GetFileTime(saveFile_)),
      cloudSavedAt_(GetFileTime(cloudFile_)) {
  Options options;
  options.facts.authoredDataFolder = conditions.data;
  options.facts.persistentDataFolder = user;
  options.facts.temporaryCacheFolder = user / "cache";
  ConfigureDevice(application_.GetServices(), options);
  engine::GetService<engine::Logger>().SetHandler(std::make_shared<ErrorRecorder>(sharedState));
  headlessGame_.emplace(
      application_,
      HeadlessGame::Conditions{.framesPerSecond = conditions.framesPerSecond,
                               .seed = seed,
                               .date = engine::DateTime::FromUnixSeconds(sharedState.now),
                               .uptimeAtStart = engine::TimeSpan::FromSeconds(sharedState.uptime)});
  player_.emplace(*headlessGame_, GamePlayer::Habits{},
                  GamePlayer::Events{.onBought =
                                         [this](const std::string& what, double) {
                                           ++sharedState_.purchases;
                                           ExpectSave(what);
                                         },
                                     .onWon =
                                         [this](const std::string& what) {
                                           ++sharedState_.rewards;
                                           ExpectSave(what);
                                         },
                                     .onFrame = [this] { OnFrame(); },
                                     .onStadiumOpened = [this] { OnStadiumOpened(); }});
}

void LifeSession::OnStadiumOpened() {
  if (expectedRecord_ != nullptr && expectedRecord_->exists) {
    CheckReturn(*expectedRecord_, returnKind_);
  }
  isRestored_ = isRestored_ || expectedRecord_ == &sharedState_.cloud;
  // This saved state has been checked. Run() sets the next one that must be checked.
  expectedRecord_ = nullptr;
  moneyInLastFrame_ = CountMoney(*player_->GetGame().wallet);
  WatchWorldChanges();
  // Switch the logger on again, because the game switches it off when it starts.
  engine::GetService<engine::Logger>().SetEnabled(true);
}

void LifeSession::CheckReturn(const Record& left, const std::string& returnKind) {
  IdleGame& game = player_->GetGame();
  const double away = sharedState_.now - left.time;
  // Like the game, ignore fractions of a second, then round the campaign's remaining time up to
  // full hours.
  const double campaign =
      std::ceil(std::clamp(std::floor(left.possessions.campaignEnd - left.time) / hour, 0.0,
                           static_cast<double>(Campaign::maximumCampaignCount)));
  const double paid = std::min(away, game.offlinePay->GetMaximumOfflineTime() + campaign * hour);
  Possessions expected = left.possessions;
  const double reward = game.offlinePay->GetOfflineReward(static_cast<int>(paid));
  expected.money += reward;
  const double maxMoney = left.maxMoney + reward;
  // The game counts whole seconds, so the pay may differ by the earnings of a few seconds.
  const double tolerance = expected.money / 1e9 + game.earningRates->GetEstimatedEarnings(3);
  const Possessions found = CountPossessions(game);
  std::string problem = DescribeLoss(expected, found, tolerance);
  if (problem.empty() && found.money > maxMoney + tolerance) {
    problem = "money " + engine::FormatShortest(found.money) + " instead of " +
              engine::FormatShortest(maxMoney);
  }
  if (!problem.empty()) {
    throw engine::InvalidOperationError(
        returnKind + " after " + std::to_string(static_cast<int>(away)) + " s: " + problem +
        "; money before: " + engine::FormatShortest(left.possessions.money) + ", pay for " +
        std::to_string(static_cast<int>(paid)) + " s: " + engine::FormatShortest(reward) +
        ", seconds left of the campaign: " +
        engine::FormatShortest(left.possessions.campaignEnd - left.time));
  }
}

void LifeSession::WatchFiles() {
  if (const auto time = GetFileTime(saveFile_); time != savedAt_) {
    savedAt_ = time;
    unsavedEvent_.clear();
    sharedState_.device = {true, CountPossessions(player_->GetGame()), sharedState_.now};
    // The game may have written the file before or after the money changed in this frame, so accept
    // both amounts.
    double& money = sharedState_.device.possessions.money;
    sharedState_.device.maxMoney = std::max(moneyInLastFrame_, money);
    money = std::min(moneyInLastFrame_, money);
  }
  if (const auto time = GetFileTime(cloudFile_); time != cloudSavedAt_) {
    cloudSavedAt_ = time;
    sharedState_.cloud = sharedState_.device;
  }
}

void LifeSession::OnFrame() {
  const engine::Clock& clock = engine::GetService<engine::Clock>();
  sharedState_.now = clock.GetUtcNow().ToUnixSeconds();
  sharedState_.uptime = static_cast<double>(clock.GetMillisecondsSinceBoot()) / 1000;
  WatchFiles();
  moneyInLastFrame_ = CountMoney(*player_->GetGame().wallet);
  if (constexpr double maxSaveDelay = 0.5;
      !unsavedEvent_.empty() && player_->GetPlayedSeconds() - unsavedSince_ > maxSaveDelay) {
    throw engine::InvalidOperationError(unsavedEvent_ + " was not saved.");
  }
  if (killTime_ && player_->GetPlayedSeconds() >= *killTime_) {
    KillProcess();
  }
}

void LifeSession::ExpectSave(const std::string& what) {
  unsavedEvent_ = what;
  unsavedSince_ = player_->GetPlayedSeconds();
}

void LifeSession::Visit() {
  player_->Play(GetRandom(0.2, maxVisitMinutes_) * minute);
  if (GetRandom(0, 1) < 0.5) {
    player_->TakeRewards();
  }
  if (GetRandom(0, 1) < 0.1) {
    GoToRandomWorld();
  }
}

void LifeSession::GoToRandomWorld() {
  IdleGame& game = player_->GetGame();
  const int from = game.worlds->GetWorld();
  const int to = static_cast<int>(GetRandom(0, std::min(game.tuning->GetWorldCount(), from + 2)));
  if (to == from ||
      (game.scene->GetTutorialController() && game.scene->GetTutorialController()->IsRunning())) {
    return;
  }
  game.worlds->SelectWorld(to);
  ExpectSave("The move");
  player_->PlayPassively(1);
}

void LifeSession::WatchWorldChanges() {
  IdleGame& game = player_->GetGame();
  worldEnds_ = game.worlds->WorldWillChange().Subscribe([this, &game] {
    sharedState_.stadiums[static_cast<std::size_t>(game.worlds->GetWorld())] = {
        true, CountStadium(), sharedState_.now};
  });
  worldBegins_ = game.worlds->WorldHasChanged().Subscribe([this](int former, int world) {
    if (former != world) {
      ++sharedState_.worldChanges;
      CheckStadium(world);
    }
  });
}

Possessions LifeSession::CountStadium() {
  Possessions found = CountPossessions(player_->GetGame());
  found.world = found.matches = found.spins = 0;
  found.hardCurrency = found.campaignEnd = found.boosts = 0;
  found.extraSkillPoint = false;
  return found;
}

void LifeSession::CheckStadium(int world) {
  const Record& left = sharedState_.stadiums[static_cast<std::size_t>(world)];
  const Possessions found = CountStadium();
  // Allow for rounding errors, which depend on the order in which the money was added.
  const double tolerance = left.possessions.money / 1e9;
  if (left.exists && (std::abs(found.money - left.possessions.money) > tolerance ||
                      !DescribeLoss(left.possessions, found, tolerance).empty())) {
    sharedState_.AddFailure("The former stadium has money " + engine::FormatShortest(found.money) +
                            " instead of " + engine::FormatShortest(left.possessions.money) +
                            "; lost: " + DescribeLoss(left.possessions, found, tolerance));
  }
}

void LifeSession::StayInBackground() {
  const double time = GetRandom(0, 1) < 0.2 ? GetRandom(1, 300) : GetRandom(0.5, 10) * hour;
  headlessGame_->PauseFor(engine::TimeSpan::FromSeconds(time), [this] { WatchFiles(); });
  sharedState_.now += time;
  sharedState_.uptime += time;
  CheckReturn(sharedState_.device, "Back from the background");
}

void LifeSession::Run() {
  expectedRecord_ = &sharedState_.device;
  returnKind_ = "Started again";
  application_.Start("First");
  player_->EnterStadium();
  if (plan_.restoresFromCloud) {
    expectedRecord_ = &sharedState_.cloud;
    returnKind_ = "Restored from the cloud";
    isRestored_ = false;
    for (int second = 0; !isRestored_; ++second) {
      if (second > 2 * minute) {
        throw engine::InvalidOperationError("The cloud's game was not offered.");
      }
      player_->PlayPassively(1);
    }
    ++sharedState_.cloudRestores;
  }
  double memory = 0;
  for (int visit = 1; visit <= plan_.visits; ++visit) {
    const bool isLast = visit == plan_.visits;
    if (isLast && plan_.ending == Ending::KilledWhilePlaying) {
      killTime_ = player_->GetPlayedSeconds() + GetRandom(1, maxVisitMinutes_ * minute);
    }
    Visit();
    const double used = static_cast<double>(mallinfo2().uordblks);
    if (visit == 2) {
      memory = used;
    } else if (visit > 2) {
      sharedState_.maxMemoryGrowth = std::max(sharedState_.maxMemoryGrowth, used - memory);
    }
    // Allow some growth, because the player builds new things during the run.
    constexpr double allowedMemoryGrowth = 20e6;
    if (sharedState_.maxMemoryGrowth > allowedMemoryGrowth) {
      throw engine::InvalidOperationError("The game takes more and more memory.");
    }
    sharedState_.maxMemory = std::max(sharedState_.maxMemory, used);
    if (plan_.restarts && visit == 1) {
      headlessGame_->PauseFor({}, [this] { WatchFiles(); });
      expectedRecord_ = &sharedState_.device;
      returnKind_ = "Restarted";
      player_->GetGame().RestartTemplate();
      player_->PlayPassively(20);
      if (expectedRecord_ != nullptr) {
        throw engine::InvalidOperationError("The game did not restart.");
      }
      ++sharedState_.restarts;
    }
    if (!isLast) {
      StayInBackground();
    }
  }
  if (killTime_) {
    player_->Play(10 * minute);
  }
  if (plan_.ending == Ending::KilledInBackground) {
    headlessGame_->PauseFor({}, [this] {
      WatchFiles();
      KillProcess();
    });
  }
  headlessGame_->Quit();
  WatchFiles();
}

[[noreturn]] void RunInChildProcess(const LifeConditions& conditions, const Plan& plan,
                                    std::uint64_t seed, const files::path& user,
                                    SharedState& sharedState) {
  try {
    LifeSession(conditions, plan, seed, user, sharedState).Run();
  } catch (const std::exception& error) {
    sharedState.AddFailure(error.what());
  }
  std::_Exit(EXIT_SUCCESS);
}

class LifeRun {
 public:
  explicit LifeRun(const LifeConditions& conditions)
      : conditions_(conditions),
        random_(conditions.seed),
        sharedState_(
            static_cast<SharedState*>(mmap(nullptr, sizeof(SharedState), PROT_READ | PROT_WRITE,
                                           MAP_SHARED | MAP_ANONYMOUS, -1, 0))) {
    if (sharedState_ == MAP_FAILED) {
      throw std::system_error(errno, std::generic_category());
    }
    new (sharedState_) SharedState;
    sharedState_->now =
        engine::DateTime(engine::CalendarFields{2026, 4, 1}).ToUnixSeconds() + 17 * hour;
    sharedState_->uptime = hour;
  }
  ~LifeRun() { munmap(sharedState_, sizeof(SharedState)); }
  LifeRun(const LifeRun&) = delete;
  LifeRun& operator=(const LifeRun&) = delete;

  bool Run();

 private:
  Plan MakePlan(int session);
  void TakeNewPhone();
  bool RunSession(int session, const Plan& plan);

  const LifeConditions conditions_;
  std::mt19937_64 random_;
  SharedState* sharedState_;
  int phone_ = 1;
};

Plan LifeRun::MakePlan(int session) {
  Plan plan;
  plan.visits = std::uniform_int_distribution(1, conditions_.maxVisits)(random_);
  plan.ending = static_cast<Ending>(std::uniform_int_distribution(0, 2)(random_));
  plan.restarts = std::uniform_int_distribution(0, 3)(random_) == 0;
  plan.restoresFromCloud = session % conditions_.runsPerPhone == 0 && sharedState_->cloud.exists;
  return plan;
}

void LifeRun::TakeNewPhone() {
  const files::path former = conditions_.user / std::to_string(phone_);
  const files::path next = conditions_.user / std::to_string(++phone_);
  files::create_directories(next);
  files::copy(GetCloudFolder(former), GetCloudFolder(next), files::copy_options::recursive);
  sharedState_->device = {};
  sharedState_->stadiums = {};
}

bool LifeRun::RunSession(int session, const Plan& plan) {
  const pid_t child = fork();
  if (child < 0) {
    throw std::system_error(errno, std::generic_category());
  }
  if (child == 0) {
    RunInChildProcess(conditions_, plan, conditions_.seed * 1000 + static_cast<unsigned>(session),
                      conditions_.user / std::to_string(phone_), *sharedState_);
  }
  int status = 0;
  while (waitpid(child, &status, 0) < 0 && errno == EINTR) {
  }
  if (plan.ending != Ending::Quit && WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) {
    ++sharedState_->kills;
  } else if (!WIFEXITED(status) || WEXITSTATUS(status) != EXIT_SUCCESS) {
    sharedState_->AddFailure("The game crashed.");
  }
  return sharedState_->failures[0] == 0;
}

bool LifeRun::Run() {
  const double start = sharedState_->now;
  for (int session = 1; sharedState_->now - start < conditions_.days * day; ++session) {
    const Plan plan = MakePlan(session);
    if (plan.restoresFromCloud) {
      TakeNewPhone();
    }
    const bool isFine = RunSession(session, plan);
    const Possessions& has = sharedState_->device.possessions;
    std::printf(
        "day %4.1f  run %d of %d visits%s: world %d, $%.0f, %d areas, %d upgrades, %d cards, "
        "rating %d, %d matches\n",
        1 + (sharedState_->now - start) / day, session, plan.visits,
        plan.restoresFromCloud ? ", from the cloud" : "", has.world + 1, has.money, has.areas,
        has.upgrades, has.cards, has.rating, has.matches);
    if (!isFine) {
      std::printf("FAILED: %s", sharedState_->failures);
      return false;
    }
    const double pause = std::uniform_real_distribution(0.1, 6.0)(random_) * hour;
    sharedState_->now += pause;
    sharedState_->uptime += pause;
  }
  std::printf(
      "%d purchases, %d rewards, %d moves, %d kills, %d restarts, %d new phones; %.0f MB at most, "
      "%.1f MB more "
      "within a run\n",
      sharedState_->purchases, sharedState_->rewards, sharedState_->worldChanges,
      sharedState_->kills, sharedState_->restarts, sharedState_->cloudRestores,
      sharedState_->maxMemory / 1e6, sharedState_->maxMemoryGrowth / 1e6);
  return true;
}

}  // namespace

bool RunLife(const LifeConditions& conditions) {
  std::fflush(nullptr);
  return LifeRun(conditions).Run();
}

}  // namespace Game::Soak
