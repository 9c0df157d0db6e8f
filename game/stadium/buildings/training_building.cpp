/*
 * Writes the skill points on the building's board, both when they change and when the building's
 * metadata is refreshed.
 */
#include "game/stadium/buildings/training_building.h"

#include "engine/type/type_builder.h"
#include "game/club/skill_points.h"
#include "game/idle/idle_game.h"

namespace Game {

void TrainingBuilding::Describe(engine::TypeBuilder<TrainingBuilding>& type) {
  type.Base<Building>();
  ENGINE_MEMBERS(TrainingBuilding, skillPoints_);
}
ENGINE_REGISTER_TYPE(TrainingBuilding);

void TrainingBuilding::Setup(const engine::Ref<BuildingsController>& controller) {
  Building::Setup(controller);
  // The numbers that come with the event aren't needed, because ShowSkillPoints fetches the
  // complete text itself.
  skillPointChanges_ = GetGame().skillPoints->SkillPointsHasChanged().Subscribe(
      [this](int, int) { ShowSkillPoints(); });
}

void TrainingBuilding::RefreshMetadata() {
  Building::RefreshMetadata();
  ShowSkillPoints();
}

void TrainingBuilding::ShowSkillPoints() {
  if (skillPoints_) {
    skillPoints_->text = GetGame().skillPoints->GetSkillPointsText();
  }
}

}  // namespace Game
