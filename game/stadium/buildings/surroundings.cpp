/*
 * Swaps the meshes of the town whenever the world changes. OnStart finds the renderers that use a
 * mesh of the first town and stores each with the index of that mesh. ShowTown then gives them the
 * meshes with the same indices from another town. The search compares with the scene's own meshes,
 * so it has to come before the first swap.
 */
#include "game/stadium/buildings/surroundings.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "game/economy/worlds.h"
#include "game/idle/idle_game.h"

namespace Game {

void Surroundings::Town::Describe(engine::TypeBuilder<Town>& type) {
  ENGINE_MEMBERS(Town, meshes);
}

void Surroundings::Describe(engine::TypeBuilder<Surroundings>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Surroundings, towns_);
}
ENGINE_REGISTER_TYPE(Surroundings);

void Surroundings::OnStart() {
  const auto game = engine::GetService<engine::Scenes>().FindComponent<IdleGame>();
  if (!game || towns_.empty()) {
    return;
  }
  const std::vector<engine::Ref<engine::Mesh>>& firstTown = towns_.front().meshes;
  for (const auto& renderer :
       GetSceneObject()->GetComponentsInChildren<engine::MeshRenderer>(engine::Inactive::Include)) {
    const auto found = std::ranges::find(firstTown, renderer->mesh);
    if (found != firstTown.end()) {
      const auto meshIndex = static_cast<std::size_t>(found - firstTown.begin());
      replaceableMeshes_.push_back({renderer, meshIndex});
    }
  }
  ShowTown(game->worlds->GetWorld());
  worldChanges_ =
      game->worlds->WorldHasChanged().Subscribe([this](int, int world) { ShowTown(world); });
}

void Surroundings::ShowTown(int world) const {
  // Worlds without a town of their own show the last one.
  const int last = static_cast<int>(towns_.size()) - 1;
  // With three towns, world 1 shows the second, and world 5 is limited to index 2. OnStart returns
  // early if there are no towns, so `last` is at least 0.
  const Town& town = towns_[static_cast<std::size_t>(std::clamp(world, 0, last))];
  for (const ReplaceableMesh& place : replaceableMeshes_) {
    // If this town has a shorter list, the renderer keeps the mesh it has.
    if (place.renderer && place.meshIndex < town.meshes.size()) {
      place.renderer->mesh = town.meshes[place.meshIndex];
    }
  }
}

}  // namespace Game
