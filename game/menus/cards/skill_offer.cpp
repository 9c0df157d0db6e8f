#include "game/menus/cards/skill_offer.h"

#include <string>

#include "engine/type/type_builder.h"
#include "framework/ui/widgets/ui_text_format.h"
#include "game/club/skills.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/idle/idle_game.h"
#include "game/menus/base/text_sheets.h"
#include "game/menus/cards/card_texts.h"
#include "game/rules/building_data_ui.h"

namespace Game {

namespace {

constexpr char skillPointSprite[] = "<sprite index=12>";

}  // namespace

void SkillOffer::Describe(engine::TypeBuilder<SkillOffer>& type) {
  ENGINE_MEMBERS(SkillOffer, icon, title, level, cost, controller, buttonAnim);
}

bool SkillOffer::IsAffordable(const Skills& skills, PlayerIndex player, Skill skill) {
  // CanAffordUpgrade ignores the highest level that the card can reach.
  return skills.GetSkillLevel(player, skill) < skills.GetMaximumUpgradeLevel(player, skill) &&
         skills.CanAffordUpgrade(player, skill);
}

void SkillOffer::Show(const IdleGame& game, PlayerIndex player, Skill skill) const {
  icon->SetSprite(GetBuildingPictures(game).GetSpriteForSkill(skill));
  title->SetText(GetSkillTitle(game, skill));
  level->SetText(GetSkillLevelText(game, player, skill));

  const bool isMaxed = game.skills->IsUpgradeSkillMaxed(player, skill);
  if (isMaxed) {
    cost->SetText(game.Localise("max", idleSheet));
  } else {
    const int price = game.skills->GetSkillPointsUpgradeCost(player, skill, game.worlds->GetWorld(),
                                                             game.zones->GetZone());
    cost->SetText(skillPointSprite + Brumbold::Ui::UiTextFormat::ShortValue(price));
  }

  ShowBar(*game.skills, player, skill);
  buttonAnim->SetBool("max", isMaxed);
  buttonAnim->SetBool("buy", IsAffordable(*game.skills, player, skill));
}

void SkillOffer::ShowBar(const Skills& skills, PlayerIndex player, Skill skill) const {
  // From level 1 on, at least this fraction of the bar is filled.
  constexpr float barStart = 0.15f;
  const int level = skills.GetSkillLevel(player, skill);
  // A card may need more stars to reach the skill's highest level.
  const int cardMaximum = skills.GetMaximumUpgradeLevel(player, skill);
  const float highestLevel = static_cast<float>(skills.GetMaximumUpgradeLevel(skill));
  const float limit = static_cast<float>(cardMaximum) / highestLevel + barStart;
  const float progress = level >= 1 ? static_cast<float>(level) / highestLevel + barStart : 0;
  // If a sum exceeds 1, SkillBar shows a full bar.
  controller->Show(limit, progress);
}

}  // namespace Game
