/*
 * Passes events of the animation clips on to the player's hands and pitching, so that the ball
 * moves at the right moment of the animation. The clips reach the methods by the names registered
 * in Describe.
 */
#include "game/match/player_animation_helper.h"

#include "engine/type/type_builder.h"
#include "game/match/player.h"

namespace Game {

void PlayerAnimationHelper::Describe(engine::TypeBuilder<PlayerAnimationHelper>& type) {
  type.Base<engine::Component>();
  type.Method("Pitch", &PlayerAnimationHelper::Pitch);
  type.Method("TriggerBatter", &PlayerAnimationHelper::TriggerBatter);
  type.Method("Throw", &PlayerAnimationHelper::Throw);
  type.Method("EndThrow", &PlayerAnimationHelper::EndThrow);
  type.Method("BallSwitchHands", &PlayerAnimationHelper::BallSwitchHands);
}
ENGINE_REGISTER_TYPE(PlayerAnimationHelper);

Player& PlayerAnimationHelper::GetPlayer() {
  if (!player_) {
    // Looked up at the first event and then kept. There must be a Player above this object in the
    // hierarchy.
    player_ = GetSceneObject()->GetComponentInParent<Player>();
  }
  return *player_;
}

void PlayerAnimationHelper::Pitch() {
  // This also ends the throw, so a pitch doesn't depend on the EndThrow event.
  GetPlayer().pitching.ReleasePitchedBall();
}

void PlayerAnimationHelper::TriggerBatter() {
  GetPlayer().pitching.ThrowPitchEvent();
}

void PlayerAnimationHelper::Throw() {
  GetPlayer().hands.ReleaseThrownBall();
}

void PlayerAnimationHelper::EndThrow() {
  GetPlayer().hands.EndThrow();
}

void PlayerAnimationHelper::BallSwitchHands() {
  GetPlayer().hands.SwitchCaughtHands();
}

}  // namespace Game
