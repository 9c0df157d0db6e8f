#pragma once

#include <vector>

#include "framework/ui/data/adjust/ui_adjust_component.h"

namespace Brumbold::Ui::UiAdjust {

// Applies the adjusters of its scene: those on objects that are active when it is created. They
// follow the turns of the screen.
class UiAdjustSceneController final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<UiAdjustSceneController>& type);

  static bool DeviceIsIPhoneX();

  void RefreshUiPositions();

  void OnCreated() override;
  void OnStart() override;
  void OnFrame() override;

  // None: as the device is.
  UiAdjustDisplayType forceAdjustType = UiAdjustDisplayType::None;

  // The adjusters don't follow the turns of the screen while it is set.
  bool hasForcedScreenOrientation = false;

 private:
  engine::ScreenOrientation lastRecordedScreenOrientation_{};
  std::vector<engine::Ref<UiAdjustComponent>> cachedUiAdjustComponents_;
};

}  // namespace Brumbold::Ui::UiAdjust
