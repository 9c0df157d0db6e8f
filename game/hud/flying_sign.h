#pragma once

#include "engine/ui/graphic.h"
#include "framework/ui/binding/layout/ui_transform_populators.h"

namespace Game {

// The sign of a currency on its way to the counter. Once it has landed, it is not seen any more.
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
