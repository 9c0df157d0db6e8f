#pragma once

#include <string>

namespace Game {
class IdleGame;
class Wallet;
}  // namespace Game

namespace Game::Soak {

// Everything that a player would miss if it were lost. This is plain data, so that it can be in
// memory that several processes share.
struct Possessions {
  int world = 0;
  // Includes deferred money, which the game will add later.
  double money = 0;
  double hardCurrency = 0;
  int areas = 0;
  int upgrades = 0;
  // Counts each copy of a card.
  int cards = 0;
  int skillLevels = 0;
  int skillPoints = 0;
  int rating = 0;
  int matches = 0;
  // Rewards that the player has not received yet. `spins` are free spins of the wheel of fortune,
  // which are only valid on spinDay.
  int spins = 0;
  int spinDay = 0;
  bool extraSkillPoint = false;
  // Seconds since 1970.
  double campaignEnd = 0;
  // The remaining seconds of all running boosts together.
  double boosts = 0;
};

// CountMoney is fast enough to be called in every frame. CountPossessions isn't.
double CountMoney(const Wallet& wallet);
Possessions CountPossessions(IdleGame& game);

// Lists what has been lost. Empty if everything is still there. The amount of money may be lower by
// up to the tolerance.
std::string DescribeLoss(const Possessions& before, const Possessions& after, double tolerance);

}  // namespace Game::Soak
