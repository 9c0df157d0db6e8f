#include "game/stadium/fans/stadium_movers.h"

#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Game {

void MoveToMultiple::Describe(engine::TypeBuilder<MoveToMultiple>& type) {
  type.Base<engine::Component>();
  type.Member("distanceThing", &MoveToMultiple::distanceThing_);
  type.Member("goals", &MoveToMultiple::goals_);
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
    currentGoal_ = (currentGoal_ + 1) % goals_.size();
    GoToGoal();
  }
}

void TrackRotate::Describe(engine::TypeBuilder<TrackRotate>& type) {
  type.Base<engine::Component>();
  type.Member("lookAtObject", &TrackRotate::lookAtObject_);
  type.Member("followObject", &TrackRotate::followObject_);
  type.Member("speed", &TrackRotate::speed_);
}
ENGINE_REGISTER_TYPE(TrackRotate);

void TrackRotate::OnEnabled() {
  rotation_ = 0;
  if (followObject_) {
    followObject_->GetTransform()->SetLocalRotation(engine::noRotation);
  }
}

void TrackRotate::OnFrame() {
  if (!lookAtObject_ || !followObject_) {
    return;
  }
  const float step = speed_ * engine::GetService<engine::FrameTime>().deltaTime;
  const glm::quat turn = engine::AngleAxis(step, engine::upAxis);
  const glm::vec3 centre = lookAtObject_->GetTransform()->GetPosition();
  const engine::Ref<engine::Transform>& moved = followObject_->GetTransform();
  moved->SetPosition(centre + turn * (moved->GetPosition() - centre));
  moved->SetRotation(turn * moved->GetRotation());
  rotation_ += step;
}

ENGINE_REGISTER_TYPE(NavmeshRoot);

}  // namespace Game
