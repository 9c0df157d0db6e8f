#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class BuildingDataUI;
class CustomisationData;
class IdleGame;

// What menus write and show of cards and ranks, in the player's language.
std::string GetCardName(const IdleGame& game, PlayerIndex card);
std::string GetArchetypeTitle(const IdleGame& game, PlayerArchetype archetype);
std::string GetPowerUpTitle(const IdleGame& game, PowerUp powerUp);
std::string GetPowerUpDescription(const IdleGame& game, PowerUp powerUp);
std::string GetRankTitle(const IdleGame& game, Rank rank);
// The rating at which the next rank begins; nothing for the last one.
std::string GetRankEnd(const IdleGame& game, Rank rank);
std::string GetSkillTitle(const IdleGame& game, Skill skill);
// A few letters.
std::string GetPositionName(const IdleGame& game, FieldPosition position);
// "Lv. 12".
std::string GetLevelText(const IdleGame& game, int level);
// All levels together that the player has reached with the card.
std::string GetCardLevelText(const IdleGame& game, PlayerIndex card);

const BuildingDataUI& GetBuildingPictures(const IdleGame& game);
const CustomisationData& GetCustomisation(const IdleGame& game);

}  // namespace Game
