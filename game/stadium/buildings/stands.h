#pragma once

#include <string>
#include <unordered_set>
#include <vector>

#include "engine/pictures/material.h"
#include "game/stadium/buildings/building.h"

namespace Game {

// A stand. Its seats decide what a match pays, and each of them brings someone to sit there, as far
// as there is room.
class Stands final : public Building {
 public:
  // Who comes with the seats of one upgrade, one after the other.
  struct CrowdLevel {
    static void Describe(engine::TypeBuilder<CrowdLevel>& type);

    std::string objectId;
    std::vector<engine::Ref<engine::SceneObject>> crowdLevels;
    std::vector<int> seats;

    // How many bring the crowd of this place in the list: one more than the one before, unless the
    // data says it.
    int GetSeats(std::size_t index) const;
  };

  static void Describe(engine::TypeBuilder<Stands>& type);

  void RefreshMetadata() override;
  void SetLevels() override;
  void ResetQueuesAndActivities() override;

  // After new seats in a block that is open already.
  void RefreshCrowdMeta();
  // The crowd looks at a match, or waits for one.
  void SetCrowds(bool show);

 private:
  void SetCrowdLevels();
  void RefreshCrowds();
  void Admit(const engine::Ref<engine::SceneObject>& crowd);

  std::vector<CrowdLevel> crowds_;

  // They stay until the buildings are reset.
  std::unordered_set<engine::Ref<engine::SceneObject>> availableCrowds_;
  // Crowds that share one are drawn together.
  std::unordered_set<engine::Ref<engine::Material>> crowdMaterials_;
};

}  // namespace Game
