#pragma once

#include "game/stadium/fans/character.h"

namespace Game {

// A fan whom the stadium's camera follows. While the fan takes part in an activity, the camera
// zooms in.
class VIPCharacter final : public Character {
 public:
  static void Describe(engine::TypeBuilder<VIPCharacter>& type);

  void StartActivity(const engine::Ref<Activity>& activity) override;
  void FinishedActivity(const engine::Ref<Building>& building,
                        const engine::Ref<Activity>& activity) override;

  void OnStart() override;
  void OnDestroyed() override;

 private:
  void SetZoom(float width);

  float walkZoom_ = 15;
  float activityZoom_ = 7;
  float zoomDamping_ = 10;

  // The camera that follows this fan. Empty before OnStart.
  engine::Ref<IDragCameraController> camera_;
  float oldZoomDamping_ = 0;
};

}  // namespace Game
