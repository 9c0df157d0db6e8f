#pragma once

#include "engine/ui/graphic.h"
#include "framework/ui/binding/layout/ui_transform_populators.h"

namespace Game {

// A currency icon that flies to the player's balance on the main screen. It is hidden once it has
// arrived.
class FlyingSign final : public Brumbold::Ui::UiTransformPopulator {
 public:
  ENGINE_BASES(FlyingSign, Brumbold::Ui::UiTransformPopulator);

 protected:
  bool Setup() override;
  void RefreshTransform() override;

 private:
  engine::Ref<engine::Graphic> graphic_;
};

}  // namespace Game
