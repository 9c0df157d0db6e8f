#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class BuildingDataUI;
class CustomisationData;
class IdleGame;

// Texts about cards and ranks for menus, in the player's language.
std::string GetCardName(const IdleGame& game, PlayerIndex card);
std::string GetArchetypeTitle(const IdleGame& game, PlayerArchetype archetype);
std::string GetPowerUpTitle(const IdleGame& game, PowerUp powerUp);
std::string GetPowerUpDescription(const IdleGame& game, PowerUp powerUp);
std::string GetRankTitle(const IdleGame& game, Rank rank);
// Returns the rating at which the next rank begins. Empty for the last rank.
std::string GetNextRankRating(const IdleGame& game, Rank rank);
std::string GetSkillTitle(const IdleGame& game, Skill skill);
// Abbreviated, such as "1B".
std::string GetShortPositionName(const IdleGame& game, FieldPosition position);
// Returns the card's level, which is the sum of its skills' levels, such as "Lv. 12".
std::string GetCardLevelText(const IdleGame& game, PlayerIndex card);
// Returns the skill's level and the highest one that the card can reach, such as "3/8".
std::string GetSkillLevelText(const IdleGame& game, PlayerIndex card, Skill skill);

const BuildingDataUI& GetBuildingPictures(const IdleGame& game);
const CustomisationData& GetCustomisation(const IdleGame& game);

}  // namespace Game
