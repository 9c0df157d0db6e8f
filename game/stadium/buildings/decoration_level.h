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

// How a building shows the levels of one upgrade.
struct DecorationLevel {
  static void Describe(engine::TypeBuilder<DecorationLevel>& type);

  bool IsForUpgrade(const std::string& upgradeId) const;
  // Shows the first `level` levels and hides all others. If two of the shown levels share an
  // object, the later one decides.
  void Show(int level) const;
  // Shows each level for a moment and hides it again, so that all objects have been created.
  void Prepare() const;

  // The upgrade's ID. Upper and lower case make no difference.
  std::string objectId;
  // The first entry is for level 1.
  std::vector<BuildingLevel> buildingLevels;
};

}  // namespace Game
