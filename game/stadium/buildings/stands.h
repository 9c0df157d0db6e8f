#pragma once

#include <string>
#include <unordered_set>
#include <vector>

#include "engine/pictures/material.h"
#include "game/stadium/buildings/building.h"

namespace Game {

// A stand. Its seats decide how much a match pays. More seats also bring more people to sit there,
// as far as there is room.
class Stands final : public Building {
 public:
  // The people and things that appear one after the other as the player buys seats with one
  // upgrade.
  struct CrowdLevel {
    static void Describe(engine::TypeBuilder<CrowdLevel>& type);

    std::string objectId;
    std::vector<engine::Ref<engine::SceneObject>> crowdLevels;
    std::vector<int> seats;

    // The number of seats from which crowdLevels[index] is shown: seats[index], or index + 1 if
    // there is no such entry.
    int GetSeats(std::size_t index) const;
  };

  static void Describe(engine::TypeBuilder<Stands>& type);

  void RefreshMetadata() override;
  void SetLevels() override;
  void ResetQueuesAndActivities() override;

  // Shows the people for new seats. If the seats open a new block, call RefreshMetadata instead.
  void RefreshCrowdMeta();
  // Makes the crowd jump, as during a match, or sit still.
  void SetCrowds(bool show);

 private:
  void SetCrowdLevels();
  void RefreshCrowds();
  void MakeCrowdAvailable(const engine::Ref<engine::SceneObject>& crowd);

  std::vector<CrowdLevel> crowds_;

  // Everything in `crowds_` that there are enough seats for. Only cleared when the buildings are
  // reset.
  std::unordered_set<engine::Ref<engine::SceneObject>> availableCrowds_;
  // Crowds with the same material are drawn together.
  std::unordered_set<engine::Ref<engine::Material>> crowdMaterials_;
};

}  // namespace Game
