#pragma once

#include <string>

namespace Game {
class IdleGame;
class Wallet;
}  // namespace Game

namespace Game::Soak {

// What a player would miss. Plain data, so that another process can read it.
struct Possessions {
  int world = 0;
  // With what waits to be collected.
  double money = 0;
  double hardCurrency = 0;
  int areas = 0;
  int upgrades = 0;
  // Copies count, too.
  int cards = 0;
  int skillLevels = 0;
  int skillPoints = 0;
  int rating = 0;
  int matches = 0;
  // What was won and is still to come. Spins count for their day alone.
  int spins = 0;
  int spinDay = 0;
  bool extraSkillPoint = false;
  // Seconds since 1970.
  double campaignEnd = 0;
  // Seconds of all that run.
  double boosts = 0;
};

// Money alone, which changes all the time; the rest takes longer.
double CountMoney(const Wallet& wallet);
Possessions CountPossessions(IdleGame& game);

// What of it is gone, as text; empty when everything is still there. Money may have become less by
// the tolerance.
std::string DescribeLoss(const Possessions& before, const Possessions& after, double tolerance);

}  // namespace Game::Soak
