#pragma once

#include "engine/world/renderer.h"
#include "game/stadium/buildings/building.h"

namespace Game {

// The house where the player trains the team. Its board shows the skill points, which the player
// gets over time.
class TrainingBuilding final : public Building {
 public:
  static void Describe(engine::TypeBuilder<TrainingBuilding>& type);

  void Setup(const engine::Ref<BuildingsController>& controller) override;
  void RefreshMetadata() override;

 private:
  void ShowSkillPoints();

  engine::Ref<engine::TextRenderer> skillPoints_;

  engine::Subscription skillPointChanges_;
};

}  // namespace Game
