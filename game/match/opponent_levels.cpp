#include "game/match/opponent_levels.h"

#include <algorithm>
#include <numeric>

#include "engine/base/random.h"
#include "game/club/cards.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/idle_game.h"

namespace Game {

namespace {

using SkillLevels = PlayerStats::SkillLevels;

constexpr int maxLevelsAboveStart = 15;

std::uint64_t GetSeed(const Opponent& opponent) {
  constexpr std::uint64_t seedMultiplier = 61;
  auto seed = static_cast<std::uint64_t>(opponent.power);
  for (const PlayerIndex card : opponent.cards) {
    seed = seed * seedMultiplier + static_cast<std::uint64_t>(card);
  }
  return seed;
}

SkillLevels GetStartingLevels(const MetaDataStorageIdlePlayers& card) {
  SkillLevels levels{};
  for (std::size_t skill = 0; skill < levels.size(); ++skill) {
    levels[skill] = card.GetSkillStartingLevel(static_cast<Skill>(skill));
  }
  return levels;
}

// Adds one level to a random skill. Skills that suit the card's archetype are more likely.
void AssignPoint(const MetaDataStorageIdlePlayers& card,
                 const MetaDataStorageIdlePlayerArchetypes& weights, engine::Random& random,
                 SkillLevels& levels) {
  const float roll = random.GetValue();
  float sum = 0;
  std::size_t drawn = 0;
  for (; drawn < levels.size(); ++drawn) {
    sum += weights.GetSkillWeight(static_cast<Skill>(drawn));
    if (roll <= sum) {
      break;
    }
  }
  if (drawn == levels.size()) {
    return;
  }
  const auto hasRoom = [&](std::size_t skill) {
    return levels[skill] <
           card.GetSkillStartingLevel(static_cast<Skill>(skill)) + maxLevelsAboveStart;
  };
  if (!hasRoom(drawn)) {
    drawn = 0;
    while (drawn < levels.size() && !hasRoom(drawn)) {
      ++drawn;
    }
  }
  if (drawn < levels.size()) {
    ++levels[drawn];
  }
}

int GetTotal(const std::vector<SkillLevels>& team) {
  int total = 0;
  for (const SkillLevels& levels : team) {
    total = std::accumulate(levels.begin(), levels.end(), total);
  }
  return total;
}

// Returns the lowest power (sum of skill levels) to which Weaken may reduce an opponent's team. It
// is close to the power of a new player's first team.
int GetMinPower(const IdleGame& game) {
  std::vector<SkillLevels> team;
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    for (const PlayerIndex card : game.cards->GetAllPlayersOfRarity(rarity)) {
      if (const auto row = game.cards->GetPlayer(card); row->unlockedAtStart) {
        team.push_back(GetStartingLevels(*row));
      }
    }
  }
  return static_cast<int>((1 + game.tuning->GetGameGlobals()->oppPercentageBoost) *
                          static_cast<float>(GetTotal(team)));
}

// Lowers the levels so that they add up to `power`. Needed for teams that got better cards than
// intended because no others were available.
void Weaken(std::vector<SkillLevels>& team, int total, int power) {
  int oldSum = 0;
  int newSum = 0;
  for (SkillLevels& levels : team) {
    for (int& level : levels) {
      oldSum += level;
      level = oldSum * power / total - newSum;
      newSum += level;
    }
  }
}

}  // namespace

std::vector<SkillLevels> CalculateOpponentLevels(const IdleGame& game, const Opponent& opponent) {
  engine::Random random(GetSeed(opponent));
  std::vector<SkillLevels> team;
  for (const PlayerIndex card : opponent.cards) {
    team.push_back(GetStartingLevels(*game.cards->GetPlayer(card)));
  }
  const int total = GetTotal(team);
  if (const int power = std::max(opponent.power, GetMinPower(game)); power < total) {
    Weaken(team, total, power);
  }
  const int missing = opponent.power - total;
  const int count = static_cast<int>(team.size());
  const int shared =
      static_cast<int>(game.tuning->GetGameGlobals()->percentageEqualPointDistribution *
                       static_cast<float>(missing));
  for (int point = 0; point < missing && count > 0; ++point) {
    const auto receiver =
        static_cast<std::size_t>(point < shared ? point % count : random.Range(0, count));
    const auto card = game.cards->GetPlayer(opponent.cards[receiver]);
    AssignPoint(*card, *game.tuning->GetArchetypeData(card->playerArchetype), random,
                team[receiver]);
  }
  return team;
}

}  // namespace Game
