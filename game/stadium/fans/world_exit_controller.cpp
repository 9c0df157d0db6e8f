/*
 * Registers exits with the BuildingsController and leads fans out through them. Add sends a fan to
 * the ground near the exit and puts them on the list; OnFrame then watches the list, removes fans
 * who arrive and sends on those who stopped short. Remove takes a fan off the list again, which
 * Crowd::RecalculateExit uses before the fan looks for an exit anew.
 */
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
  // The cast gives an empty reference if the scene has another kind of controller. The exit is
  // then not registered.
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
  characters_.push_back(fan);
  fan->AddCollisionSphere();
  constexpr float searchRadius = 100;
  // The exit itself may not stand on walkable ground, so fans walk to the nearest point within 100
  // units.
  const std::optional<glm::vec3> ground =
      engine::GetService<engine::NavigationGround>().FindNearest(GetTransform()->GetPosition(),
                                                                 searchRadius);
  if (!ground) {
    return false;
  }
  fan->SetDestination(*ground, GetTransform()->GetRotation());
  return true;
}

bool DemoExitController::CanRemove(const FanReference& fan) const {
  return std::ranges::find(characters_, fan) != characters_.end();
}

bool DemoExitController::Remove(const FanReference& fan) {
  // False tells the caller that the fan wasn't on this exit's list, and the fan's destination
  // stays as it was.
  if (std::erase(characters_, fan) == 0) {
    return false;
  }
  // Stop the fan, who is still walking to this exit.
  const engine::Ref<engine::Transform>& place = fan->GetFanObject()->GetTransform();
  // The fan's own position becomes the destination, so there is nowhere left to walk.
  fan->SetDestination(place->GetPosition(), place->GetRotation());
  return true;
}

void DemoExitController::OnFrame() {
  constexpr float exitRadius = 2;
  const glm::vec3 position = GetTransform()->GetPosition();
  const auto isGone = [](const FanReference& fan) { return !fan; };
  // Drop destroyed fans first, because the checks below use each remaining reference.
  std::erase_if(characters_, isGone);
  const auto isAtExit = [&position](const FanReference& fan) {
    const glm::vec3 place = fan->GetFanObject()->GetTransform()->GetPosition();
    return glm::distance(place, position) <= exitRadius;
  };
  for (const FanReference& fan : characters_) {
    if (isAtExit(fan)) {
      // The fan isn't destroyed at once, so isAtExit can still check them below.
      fan->LeaveWorld();
    } else if (!fan->IsInPosition() && fan->GetHasReachedTheDestination()) {
      // The fan has stopped too early. Send them on.
      fan->SetDestination(position, GetTransform()->GetRotation());
    }
  }
  // Erase only after the loop, since erasing inside it would invalidate its iterators. The same
  // test as above finds the fans who have just left.
  std::erase_if(characters_, isAtExit);
}

}  // namespace Game
