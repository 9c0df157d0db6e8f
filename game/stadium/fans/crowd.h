#pragma once

#include "engine/scene/scene_object.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// Manages all fans. Their objects are children of the object "Characters", which is created when it
// is first needed.
class Crowd final : public Visitors {
 public:
  // Returns the Visitors service, and replaces it with a Crowd at the first call. Code that can't
  // include this header uses the Visitors service directly.
  static Crowd& Get();

  int GetNumberOfActiveCharacters() const override { return activeCharacters_; }
  void Shutdown() override;
  void RefreshWalkSpeeds() override;
  // Makes fans who are leaving choose their exit again.
  void RecalculateExit();

  engine::Ref<engine::SceneObject> GetRoot();
  void AddToCount(int change) { activeCharacters_ += change; }

 private:
  engine::Ref<engine::SceneObject> root_;
  int activeCharacters_ = 0;
};

}  // namespace Game
