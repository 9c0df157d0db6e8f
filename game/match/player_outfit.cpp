/*
 * Dresses a team member in the team's uniform, and passes each piece through Show, which skips
 * missing ones and those already in the wanted state.
 */
#include "game/match/player_outfit.h"

#include "engine/type/type_builder.h"
#include "engine/world/renderer.h"

namespace Game {

void PlayerOutfit::Describe(engine::TypeBuilder<PlayerOutfit>& type) {
  ENGINE_MEMBERS(PlayerOutfit, batterHat, fielderCap, catcherCap, bat, glove, shirt,
                 uniformChanges);
}

void PlayerOutfit::SetUniform(const engine::Ref<engine::Mesh>& shirtMesh,
                              const engine::Ref<engine::Material>& material) const {
  shirt->mesh = shirtMesh;
  for (const engine::Ref<engine::Renderer>& renderer : uniformChanges) {
    renderer->SetMaterial(material);
  }
}

void PlayerOutfit::Update(bool isFielding, bool isCatcher) const {
  Show(glove, isFielding);
  // isCatcher only counts while fielding. With isFielding false and isCatcher true, batterHat and
  // bat are shown, and both caps are hidden.
  Show(fielderCap, isFielding && !isCatcher);
  Show(catcherCap, isFielding && isCatcher);
  Show(batterHat, !isFielding);
  Show(bat, !isFielding);
}

}  // namespace Game
