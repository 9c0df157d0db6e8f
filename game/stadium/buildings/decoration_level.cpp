#include "game/stadium/buildings/decoration_level.h"

#include <algorithm>
#include <unordered_map>

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/scene/upgrade_particle_helper.h"

namespace Game {

namespace {

void SetAllActive(const std::vector<engine::Ref<engine::SceneObject>>& objects, bool active) {
  for (const engine::Ref<engine::SceneObject>& object : objects) {
    if (object) {
      object->SetActive(active);
    }
  }
}

}  // namespace

void BuildingLevel::Describe(engine::TypeBuilder<BuildingLevel>& type) {
  ENGINE_MEMBERS(BuildingLevel, enableList, disableList);
}

void BuildingLevel::Activate() const {
  SetAllActive(enableList, true);
  SetAllActive(disableList, false);
}

void BuildingLevel::Deactivate() const {
  SetAllActive(disableList, true);
  SetAllActive(enableList, false);
}

void BuildingLevel::PlayUpgradeParticle() const {
  for (const engine::Ref<engine::SceneObject>& object : enableList) {
    if (object) {
      for (const auto& particles :
           object->GetComponentsInChildren<Brumbold::UpgradeParticleHelper>()) {
        particles->Play();
      }
    }
  }
}

void DecorationLevel::Describe(engine::TypeBuilder<DecorationLevel>& type) {
  ENGINE_MEMBERS(DecorationLevel, objectId, buildingLevels);
}

bool DecorationLevel::IsForUpgrade(const std::string& upgradeId) const {
  return engine::ToLower(objectId) == upgradeId;
}

void DecorationLevel::Show(int level) const {
  // Find out the final state of each object first. Changing an object back and forth would restart
  // its animations.
  std::unordered_map<engine::Ref<engine::SceneObject>, bool> activeStates;
  const auto set = [&activeStates](const std::vector<engine::Ref<engine::SceneObject>>& objects,
                                   bool active) {
    for (const engine::Ref<engine::SceneObject>& object : objects) {
      activeStates[object] = active;
    }
  };
  // Undo all levels. Start with the highest one, because it may have hidden what a lower one shows.
  for (std::size_t index = buildingLevels.size(); index > 0; --index) {
    set(buildingLevels[index - 1].disableList, true);
    set(buildingLevels[index - 1].enableList, false);
  }
  // Apply the levels that have been reached.
  const std::size_t count =
      std::min(static_cast<std::size_t>(std::max(level, 0)), buildingLevels.size());
  for (std::size_t index = 0; index < count; ++index) {
    set(buildingLevels[index].enableList, true);
    set(buildingLevels[index].disableList, false);
  }
  for (const auto& [object, active] : activeStates) {
    if (object && object->IsActiveSelf() != active) {
      object->SetActive(active);
    }
  }
}

void DecorationLevel::Prepare() const {
  // Activate all levels first. Otherwise, objects that several levels share would be activated again
  // for each level.
  for (const BuildingLevel& level : buildingLevels) {
    level.Activate();
  }
  for (const BuildingLevel& level : buildingLevels) {
    level.Deactivate();
  }
}

}  // namespace Game
