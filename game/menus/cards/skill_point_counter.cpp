/*
 * Writes the economy's skill point text into a label. Nothing here watches the points, so a menu
 * has to call Refresh after they change.
 */
#include "game/menus/cards/skill_point_counter.h"

#include "engine/type/type_builder.h"
#include "game/club/idle_economy.h"
#include "game/club/skill_points.h"

namespace Game {

void SkillPointCounter::Describe(engine::TypeBuilder<SkillPointCounter>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(SkillPointCounter, amount_);
}
ENGINE_REGISTER_TYPE(SkillPointCounter);

void SkillPointCounter::Refresh(const IdleEconomy& game) const {
  amount_->SetText(game.skillPoints->GetSkillPointsText());
}

}  // namespace Game
