#include "game/soak/pace_run.h"

#include <algorithm>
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
#include "game/club/skills.h"
#include "game/club/team_slots.h"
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

struct Habits {
  double firstMinutes = 20;
  int visitsPerDay = 4;
  double minutes = 6;
  double tapInterval = 90;
};
constexpr Habits casual;
constexpr Habits keen{60, 8, 12, 45};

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
            {.onBought = [this](const std::string& what, double cost) { OnBought(what, cost); }}),
        random_(conditions.seed) {
    application.Start("First");
  }

  bool Run();

 private:
  // Seconds since the midnight before the player first opened the game.
  double GetTime() const {
    return (engine::GetService<engine::Clock>().GetUtcNow() - start_).GetTotalSeconds();
  }
  void OnBought(const std::string& what, double cost);
  void Print(const std::string& what) const;
  // With Pace::Real, every match is played. Pace::Quick takes almost no time, because it only pays
  // the average income of matches.
  enum class Pace { Real, Quick };
  void PlayVisit(double minutes, Pace pace);
  void WatchRank();
  void PrintDay() const;
  bool CheckGoals() const;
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
  Rank rank_ = Rank::Bronze3;
};

void PaceRun::Print(const std::string& what) const {
  const double now = GetTime();
  const int seconds = static_cast<int>(now);
  std::printf("day %2d  %02d:%02d  played %5.1f min  $%-8s %s\n", 1 + static_cast<int>(now / day),
              seconds / 3600 % 24, seconds / 60 % 60, player_.GetPlayedSeconds() / minute,
              engine::FormatShortest(std::floor(player_.GetGame().wallet->GetCurrency())).c_str(),
              what.c_str());
}

void PaceRun::OnBought(const std::string& what, double cost) {
  ++purchases_;
  firstPurchaseTimes_.emplace(what, GetTime() - firstLaunchTime);
  // Only print the first level of each upgrade.
  const std::string place = std::to_string(player_.GetGame().worlds->GetWorld()) + " " + what;
  const bool isLaterLevel =
      what.starts_with("Area_") && what.find(' ') != std::string::npos && !what.ends_with(" 1");
  if (!isLaterLevel && printedEvents_.insert(place).second) {
    Print(what + " for $" + engine::FormatShortest(cost));
  }
}

void PaceRun::WatchRank() {
  const Rank rank = player_.GetGame().league->GetUsersRank();
  if (rank != rank_) {
    rank_ = rank;
    if (printedEvents_
            .insert(std::to_string(player_.GetGame().worlds->GetWorld()) +
                    engine::GetEnumerationName(rank))
            .second) {
      Print("rank " + engine::GetEnumerationName(rank));
    }
  }
}

void PaceRun::PlayVisit(double minutes, Pace pace) {
  const int before = purchases_;
  const double end = player_.GetPlayedSeconds() + minutes * minute;
  const auto playUntil = [this, pace](double time) {
    while (player_.GetPlayedSeconds() < time) {
      const double step = std::min(minute, time - player_.GetPlayedSeconds());
      pace == Pace::Real ? player_.Play(step) : player_.PlayQuickly(step);
      WatchRank();
    }
  };
  playUntil(std::min(end, player_.GetPlayedSeconds() + 2 * minute));
  player_.SpinWheel();
  playUntil(end);
  ++visits_;
  visitsWithPurchase_ += purchases_ > before ? 1 : 0;
}

void PaceRun::PrintDay() const {
  const IdleGame& game = player_.GetGame();
  int power = 0;
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    power += game.skills->GetPlayerLevel(game.teamSlots->GetPlayerInTeam(slot));
  }
  Print("-- an hour earns $" +
        engine::FormatShortest(
            std::floor(game.earningRates->GetEstimatedEarnings(static_cast<int>(hour)))) +
        ", " + std::to_string(game.scene->GetBuildingsController()->TotalSeats()) +
        " seats, team " + std::to_string(power) + ", rating " +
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
  PlayVisit(habits_.firstMinutes, Pace::Real);
  for (int today = 0; today < conditions_.days; ++today) {
    std::vector<double> times;
    for (int count = today == 0 ? 1 : habits_.visitsPerDay; count > 0; --count) {
      times.push_back(today * day + GetRandom(today == 0 ? 19.5 * hour : wakeUpTime, bedTime));
    }
    std::ranges::sort(times);
    for (const double time : times) {
      if (const double away = time - GetTime(); away > 5 * minute) {
        headlessGame_.PauseFor(engine::TimeSpan::FromSeconds(away));
        // PlayPassively answers the popup that welcomes the player back.
        player_.PlayPassively(3);
        PlayVisit(habits_.minutes * GetRandom(0.6, 1.4), Pace::Quick);
      }
    }
    PrintDay();
  }
  return CheckGoals();
}

bool PaceRun::CheckGoals() const {
  bool isFine = true;
  const auto expect = [&isFine](bool fulfilled, const std::string& goal) {
    std::printf("%-6s %s\n", fulfilled ? "ok" : "MISSED", goal.c_str());
    isFine = isFine && fulfilled;
  };
  std::vector<double> times = purchaseTimes_;
  std::erase_if(times, [](double time) { return time > hour; });
  times.insert(times.begin(), 0);
  times.push_back(std::min(hour, player_.GetPlayedSeconds()));
  double longest = 0;
  for (std::size_t index = 1; index < times.size(); ++index) {
    longest = std::max(longest, times[index] - times[index - 1]);
  }
  std::printf("\n%d purchases; %d of %d visits had one\n", purchases_, visitsWithPurchase_,
              visits_);
  expect(times[1] <= minute, "the first purchase comes within the first minute");
  expect(longest <= 6 * minute, "no wait in the first hour is longer than 6 minutes: " +
                                    std::to_string(static_cast<int>(longest)) + " s");
  const std::string& problem = player_.GetOwner().GetProblem();
  expect(problem.empty(),
         "every purchase has an effect" + (problem.empty() ? std::string() : ": " + problem));
  const auto expectBy = [&](const std::string& what, double latest) {
    const auto found = firstPurchaseTimes_.find(what);
    const double days = found != firstPurchaseTimes_.end() ? found->second / day : conditions_.days;
    if (conditions_.days > latest) {
      expect(found != firstPurchaseTimes_.end() && days <= latest,
             what + " within " + engine::FormatShortest(latest) + " days: " +
                 (found != firstPurchaseTimes_.end()
                      ? engine::FormatShortest(std::round(days * 10) / 10)
                      : std::string("never")));
    }
  };
  const IdleGame& game = player_.GetGame();
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       game.tuning->GetAreaControllerList()) {
    if (area->cost > 0) {
      expectBy(engine::GetEnumerationName(area->areaId), 10);
    }
  }
  expectBy(game.worlds->GetWorld(1)->id, 14);
  return isFine;
}

}  // namespace

bool RunPace(engine::Application& application, const PaceConditions& conditions) {
  return PaceRun(application, conditions).Run();
}

}  // namespace Game::Soak
