#include "game/soak/pace_run.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "engine/platform/clock.h"
#include "engine/scene/scenes.h"
#include "engine/text/numbers.h"
#include "game/club/league.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/earning_rates.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/soak/durations.h"
#include "game/soak/game_player.h"

namespace Game::Soak {

namespace {

constexpr double wakeUpTime = 7.5 * hour;
constexpr double bedTime = 23 * hour;
// The simulated player opens the game for the first time after work.
constexpr double firstLaunchTime = 17 * hour;

// In days after the player first opened the game.
constexpr double latestDayForAreas = 10;
constexpr double latestDayForNextWorld = 14;

struct Habits {
  double minutesOfFirstVisit = 20;
  int visitsPerDay = 4;
  double minutesPerVisit = 6;
  // In seconds.
  double tapInterval = 90;
};
constexpr Habits casual;
constexpr Habits keen{
    .minutesOfFirstVisit = 60, .visitsPerDay = 8, .minutesPerVisit = 12, .tapInterval = 45};

class PaceRun {
 public:
  PaceRun(engine::Application& application, const PaceConditions& conditions)
      : conditions_(conditions),
        habits_(conditions.isKeen ? keen : casual),
        start_(engine::CalendarFields{2026, 4, 1}),
        headlessGame_(application,
                      {.framesPerSecond = 30,
                       .seed = conditions.seed,
                       .date = start_ + engine::TimeSpan::FromSeconds(firstLaunchTime)}),
        player_(
            headlessGame_, {.tapInterval = habits_.tapInterval},
            {.onBought = [this](const StadiumOwner::Purchase& purchase) { OnBought(purchase); }}),
        random_(conditions.seed) {
    application.Start("First");
  }

  bool Run();

 private:
  // Seconds since the midnight before the player first opened the game.
  double GetTime() const {
    return (engine::GetService<engine::Clock>().GetUtcNow() - start_).GetTotalSeconds();
  }
  void OnBought(const StadiumOwner::Purchase& purchase);
  void Print(const std::string& what) const;
  // With Pace::Real, every match is played. Pace::Quick takes almost no time, because it only pays
  // the average income of matches.
  enum class Pace { Real, Quick };
  void PlayVisit(double minutes, Pace pace);
  void PlayUntil(double time, Pace pace);
  void WatchRank();
  // Returns when the player opens the game on this day, in the same unit as GetTime.
  std::vector<double> PlanVisits(int today);
  void PrintDay() const;
  void CheckGoals();
  // Prints the goal, and whether it was reached.
  void Expect(bool isReached, const std::string& goal);
  // Does nothing if the test is too short for this goal.
  void ExpectPurchase(const std::string& what, double latestDay);
  std::vector<double> GetWaitsInFirstHour() const;
  double GetRandom(double from, double to) {
    return std::uniform_real_distribution(from, to)(random_);
  }

  PaceConditions conditions_;
  Habits habits_;
  engine::DateTime start_;
  HeadlessGame headlessGame_;
  GamePlayer player_;
  std::mt19937_64 random_;

  std::set<std::string> printedEvents_;
  // When each thing was first bought, in seconds since the player first opened the game.
  std::map<std::string, double> firstPurchaseTimes_;
  // In seconds of playing time.
  std::vector<double> purchaseTimes_;
  int purchases_ = 0;
  int visits_ = 0;
  int visitsWithPurchase_ = 0;
  // In the others, the player could buy nothing at all.
  int visitsWithMoney_ = 0;
  Rank rank_ = Rank::Bronze3;
  bool hasReachedGoals_ = true;
};

void PaceRun::Print(const std::string& what) const {
  const double now = GetTime();
  const int minutes = static_cast<int>(now) / 60;
  std::printf("day %2d  %02d:%02d  played %5.1f min  $%-8s %s\n", 1 + static_cast<int>(now / day),
              minutes / 60 % 24, minutes % 60, player_.GetPlayedSeconds() / minute,
              engine::FormatShortest(std::floor(player_.GetGame().wallet->GetCurrency())).c_str(),
              what.c_str());
}

void PaceRun::OnBought(const StadiumOwner::Purchase& purchase) {
  ++purchases_;
  firstPurchaseTimes_.emplace(purchase.name, GetTime() - firstLaunchTime);
  if (purchase.isFurtherLevel) {
    // Only print the first level of each upgrade.
    return;
  }
  const std::string world = std::to_string(player_.GetGame().worlds->GetWorld());
  const bool isNewInWorld = printedEvents_.insert(world + " " + purchase.name).second;
  if (isNewInWorld) {
    Print(purchase.name + " for $" + engine::FormatShortest(purchase.cost));
  }
}

void PaceRun::WatchRank() {
  const Rank rank = player_.GetGame().league->GetUsersRank();
  if (rank == rank_) {
    return;
  }
  rank_ = rank;
  const std::string world = std::to_string(player_.GetGame().worlds->GetWorld());
  const bool isNewInWorld = printedEvents_.insert(world + engine::GetEnumerationName(rank)).second;
  if (isNewInWorld) {
    Print("rank " + engine::GetEnumerationName(rank));
  }
}

void PaceRun::PlayUntil(double time, Pace pace) {
  while (player_.GetPlayedSeconds() < time) {
    const double step = std::min(minute, time - player_.GetPlayedSeconds());
    if (pace == Pace::Real) {
      player_.Play(step);
    } else {
      player_.PlayQuickly(step);
    }
    WatchRank();
  }
}

void PaceRun::PlayVisit(double minutes, Pace pace) {
  const int purchasesBefore = purchases_;
  const double end = player_.GetPlayedSeconds() + minutes * minute;
  const double spinTime = player_.GetPlayedSeconds() + 2 * minute;
  PlayUntil(std::min(end, spinTime), pace);
  player_.SpinWheel();
  PlayUntil(end, pace);
  ++visits_;
  const bool hasBought = purchases_ > purchasesBefore;
  visitsWithPurchase_ += hasBought ? 1 : 0;
  // Players often save for something better.
  visitsWithMoney_ += hasBought || player_.CanAffordSomething() ? 1 : 0;
}

std::vector<double> PaceRun::PlanVisits(int today) {
  const bool isFirstDay = today == 0;
  // The player has already played on the first day, so they only come back in the evening.
  const int count = isFirstDay ? 1 : habits_.visitsPerDay;
  const double earliest = isFirstDay ? 19.5 * hour : wakeUpTime;
  std::vector<double> times;
  for (int visit = 0; visit < count; ++visit) {
    times.push_back(today * day + GetRandom(earliest, bedTime));
  }
  std::ranges::sort(times);
  return times;
}

void PaceRun::PrintDay() const {
  const IdleGame& game = player_.GetGame();
  Print("-- an hour earns $" +
        engine::FormatShortest(
            std::floor(game.earningRates->GetEstimatedEarnings(static_cast<int>(hour)))) +
        ", " + std::to_string(game.scene->GetBuildingsController()->TotalSeats()) +
        " seats, team " + std::to_string(player_.GetTeamPower()) + ", rating " +
        std::to_string(game.league->GetELORating()) + ", " + std::to_string(purchases_) +
        " purchases in all");
}

bool PaceRun::Run() {
  player_.EnterStadium();
  // OnBought is not called for purchases during the tutorial, so use these events as well.
  IdleGame& game = player_.GetGame();
  const engine::Subscription areas =
      game.areas->AreaHasUnlocked().Subscribe([this](const std::string& area) {
        purchaseTimes_.push_back(player_.GetPlayedSeconds());
        firstPurchaseTimes_.emplace(area, GetTime() - firstLaunchTime);
      });
  const engine::Subscription upgrades = game.areaUpgrades->AreaUpgradeHasChangedLevel().Subscribe(
      [this](auto&&...) { purchaseTimes_.push_back(player_.GetPlayedSeconds()); });
  PlayVisit(habits_.minutesOfFirstVisit, Pace::Real);
  for (int today = 0; today < conditions_.days; ++today) {
    for (const double time : PlanVisits(today)) {
      const double away = time - GetTime();
      if (away <= 5 * minute) {
        // Skip this visit, because the player has only just left.
        continue;
      }
      headlessGame_.PauseFor(engine::TimeSpan::FromSeconds(away));
      // PlayPassively answers the popup that welcomes the player back.
      player_.PlayPassively(3);
      PlayVisit(habits_.minutesPerVisit * GetRandom(0.6, 1.4), Pace::Quick);
    }
    PrintDay();
  }
  CheckGoals();
  return hasReachedGoals_;
}

std::vector<double> PaceRun::GetWaitsInFirstHour() const {
  std::vector<double> times = purchaseTimes_;
  std::erase_if(times, [](double time) { return time > hour; });
  // The wait after the last purchase counts as well.
  times.push_back(std::min(hour, player_.GetPlayedSeconds()));
  std::vector<double> waits;
  double previous = 0;
  for (const double time : times) {
    waits.push_back(time - previous);
    previous = time;
  }
  return waits;
}

void PaceRun::Expect(bool isReached, const std::string& goal) {
  std::printf("%-6s %s\n", isReached ? "ok" : "MISSED", goal.c_str());
  hasReachedGoals_ = hasReachedGoals_ && isReached;
}

void PaceRun::ExpectPurchase(const std::string& what, double latestDay) {
  if (conditions_.days <= latestDay) {
    // The run is too short to judge this goal.
    return;
  }
  const std::string goal = what + " within " + engine::FormatShortest(latestDay) + " days: ";
  const auto found = firstPurchaseTimes_.find(what);
  if (found == firstPurchaseTimes_.end()) {
    Expect(false, goal + "never");
    return;
  }
  const double days = found->second / day;
  const double roundedDays = std::round(days * 10) / 10;
  Expect(days <= latestDay, goal + engine::FormatShortest(roundedDays));
}

void PaceRun::CheckGoals() {
  std::printf("\n%d purchases; %d of %d visits had one, and %d had enough money for one\n",
              purchases_, visitsWithPurchase_, visits_, visitsWithMoney_);
  const std::vector<double> waits = GetWaitsInFirstHour();
  Expect(waits.front() <= minute, "the first purchase comes within the first minute");
  const double longest = *std::ranges::max_element(waits);
  Expect(longest <= 6 * minute, "no wait in the first hour is longer than 6 minutes: " +
                                    std::to_string(static_cast<int>(longest)) + " s");
  const std::string& problem = player_.GetOwner().GetProblem();
  Expect(problem.empty(),
         "every purchase has an effect" + (problem.empty() ? std::string() : ": " + problem));
  const IdleGame& game = player_.GetGame();
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       game.tuning->GetAreaControllerList()) {
    if (area->cost > 0) {
      ExpectPurchase(engine::GetEnumerationName(area->areaId), latestDayForAreas);
    }
  }
  ExpectPurchase(game.worlds->GetWorld(1)->id, latestDayForNextWorld);
}

}  // namespace

bool RunPace(engine::Application& application, const PaceConditions& conditions) {
  return PaceRun(application, conditions).Run();
}

}  // namespace Game::Soak
