/*
 * Sends an object's navigation agent round a list of goals: OnStart sets the first destination,
 * and OnFrame moves to the next goal when the agent is close enough. Also registers three small
 * components defined in the header.
 */
#include "game/stadium/fans/stadium_movers.h"

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Game {

void MoveToMultiple::Describe(engine::TypeBuilder<MoveToMultiple>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(MoveToMultiple, distanceThing_, goals_);
}
ENGINE_REGISTER_TYPE(MoveToMultiple);

void MoveToMultiple::OnStart() {
  agent_ = GetComponent<engine::NavigationAgent>();
  GoToGoal();
}

void MoveToMultiple::GoToGoal() {
  if (agent_ && !goals_.empty()) {
    agent_->SetDestination(goals_[currentGoal_]->GetPosition());
  }
}

void MoveToMultiple::OnFrame() {
  if (agent_ && !goals_.empty() && agent_->GetRemainingDistance() <= distanceThing_) {
    // After the last goal, the index returns to 0: with three goals, (2 + 1) % 3 = 0.
    currentGoal_ = (currentGoal_ + 1) % goals_.size();
    GoToGoal();
  }
}

ENGINE_REGISTER_TYPE(NavmeshRoot);
ENGINE_REGISTER_TYPE(CharacterClasses);
ENGINE_REGISTER_TYPE(WayOutPoint);

}  // namespace Game
