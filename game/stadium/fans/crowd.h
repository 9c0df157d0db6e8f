#pragma once

#include "engine/scene/scene_object.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// All fans: below one object, "Characters", that the first of them makes.
class Crowd final : public Visitors {
 public:
  // Puts the crowd in place of the service of the lower rooms.
  static Crowd& Get();

  int GetNumberOfActiveCharacters() const override { return activeCharacters_; }
  void Shutdown() override;
  void RefreshWalkSpeeds() override;
  // Fans on their way out choose their exit again.
  void RecalculateExit();

  engine::Ref<engine::SceneObject> GetRoot();
  void AddToCount(int change) { activeCharacters_ += change; }

 private:
  engine::Ref<engine::SceneObject> root_;
  int activeCharacters_ = 0;
};

}  // namespace Game
