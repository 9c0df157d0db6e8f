/*
 * Decides which groups of spectators a stand shows and whether they jump. The seat total of each
 * upgrade determines which groups become available; SetCrowdLevels collects these along with their
 * materials, and RefreshCrowds then switches the scene objects on or off to match. The order
 * matters: SetCrowdLevels has to run before RefreshCrowds, as in RefreshCrowdMeta, or new groups
 * stay hidden.
 */
#include "game/stadium/buildings/stands.h"

#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "engine/world/renderer.h"
#include "game/economy/area_values.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"

namespace Game {

void Stands::CrowdLevel::Describe(engine::TypeBuilder<CrowdLevel>& type) {
  ENGINE_MEMBERS(CrowdLevel, objectId, crowdLevels, seats);
}

int Stands::CrowdLevel::GetSeats(std::size_t index) const {
  // With seats {5, 20}, index 1 needs 20 seats, while index 2 is past the end of the list and
  // needs 3.
  return index < seats.size() ? seats[index] : static_cast<int>(index) + 1;
}

void Stands::Describe(engine::TypeBuilder<Stands>& type) {
  type.Base<Building>();
  ENGINE_MEMBERS(Stands, crowds_);
}
ENGINE_REGISTER_TYPE(Stands);

void Stands::RefreshMetadata() {
  Building::RefreshMetadata();
  RefreshCrowds();
}

void Stands::SetLevels() {
  Building::SetLevels();
  SetCrowdLevels();
}

void Stands::ResetQueuesAndActivities() {
  Building::ResetQueuesAndActivities();
  availableCrowds_.clear();
}

void Stands::RefreshCrowdMeta() {
  SetCrowdLevels();
  RefreshCrowds();
}

void Stands::SetCrowdLevels() {
  for (const std::string& upgradeId : GetUpgrades()) {
    const int seats = engine::SaturatingCast<int>(
        GetGame().areaValues->GetUpgradeTotalMisc(GetAreaId(), upgradeId));
    for (const CrowdLevel& level : crowds_) {
      // Letter case is ignored, so the objectId in the data may differ in case from the upgrade's
      // ID.
      if (engine::ToLower(level.objectId) == engine::ToLower(upgradeId)) {
        MakeCrowdsAvailable(level, seats);
      }
    }
  }
}

void Stands::MakeCrowdsAvailable(const CrowdLevel& level, int seats) {
  for (std::size_t index = 0; index < level.crowdLevels.size(); ++index) {
    if (level.GetSeats(index) <= seats) {
      MakeCrowdAvailable(level.crowdLevels[index]);
    }
  }
}

void Stands::MakeCrowdAvailable(const engine::Ref<engine::SceneObject>& crowd) {
  // The insertion fails for a crowd that is already available, so its renderer is looked up just
  // once, however often the levels are set.
  if (!crowd || !availableCrowds_.insert(crowd).second) {
    return;
  }
  // The search includes inactive objects because a new crowd may still be hidden. RefreshCrowds
  // activates it later.
  const auto renderer = crowd->GetComponentInChildren<engine::Renderer>(engine::Inactive::Include);
  // Only people have this shader. Other objects that come with the seats don't jump.
  if (!renderer || !renderer->GetMaterial() || renderer->GetMaterial()->GetShader() != "crowd") {
    return;
  }
  // Don't copy the material. SetCrowds changes it to make all crowds jump at the same time.
  crowdMaterials_.insert(renderer->GetMaterial());
}

void Stands::RefreshCrowds() {
  for (const CrowdLevel& level : crowds_) {
    for (const engine::Ref<engine::SceneObject>& crowd : level.crowdLevels) {
      if (crowd) {
        crowd->SetActive(availableCrowds_.contains(crowd));
      }
    }
  }
  // Crowds can be added during a match, so their materials must be given the current state here.
  const engine::Ref<IFieldManager>& field = GetGame().scene->GetFieldManager();
  SetCrowds(field && field->IsInGame());
}

void Stands::SetCrowds(bool jump) {
  // The shader "crowd" reads the height of the jumps from the vector's first component.
  const glm::vec4 jumps(jump ? 0.5f : 0, 0, 0, 0);
  for (const engine::Ref<engine::Material>& material : crowdMaterials_) {
    if (material) {
      material->SetVector("_texture", jumps);
    }
  }
}

}  // namespace Game
