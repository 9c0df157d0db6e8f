#pragma once

#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

namespace Game {

// What one level of an upgrade brings into view, and what makes way for it.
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

  bool Decorates(const std::string& upgradeId) const;
  // The first levels of the list are on, all others off. Where two share an object the later one
  // of those that are on decides.
  void Show(int level) const;
  // Brings every object to its first look, with each on for a moment on the way, so that it has
  // been created.
  void Prepare() const;

  // The upgrade's id, in any letter case.
  std::string objectId;
  // From level 1 on.
  std::vector<BuildingLevel> buildingLevels;
};

}  // namespace Game
