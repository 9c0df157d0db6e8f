#include "game/match/opponent_levels.h"

#include <numeric>
#include <optional>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "game/club/cards.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/idle_game.h"

namespace Game {

namespace {

using SkillLevels = PlayerStats::SkillLevels;

constexpr int maxLevelsAboveStart = 15;

SkillLevels GetStartingLevels(const MetaDataStorageIdlePlayers& card) {
  SkillLevels levels{};
  for (std::size_t skill = 0; skill < levels.size(); ++skill) {
    levels[skill] = card.GetSkillStartingLevel(static_cast<Skill>(skill));
  }
  return levels;
}

// Returns the index of a random skill. The weights are the skills' chances, which add up to 1.
// Returns nothing if rounding errors make the sum smaller than the drawn number.
std::optional<std::size_t> DrawSkill(const MetaDataStorageIdlePlayerArchetypes& weights,
                                     engine::Random& random) {
  const float roll = random.GetValue();
  float sum = 0;
  for (std::size_t skill = 0; skill < PlayerStats::skillCount; ++skill) {
    sum += weights.GetSkillWeight(static_cast<Skill>(skill));
    if (roll <= sum) {
      return skill;
    }
  }
  return std::nullopt;
}

// Adds one level to a random skill, or to the first skill with room if the random one has reached
// its maximum. Skills that suit the card's archetype are more likely.
void AssignPoint(const MetaDataStorageIdlePlayers& card,
                 const MetaDataStorageIdlePlayerArchetypes& weights, engine::Random& random,
                 SkillLevels& levels) {
  const std::optional<std::size_t> drawn = DrawSkill(weights, random);
  if (!drawn) {
    return;
  }
  const auto hasRoom = [&](std::size_t skill) {
    return levels[skill] <
           card.GetSkillStartingLevel(static_cast<Skill>(skill)) + maxLevelsAboveStart;
  };
  if (hasRoom(*drawn)) {
    ++levels[*drawn];
    return;
  }
  for (std::size_t skill = 0; skill < levels.size(); ++skill) {
    if (hasRoom(skill)) {
      ++levels[skill];
      return;
    }
  }
}

int GetTotal(const std::vector<SkillLevels>& team) {
  int total = 0;
  for (const SkillLevels& levels : team) {
    total = std::accumulate(levels.begin(), levels.end(), total);
  }
  return total;
}

// Adds `points` levels to the team. The cards take turns to get the first ones, and random cards
// get the others.
void Strengthen(std::vector<SkillLevels>& team, int points, const IdleGame& game,
                const Opponent& opponent) {
  engine::Random& random = engine::GetService<engine::Random>();
  const int cardCount = static_cast<int>(team.size());
  const int sharedPoints = static_cast<int>(
      game.tuning->GetGameGlobals()->percentageEqualPointDistribution * static_cast<float>(points));
  for (int point = 0; point < points; ++point) {
    const int receiver = point < sharedPoints ? point % cardCount : random.Range(0, cardCount);
    const auto index = static_cast<std::size_t>(receiver);
    const auto card = game.cards->GetPlayer(opponent.cards[index]);
    AssignPoint(*card, *game.tuning->GetArchetypeData(card->playerArchetype), random, team[index]);
  }
}

}  // namespace

std::vector<SkillLevels> CalculateOpponentLevels(const IdleGame& game, const Opponent& opponent) {
  std::vector<SkillLevels> team;
  for (const PlayerIndex card : opponent.cards) {
    team.push_back(GetStartingLevels(*game.cards->GetPlayer(card)));
  }
  // A team whose cards are already better than intended keeps their starting levels.
  Strengthen(team, opponent.power - GetTotal(team), game, opponent);
  return team;
}

}  // namespace Game
