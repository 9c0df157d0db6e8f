#include "game/match/player_outfit.h"

#include "engine/animation/animator.h"
#include "engine/type/type_builder.h"
#include "engine/world/renderer.h"
#include "game/match/player.h"
#include "game/match/player_parameters.h"
#include "game/match/team_manager.h"

namespace Game {

void PlayerOutfit::Describe(engine::TypeBuilder<PlayerOutfit>& type) {
  ENGINE_MEMBERS(PlayerOutfit, batterHat, fielderCap, catcherCap, bat, glove, uniformChanges);
}

void PlayerOutfit::SetTeamColours(const engine::Ref<engine::Material>& material) const {
  for (const engine::Ref<engine::Renderer>& renderer : uniformChanges) {
    renderer->SetMaterial(material);
  }
}

void PlayerOutfit::Update(const Player& player) const {
  engine::Animator& animator = player.GetAnimator();
  const bool fielding = player.GetTeam().IsFielding();
  const bool isCatcher = player.GetFieldPosition() == FieldPosition::Catcher;
  Show(glove, fielding);
  Show(fielderCap, fielding && !isCatcher);
  Show(catcherCap, fielding && isCatcher);
  Show(batterHat, !fielding);
  Show(bat, !fielding);
  // Clear the poses and triggers that are left from the last half-inning.
  if (fielding) {
    animator.ResetTrigger(PlayerParameter::releaseBall);
  } else {
    animator.SetBool(PlayerParameter::catcher, false);
    animator.ResetTrigger(PlayerParameter::batHit);
    animator.ResetTrigger(PlayerParameter::batMiss);
  }
}

}  // namespace Game
