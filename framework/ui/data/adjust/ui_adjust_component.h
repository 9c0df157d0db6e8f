#pragma once

#include "engine/platform/screen.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/engine_behaviour.h"

namespace Brumbold::Ui::UiAdjust {

enum class UiAdjustDisplayType { None = 0, iPhoneX = 1 };
ENGINE_ENUMERATION(UiAdjustDisplayType, None, iPhoneX);

// Adapts its object to a type of display and to the screen's orientation.
class UiAdjustComponent : public EngineBehaviour {
 public:
  ENGINE_BASES(UiAdjustComponent, EngineBehaviour);

  virtual void AdjustUi(UiAdjustDisplayType adjustType,
                        engine::ScreenOrientation screenOrientation) = 0;
};

}  // namespace Brumbold::Ui::UiAdjust
