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

// How many seconds the game may take to save a purchase or reward.
constexpr double maxSaveDelay = 0.5;
// In bytes. Allows some growth, because the player builds new things during the run.
constexpr double maxMemoryGrowthInRun = 20e6;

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

  bool HasFailures() const { return failures[0] != '\0'; }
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
  // Returns the functions that GamePlayer calls.
  GamePlayer::Events HandleEvents();
  void OnStadiumOpened();
  void OnFrame();
  // Notes what the player has when the game writes a file.
  void WatchFiles();
  // Checks this record when the stadium opens the next time.
  void ExpectReturn(const Record& left, const std::string& returnKind);
  // Checks that nothing was lost since the record, and that the absence was paid correctly.
  void CheckReturn(const Record& left, const std::string& returnKind);
  // Returns an empty text if the player has what they had left, and `pay` in addition.
  std::string FindReturnProblem(const Record& left, double pay) const;
  void Visit();
  void RestoreFromCloud();
  void Restart();
  void CheckMemory(int visit);
  void EndGame();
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
  bool HappensWithProbability(double probability) { return GetRandom(0, 1) < probability; }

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
  // When OnFrame kills the process, in played seconds.
  std::optional<double> killTime_;
  double memoryAfterSecondVisit_ = 0;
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
  player_.emplace(*headlessGame_, GamePlayer::Habits{}, HandleEvents());
}

GamePlayer::Events LifeSession::HandleEvents() {
  return {.onBought =
              [this](const StadiumOwner::Purchase& purchase) {
                ++sharedState_.purchases;
                ExpectSave(purchase.name);
              },
          .onWon =
              [this](const std::string& what) {
                ++sharedState_.rewards;
                ExpectSave(what);
              },
          .onFrame = [this] { OnFrame(); },
          .onStadiumOpened = [this] { OnStadiumOpened(); }};
}

void LifeSession::OnStadiumOpened() {
  if (expectedRecord_ != nullptr && expectedRecord_->exists) {
    CheckReturn(*expectedRecord_, returnKind_);
  }
  expectedRecord_ = nullptr;
  moneyInLastFrame_ = CountMoney(*player_->GetGame().wallet);
  WatchWorldChanges();
  // Switch the logger on again, because the game switches it off when it starts.
  engine::GetService<engine::Logger>().SetEnabled(true);
}

void LifeSession::ExpectReturn(const Record& left, const std::string& returnKind) {
  expectedRecord_ = &left;
  returnKind_ = returnKind;
}

// Returns for how many seconds the campaign extends the absence that the game pays for.
double GetCampaignSeconds(const Record& left) {
  // Like the game, ignore fractions of a second, then round up to full hours.
  const double hours = std::floor(left.possessions.campaignEnd - left.time) / hour;
  return std::ceil(std::clamp(hours, 0.0, static_cast<double>(Campaign::maximumCampaignCount))) *
         hour;
}

std::string LifeSession::FindReturnProblem(const Record& left, double pay) const {
  IdleGame& game = player_->GetGame();
  // The record contains the lowest and the highest amount of money that the player may have had.
  Possessions expected = left.possessions;
  expected.money += pay;
  const double maxMoney = left.maxMoney + pay;
  // The game counts whole seconds, so the pay may differ by the earnings of a few seconds.
  const double tolerance = expected.money / 1e9 + game.earningRates->GetEstimatedEarnings(3);
  const Possessions found = CountPossessions(game);
  const std::string loss = DescribeLoss(expected, found, tolerance);
  if (loss.empty() && found.money > maxMoney + tolerance) {
    return "money " + engine::FormatShortest(found.money) + " instead of " +
           engine::FormatShortest(maxMoney);
  }
  return loss;
}

void LifeSession::CheckReturn(const Record& left, const std::string& returnKind) {
  IdleGame& game = player_->GetGame();
  const double away = sharedState_.now - left.time;
  const double paidSeconds =
      std::min(away, game.offlinePay->GetMaximumOfflineTime() + GetCampaignSeconds(left));
  const double pay = game.offlinePay->GetOfflineReward(static_cast<int>(paidSeconds));
  const std::string problem = FindReturnProblem(left, pay);
  if (problem.empty()) {
    return;
  }
  throw engine::InvalidOperationError(
      returnKind + " after " + std::to_string(static_cast<int>(away)) + " s: " + problem +
      "; money before: " + engine::FormatShortest(left.possessions.money) + ", pay for " +
      std::to_string(static_cast<int>(paidSeconds)) + " s: " + engine::FormatShortest(pay) +
      ", seconds left of the campaign: " +
      engine::FormatShortest(left.possessions.campaignEnd - left.time));
}

void LifeSession::WatchFiles() {
  const files::file_time_type saveTime = GetFileTime(saveFile_);
  if (saveTime != savedAt_) {
    savedAt_ = saveTime;
    unsavedEvent_.clear();
    Record& device = sharedState_.device;
    device = {.exists = true,
              .possessions = CountPossessions(player_->GetGame()),
              .time = sharedState_.now};
    // The game may have written the file before or after the money changed in this frame, so accept
    // both amounts.
    const double money = device.possessions.money;
    device.possessions.money = std::min(moneyInLastFrame_, money);
    device.maxMoney = std::max(moneyInLastFrame_, money);
  }
  const files::file_time_type cloudSaveTime = GetFileTime(cloudFile_);
  if (cloudSaveTime != cloudSavedAt_) {
    cloudSavedAt_ = cloudSaveTime;
    sharedState_.cloud = sharedState_.device;
  }
}

void LifeSession::OnFrame() {
  const engine::Clock& clock = engine::GetService<engine::Clock>();
  sharedState_.now = clock.GetUtcNow().ToUnixSeconds();
  sharedState_.uptime = static_cast<double>(clock.GetMillisecondsSinceBoot()) / 1000;
  WatchFiles();
  moneyInLastFrame_ = CountMoney(*player_->GetGame().wallet);
  if (!unsavedEvent_.empty() && player_->GetPlayedSeconds() - unsavedSince_ > maxSaveDelay) {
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
  if (HappensWithProbability(0.5)) {
    player_->TakeRewards();
  }
  if (HappensWithProbability(0.1)) {
    GoToRandomWorld();
  }
}

void LifeSession::GoToRandomWorld() {
  IdleGame& game = player_->GetGame();
  const int from = game.worlds->GetWorld();
  // Choose the next stadium or one of those before it.
  const int count = std::min(game.tuning->GetWorldCount(), from + 2);
  const int to = static_cast<int>(GetRandom(0, count));
  const auto& tutorial = game.scene->GetTutorialController();
  const bool isInTutorial = tutorial && tutorial->IsRunning();
  if (to == from || isInTutorial) {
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
        .exists = true, .possessions = CountStadium(), .time = sharedState_.now};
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
  // Ignore what doesn't belong to a single stadium, because it may change in the others.
  found.world = 0;
  found.hardCurrency = 0;
  found.matches = 0;
  found.spins = 0;
  found.extraSkillPoint = false;
  found.campaignEnd = 0;
  found.boosts = 0;
  return found;
}

void LifeSession::CheckStadium(int world) {
  const Record& left = sharedState_.stadiums[static_cast<std::size_t>(world)];
  if (!left.exists) {
    return;
  }
  const Possessions found = CountStadium();
  // Allow for rounding errors, which depend on the order in which the money was added.
  const double tolerance = left.possessions.money / 1e9;
  const bool isMoneyRight = std::abs(found.money - left.possessions.money) <= tolerance;
  const std::string loss = DescribeLoss(left.possessions, found, tolerance);
  if (!isMoneyRight || !loss.empty()) {
    sharedState_.AddFailure("The former stadium has money " + engine::FormatShortest(found.money) +
                            " instead of " + engine::FormatShortest(left.possessions.money) +
                            "; lost: " + loss);
  }
}

void LifeSession::StayInBackground() {
  const bool isShort = HappensWithProbability(0.2);
  const double time = isShort ? GetRandom(1, 300) : GetRandom(0.5, 10) * hour;
  headlessGame_->PauseFor(engine::TimeSpan::FromSeconds(time), [this] { WatchFiles(); });
  // Update these here, because OnFrame only does it in the next frame.
  sharedState_.now += time;
  sharedState_.uptime += time;
  CheckReturn(sharedState_.device, "Back from the background");
}

void LifeSession::RestoreFromCloud() {
  ExpectReturn(sharedState_.cloud, "Restored from the cloud");
  // PlayPassively accepts the game's offer to restore the saved game. The game then restarts.
  // OnStadiumOpened clears expectedRecord_ after the restart.
  for (int second = 0; expectedRecord_ != nullptr; ++second) {
    if (second > 2 * minute) {
      throw engine::InvalidOperationError("The cloud's game was not offered.");
    }
    player_->PlayPassively(1);
  }
  ++sharedState_.cloudRestores;
}

void LifeSession::Restart() {
  // Pausing makes the game save everything.
  headlessGame_->PauseFor({}, [this] { WatchFiles(); });
  ExpectReturn(sharedState_.device, "Restarted");
  player_->GetGame().RestartTemplate();
  player_->PlayPassively(20);
  const bool hasRestarted = expectedRecord_ == nullptr;
  if (!hasRestarted) {
    throw engine::InvalidOperationError("The game did not restart.");
  }
  ++sharedState_.restarts;
}

void LifeSession::CheckMemory(int visit) {
  const double used = static_cast<double>(mallinfo2().uordblks);
  sharedState_.maxMemory = std::max(sharedState_.maxMemory, used);
  // Don't compare with the first visit, because the game may restart after it.
  if (visit == 2) {
    memoryAfterSecondVisit_ = used;
  } else if (visit > 2) {
    sharedState_.maxMemoryGrowth =
        std::max(sharedState_.maxMemoryGrowth, used - memoryAfterSecondVisit_);
  }
  if (sharedState_.maxMemoryGrowth > maxMemoryGrowthInRun) {
    throw engine::InvalidOperationError("The game takes more and more memory.");
  }
}

void LifeSession::EndGame() {
  if (plan_.ending == Ending::KilledWhilePlaying) {
    // Play until OnFrame kills the process.
    player_->Play(10 * minute);
  }
  if (plan_.ending == Ending::KilledInBackground) {
    // The game saves when it is paused. Kill the process right after that.
    headlessGame_->PauseFor({}, [this] {
      WatchFiles();
      KillProcess();
    });
  }
  headlessGame_->Quit();
  WatchFiles();
}

void LifeSession::Run() {
  ExpectReturn(sharedState_.device, "Started again");
  application_.Start("First");
  player_->EnterStadium();
  if (plan_.restoresFromCloud) {
    RestoreFromCloud();
  }
  for (int visit = 1; visit <= plan_.visits; ++visit) {
    const bool isFirst = visit == 1;
    const bool isLast = visit == plan_.visits;
    if (isLast && plan_.ending == Ending::KilledWhilePlaying) {
      killTime_ = player_->GetPlayedSeconds() + GetRandom(1, maxVisitMinutes_ * minute);
    }
    Visit();
    CheckMemory(visit);
    if (isFirst && plan_.restarts) {
      Restart();
    }
    if (!isLast) {
      StayInBackground();
    }
  }
  EndGame();
}

[[noreturn]] void RunInChildProcess(const LifeConditions& conditions, const Plan& plan,
                                    std::uint64_t seed, const files::path& user,
                                    SharedState& sharedState) {
  try {
    LifeSession(conditions, plan, seed, user, sharedState).Run();
  } catch (const std::exception& error) {
    sharedState.AddFailure(error.what());
  }
  // The parent process finds failures in the shared state. Another exit code would mean a crash.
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
  // Returns whether no session has failed so far.
  bool RunSession(int session, const Plan& plan);
  void PrintSession(int session, const Plan& plan, double seconds) const;
  void PrintSummary() const;

  const LifeConditions conditions_;
  std::mt19937_64 random_;
  SharedState* sharedState_;
  int phone_ = 1;
};

Plan LifeRun::MakePlan(int session) {
  Plan plan;
  plan.visits = std::uniform_int_distribution(1, conditions_.maxVisits)(random_);
  constexpr int lastEnding = static_cast<int>(Ending::KilledInBackground);
  plan.ending = static_cast<Ending>(std::uniform_int_distribution(0, lastEnding)(random_));
  // In one of four runs.
  plan.restarts = std::uniform_int_distribution(0, 3)(random_) == 0;
  plan.restoresFromCloud = session % conditions_.runsPerPhone == 0 && sharedState_->cloud.exists;
  return plan;
}

void LifeRun::TakeNewPhone() {
  const files::path former = conditions_.user / std::to_string(phone_);
  ++phone_;
  const files::path next = conditions_.user / std::to_string(phone_);
  files::create_directories(next);
  // Only the cloud's saved game comes along. The new phone has no record of its own yet.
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
    // Each session has its own seed.
    const std::uint64_t seed = conditions_.seed * 1000 + static_cast<unsigned>(session);
    RunInChildProcess(conditions_, plan, seed, conditions_.user / std::to_string(phone_),
                      *sharedState_);
  }
  int status = 0;
  while (waitpid(child, &status, 0) < 0 && errno == EINTR) {
    // A signal has interrupted the wait, so wait again.
  }
  const bool wasKilled = WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL;
  const bool hasExited = WIFEXITED(status) && WEXITSTATUS(status) == EXIT_SUCCESS;
  if (wasKilled && plan.ending != Ending::Quit) {
    ++sharedState_->kills;
  } else if (!hasExited) {
    sharedState_->AddFailure("The game crashed.");
  }
  return !sharedState_->HasFailures();
}

void LifeRun::PrintSession(int session, const Plan& plan, double seconds) const {
  const Possessions& has = sharedState_->device.possessions;
  std::printf(
      "day %4.1f  run %d of %d visits%s: world %d, $%.0f, %d areas, %d upgrades, %d cards, "
      "rating %d, %d matches\n",
      1 + seconds / day, session, plan.visits, plan.restoresFromCloud ? ", from the cloud" : "",
      has.world + 1, has.money, has.areas, has.upgrades, has.cards, has.rating, has.matches);
}

void LifeRun::PrintSummary() const {
  std::printf(
      "%d purchases, %d rewards, %d moves, %d kills, %d restarts, %d new phones; %.0f MB at most, "
      "%.1f MB more within a run\n",
      sharedState_->purchases, sharedState_->rewards, sharedState_->worldChanges,
      sharedState_->kills, sharedState_->restarts, sharedState_->cloudRestores,
      sharedState_->maxMemory / 1e6, sharedState_->maxMemoryGrowth / 1e6);
}

bool LifeRun::Run() {
  const double start = sharedState_->now;
  for (int session = 1; sharedState_->now - start < conditions_.days * day; ++session) {
    const Plan plan = MakePlan(session);
    if (plan.restoresFromCloud) {
      TakeNewPhone();
    }
    const bool isFine = RunSession(session, plan);
    PrintSession(session, plan, sharedState_->now - start);
    if (!isFine) {
      std::printf("FAILED: %s", sharedState_->failures);
      return false;
    }
    const double pause = std::uniform_real_distribution(0.1, 6.0)(random_) * hour;
    sharedState_->now += pause;
    sharedState_->uptime += pause;
  }
  PrintSummary();
  return true;
}

}  // namespace

bool RunLife(const LifeConditions& conditions) {
  std::fflush(nullptr);
  return LifeRun(conditions).Run();
}

}  // namespace Game::Soak
