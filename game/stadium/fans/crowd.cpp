#include "game/stadium/fans/crowd.h"

#include <memory>
#include <utility>

#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "game/stadium/fans/character.h"

namespace Game {

Crowd& Crowd::Get() {
  if (auto* const crowd = dynamic_cast<Crowd*>(&engine::GetService<Visitors>())) {
    return *crowd;
  }
  // The service is still the base class, which can't manage fans. Replace it.
  auto crowd = std::make_unique<Crowd>();
  crowd->maximum = engine::GetService<Visitors>().maximum;
  return static_cast<Crowd&>(engine::Services::Current().Replace<Visitors>(std::move(crowd)));
}

engine::Ref<engine::SceneObject> Crowd::GetRoot() {
  if (!root_) {
    root_ = engine::GetService<engine::Scenes>().CreateObject("Characters");
  }
  return root_;
}

void Crowd::Shutdown() {
  engine::Destroy(root_);
  root_ = nullptr;
}

void Crowd::RefreshWalkSpeeds() {
  // Search all scenes instead of root_, because a fan who takes part in an activity is a child of
  // the activity's object.
  for (const engine::Ref<Character>& fan :
       engine::GetService<engine::Scenes>().FindComponents<Character>()) {
    const bool visitsBuilding = static_cast<bool>(fan->GetTargetQueue());
    if (!visitsBuilding) {
      // This also applies the current speed upgrade for all fans.
      fan->SetAgentSpeedMultiplier(1);
    }
  }
}

void Crowd::RecalculateExit() {
  if (!root_) {
    return;
  }
  for (const engine::Ref<Character>& fan : root_->GetComponentsInChildren<Character>()) {
    if (fan->GetCurrentState() == Character::State::ExitingWorld && fan->GetTargetExit() &&
        fan->GetTargetExit()->Remove(fan)) {
      fan->SetTargetExit(nullptr);
      fan->JoinWorldExit();
    }
  }
}

}  // namespace Game
