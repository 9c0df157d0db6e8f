#pragma once

#include "engine/scene/scene_object.h"
#include "game/idle/scene_controllers.h"

namespace Game {

// All fans. They are below one object, "Characters", which is created when it is first needed.
class Crowd final : public Visitors {
 public:
  // The first call replaces the Visitors service with a Crowd. Code that can't include this header
  // uses that service.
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
