#pragma once

#include <string>
#include <unordered_set>
#include <vector>

#include "engine/pictures/material.h"
#include "game/stadium/buildings/building.h"

namespace Game {

// A stand for spectators. The more seats the player buys, the more each match pays, and the more
// people sit there.
class Stands final : public Building {
 public:
  // The people and other objects that belong to one seat upgrade, whose ID is objectId. They appear
  // step by step as the player buys more seats.
  struct CrowdLevel {
    static void Describe(engine::TypeBuilder<CrowdLevel>& type);

    std::string objectId;
    std::vector<engine::Ref<engine::SceneObject>> crowdLevels;
    std::vector<int> seats;

    // Returns how many seats the player must have before crowdLevels[index] appears. This is
    // seats[index] or, if that list is too short, index + 1.
    int GetSeats(std::size_t index) const;
  };

  static void Describe(engine::TypeBuilder<Stands>& type);

  void RefreshMetadata() override;
  void SetLevels() override;
  void ResetQueuesAndActivities() override;

  // Shows the people for new seats. When an upgrade reaches its first level, call RefreshMetadata
  // instead, because this level adds a whole block of seats.
  void RefreshCrowdMeta();
  // Makes the people jump now and then, or sit still.
  void SetCrowds(bool jump);

 private:
  // Makes the crowds available for which each upgrade has added enough seats.
  void SetCrowdLevels();
  void MakeCrowdsAvailable(const CrowdLevel& level, int seats);
  void RefreshCrowds();
  void MakeCrowdAvailable(const engine::Ref<engine::SceneObject>& crowd);

  std::vector<CrowdLevel> crowds_;

  // The objects in `crowds_` for which the player has bought enough seats. Only cleared when the
  // buildings are reset.
  std::unordered_set<engine::Ref<engine::SceneObject>> availableCrowds_;
  // SetCrowds changes these materials to make the people jump. Many people share one material, so
  // that they are drawn together.
  std::unordered_set<engine::Ref<engine::Material>> crowdMaterials_;
};

}  // namespace Game
