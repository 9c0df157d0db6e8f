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
// A fraction of the skill's bar.
constexpr float barStart = 0.15f;

}  // namespace

void SkillOffer::Describe(engine::TypeBuilder<SkillOffer>& type) {
  ENGINE_MEMBERS(SkillOffer, icon, title, level, cost, controller, buttonAnim);
}

bool SkillOffer::IsAffordable(const Skills& skills, PlayerIndex player, Skill skill) {
  // Check IsUpgradeSkillMaxed, too, because CanAffordUpgrade ignores the skill's maximum level.
  return !skills.IsUpgradeSkillMaxed(player, skill) && skills.CanAffordUpgrade(player, skill);
}

void SkillOffer::Show(const IdleGame& game, PlayerIndex player, Skill skill) const {
  const int current = game.skills->GetSkillLevel(player, skill);
  const int cap = game.skills->GetMaximumUpgradeLevel(player, skill);
  icon->SetSprite(GetBuildingPictures(game).GetSpriteForSkill(skill));
  title->SetText(GetSkillTitle(game, skill));
  level->SetText(std::to_string(current) + "/" + std::to_string(cap));

  const bool isMaxed = game.skills->IsUpgradeSkillMaxed(player, skill);
  if (isMaxed) {
    cost->SetText(game.Localise("max", idleSheet));
  } else {
    const int price = game.skills->GetSkillPointsUpgradeCost(player, skill, game.worlds->GetWorld(),
                                                             game.zones->GetZone());
    cost->SetText(skillPointSprite + Brumbold::Ui::UiTextFormat::ShortValue(price));
  }

  // From level 1 on, at least barStart of the bar is filled. The sums may exceed 1. SkillBar shows
  // a full bar then.
  const float maxLevel = static_cast<float>(game.skills->GetMaximumUpgradeLevel(skill));
  const float limit = static_cast<float>(cap) / maxLevel + barStart;
  const float progress = static_cast<float>(current) / maxLevel + (current >= 1 ? barStart : 0);
  controller->Show(limit, progress);

  buttonAnim->SetBool("max", isMaxed);
  buttonAnim->SetBool("buy", IsAffordable(*game.skills, player, skill));
}

}  // namespace Game
