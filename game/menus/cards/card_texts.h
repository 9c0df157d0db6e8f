#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class BuildingDataUI;
class CustomisationData;
class IdleGameManager;

// What menus write and show of cards and ranks, in the player's language.
std::string GetCardName(const IdleGameManager& game, PlayerIndex card);
std::string GetArchetypeTitle(const IdleGameManager& game, PlayerArchetype archetype);
std::string GetPowerUpTitle(const IdleGameManager& game, PowerUp powerUp);
std::string GetPowerUpDescription(const IdleGameManager& game, PowerUp powerUp);
std::string GetRankTitle(const IdleGameManager& game, Rank rank);
std::string GetSkillTitle(const IdleGameManager& game, Skill skill);
// A few letters.
std::string GetPositionName(const IdleGameManager& game, FieldPosition position);
// "Lv. 12": all levels of its skills together.
std::string GetCardLevelText(const IdleGameManager& game, PlayerIndex card);

const BuildingDataUI& GetBuildingPictures(const IdleGameManager& game);
const CustomisationData& GetCustomisation(const IdleGameManager& game);

}  // namespace Game
