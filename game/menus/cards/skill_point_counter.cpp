#include "game/menus/cards/skill_point_counter.h"

#include "engine/type/type_builder.h"
#include "game/menus/base/game_menu.h"

namespace Game {

void SkillPointCounter::Describe(engine::TypeBuilder<SkillPointCounter>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(SkillPointCounter, amount_);
}
ENGINE_REGISTER_TYPE(SkillPointCounter);

void SkillPointCounter::Listen(const GameMenu& menu) {
  IdleGameManager& game = *menu.GetGameManager();
  amount_->SetText(std::to_string(game.GetSkillPoints()));
  changes_ = game.SkillPointsHasChanged().Subscribe(
      [this](int, int points) { amount_->SetText(std::to_string(points)); });
}

}  // namespace Game
