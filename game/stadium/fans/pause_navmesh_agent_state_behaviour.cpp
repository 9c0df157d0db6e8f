/*
 * Sets the stop flag of a fan's navigation agent when their animator enters a state with this
 * behaviour.
 */
#include "game/stadium/fans/pause_navmesh_agent_state_behaviour.h"

#include "engine/type/type_builder.h"
#include "game/stadium/fans/character.h"

namespace Game {

void PauseNavmeshAgentStateBehaviour::Describe(
    engine::TypeBuilder<PauseNavmeshAgentStateBehaviour>& type) {
  type.Base<engine::AnimatorStateBehaviour>();
  ENGINE_MEMBERS(PauseNavmeshAgentStateBehaviour, pauseAgent_);
}
ENGINE_REGISTER_TYPE(PauseNavmeshAgentStateBehaviour);

void PauseNavmeshAgentStateBehaviour::OnStateEntered(engine::Animator& animator) const {
  const engine::Ref<Character> fan = animator.GetComponent<Character>();
  if (!fan) {
    return;
  }
  if (const auto agent = fan->GetComponent<engine::NavigationAgent>()) {
    // The flag is written in both cases, so a state with pauseAgent_ false also releases a visible
    // fan who was stopped before.
    agent->isStopped = pauseAgent_ || !fan->IsVisible();
  }
}

}  // namespace Game
