#include "game/stadium/fans/world_exit_controller.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/stadium/fans/character.h"

namespace Game {

ENGINE_REGISTER_TYPE(DemoExitController);

void WorldExitController::OnEnabled() {
  if (const auto buildings = GetGame()->scene->GetBuildingsController().As<BuildingsController>()) {
    buildings->AddWorldExitController(this);
  }
}

void WorldExitController::OnDisabled() {
  // When the scene closes, the game may already be gone.
  if (!GetGame()) {
    return;
  }
  if (const auto buildings = GetGame()->scene->GetBuildingsController().As<BuildingsController>()) {
    buildings->RemoveWorldSxitController(this);
  }
}

void DemoExitController::OnStart() {
  constexpr int exitLayer = 10;
  GetSceneObject()->SetLayer(exitLayer);
}

bool DemoExitController::Add(const FanReference& fan) {
  constexpr float searchRadius = 100;
  const std::optional<glm::vec3> ground =
      engine::GetService<engine::NavigationGround>().FindNearest(GetTransform()->GetPosition(),
                                                                 searchRadius);
  if (!ground) {
    return false;
  }
  characters_.push_back(fan);
  fan->AddCollisionSphere();
  fan->SetDestination(*ground, GetTransform()->GetRotation());
  return true;
}

bool DemoExitController::CanRemove(const FanReference& fan) const {
  return std::ranges::find(characters_, fan) != characters_.end();
}

bool DemoExitController::Remove(const FanReference& fan) {
  if (std::erase(characters_, fan) == 0) {
    return false;
  }
  const engine::Ref<engine::Transform>& place = fan->GetFanObject()->GetTransform();
  fan->SetDestination(place->GetPosition(), place->GetRotation());
  return true;
}

void DemoExitController::OnFrame() {
  constexpr float exitRadius = 2;
  const glm::vec3 position = GetTransform()->GetPosition();
  // Lead the fans to the exit, and remove those from the list who have left.
  std::erase_if(characters_, [&](const FanReference& fan) {
    if (!fan) {
      return true;
    }
    if (glm::distance(fan->GetFanObject()->GetTransform()->GetPosition(), position) <= exitRadius) {
      fan->LeaveWorld();
      return true;
    }
    // Send the fan on if they have stopped too early.
    if (!fan->IsInPosition() && fan->GetHasReachedTheDestination()) {
      fan->SetDestination(position, GetTransform()->GetRotation());
    }
    return false;
  });
}

}  // namespace Game
