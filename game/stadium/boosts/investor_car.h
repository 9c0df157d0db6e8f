#pragma once

#include "engine/scene/layer_mask.h"
#include "game/stadium/boosts/rv_scene_object.h"

namespace Game {

// The investor, who drives up to the stadium and waits for a tap. They pay what the stadium earns
// in a certain time, which is set in the tuning data.
class InvestorCar final : public RVSceneObject {
 public:
  static void Describe(engine::TypeBuilder<InvestorCar>& type);

  void Activate() override;

  // Called by events of the animation clips.
  void EnableTap();
  void DisableTap();

 protected:
  double CalculateAmount() const override;

 private:
  engine::Ref<engine::SceneObject> tapCollider_;
  engine::LayerMask tapLayer_ = 0;
};

}  // namespace Game
