#pragma once

#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

namespace Game {

// The objects that one level of an upgrade shows and hides.
struct BuildingLevel {
  static void Describe(engine::TypeBuilder<BuildingLevel>& type);

  void Activate() const;
  void Deactivate() const;
  void PlayUpgradeParticle() const;

  std::vector<engine::Ref<engine::SceneObject>> enableList;
  std::vector<engine::Ref<engine::SceneObject>> disableList;
};

// An upgrade that changes how a building looks, with the objects to show and hide at each of its
// levels.
struct DecorationLevel {
  static void Describe(engine::TypeBuilder<DecorationLevel>& type);

  bool IsForUpgrade(const std::string& upgradeId) const;
  // Shows the building as it looks at this level of the upgrade. Each level builds on the level
  // below it: it can add objects, and hide some.
  void Show(int level) const;
  // Activates the objects of all levels for a moment, so that their components are created now
  // instead of when the player buys the upgrade.
  void Prepare() const;

  // The upgrade's ID. Case-insensitive.
  std::string objectId;
  // The first entry is for level 1.
  std::vector<BuildingLevel> buildingLevels;
};

}  // namespace Game
