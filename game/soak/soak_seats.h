#pragma once

#include "engine/scene/component.h"
#include "game/idle/scene_controllers.h"

namespace Game::Soak {

// Replaces the stadium's buildings in tests that only play matches. Has seats, because the pay for
// a match depends on them.
class SoakSeats final : public engine::Component, public IBuildingsController {
 public:
  static void Describe(engine::TypeBuilder<SoakSeats>& type);

  std::vector<engine::Ref<IBuilding>> GetBuildings() const override { return {}; }
  std::vector<engine::Ref<IBuilding>> GetBuildings(DepartmentId) const override { return {}; }
  bool CanUnlock(DepartmentId) const override { return false; }
  engine::Ref<IBuilding> GetBuildingById(AreaId /*area*/) const override { return {}; }
  int TotalSeats() const override { return 400; }
  void ShowCrowds(bool /*show*/) override {}
  void RefreshData() override {}
  void ResetAllBuildings() override {}
  void RefreshBuiltBuildings() override {}
  void SaveState() override {}
  void SetConcessionADBoost(bool /*active*/) override {}
  engine::Ref<engine::Sprite> GetSpriteForPowerUp(PowerUp /*powerUp*/) const override { return {}; }
  engine::Ref<engine::Sprite> GetSpriteForRank(Rank /*rank*/) const override { return {}; }
  engine::Ref<engine::Sprite> GetPlayerFaceSprite(PlayerGender /*gender*/) const override {
    return {};
  }
};

}  // namespace Game::Soak
