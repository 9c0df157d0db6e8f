/*
 * Builds the texts and looks up the picture data that the card menus show. Each name, title or
 * description is found under a key made from an enumerator's name and a suffix, in the players'
 * sheet unless the caller passes another. Numbers such as levels and ratings are read from the
 * game's league and skills objects on each call. Nothing is cached here, so menus call these
 * functions again when they refresh.
 */
#include "game/menus/cards/card_texts.h"

#include "engine/text/text.h"
#include "game/club/league.h"
#include "game/club/skills.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/menus/base/game_menu_controller.h"

namespace Game {

namespace {

template <typename Enumeration>
std::string LocaliseEnumeration(const IdleGame& game, Enumeration value, const char* suffix,
                                const char* sheet = playersSheet) {
  // FieldPosition::Pitcher with "_short" is looked up as "Pitcher_short", so renaming an
  // enumerator also changes its key.
  return game.Localise(engine::GetEnumerationName(value) + suffix, sheet);
}

engine::Ref<GameMenuController> GetMenus(const IdleGame& game) {
  // The callers below dereference the result directly, so the scene must already have its menu
  // controller.
  return game.scene->GetGameMenuController().As<GameMenuController>();
}

}  // namespace

std::string GetCardName(const IdleGame& game, PlayerIndex card) {
  return LocaliseEnumeration(game, card, "_name");
}

std::string GetArchetypeTitle(const IdleGame& game, PlayerArchetype archetype) {
  return LocaliseEnumeration(game, archetype, "_archetype_title");
}

std::string GetPowerUpTitle(const IdleGame& game, PowerUp powerUp) {
  return LocaliseEnumeration(game, powerUp, "_skill");
}

std::string GetPowerUpDescription(const IdleGame& game, PowerUp powerUp) {
  return LocaliseEnumeration(game, powerUp, "_skill_description");
}

std::string GetRankTitle(const IdleGame& game, Rank rank) {
  return LocaliseEnumeration(game, rank, "_title", idleSheet);
}

std::string GetNextRankRating(const IdleGame& game, Rank rank) {
  const Rank next = game.league->GetNextRank(rank);
  // GetNextRank gives back the same rank when there is none above it, and the text is then empty.
  return next != rank ? std::to_string(game.league->GetPointsRequired(next)) : std::string();
}

std::string GetSkillTitle(const IdleGame& game, Skill skill) {
  return LocaliseEnumeration(game, skill, "_title", idleSheet);
}

std::string GetShortPositionName(const IdleGame& game, FieldPosition position) {
  return LocaliseEnumeration(game, position, "_short");
}

std::string GetCardLevelText(const IdleGame& game, PlayerIndex card) {
  // With the text "Lv. {0}" and level 12, this gives "Lv. 12".
  return engine::Replace(game.Localise("level_prefix", idleSheet), "{0}",
                         std::to_string(game.skills->GetPlayerLevel(card)));
}

std::string GetSkillLevelText(const IdleGame& game, PlayerIndex card, Skill skill) {
  const int level = game.skills->GetSkillLevel(card, skill);
  const int maximum = game.skills->GetMaximumUpgradeLevel(card, skill);
  return std::to_string(level) + "/" + std::to_string(maximum);
}

const BuildingDataUI& GetBuildingPictures(const IdleGame& game) {
  return *GetMenus(game)->GetBuildingPictures();
}

const CustomisationData& GetCustomisation(const IdleGame& game) {
  return *GetMenus(game)->GetCustomisation();
}

}  // namespace Game
