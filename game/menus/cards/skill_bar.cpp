/*
 * Draws a skill's progress and its limit as two separate fills.
 */
#include "game/menus/cards/skill_bar.h"

#include <algorithm>

#include "engine/type/type_builder.h"

namespace Game {

void SkillBar::Describe(engine::TypeBuilder<SkillBar>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(SkillBar, limit_, progress_);
}
ENGINE_REGISTER_TYPE(SkillBar);

void SkillBar::Show(float limit, float progress) const {
  // Fills range from 0 to 1, so 1.2 is shown as a full bar.
  limit_->progress = std::clamp(limit, 0.0f, 1.0f);
  progress_->progress = std::clamp(progress, 0.0f, 1.0f);
}

}  // namespace Game
