#pragma once

#include <vector>

#include "framework/ui/data/adjust/ui_adjust_component.h"

namespace Brumbold::Ui::UiAdjust {

// On screens with a notch, applies all UiAdjustComponents in its scene, and applies them again
// whenever the screen's orientation changes. Ignores components whose objects are inactive when the
// controller is created.
class UiAdjustSceneController final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<UiAdjustSceneController>& type);

  static bool DeviceIsIPhoneX();

  void RefreshUiPositions();

  void OnCreated() override;
  void OnStart() override;
  void OnFrame() override;

  // If not None, the scene is adjusted to this display type instead of the device's own one.
  UiAdjustDisplayType forceAdjustType = UiAdjustDisplayType::None;

  // Whether to ignore changes of the screen's orientation.
  bool hasForcedScreenOrientation = false;

 private:
  engine::ScreenOrientation lastRecordedScreenOrientation_{};
  std::vector<engine::Ref<UiAdjustComponent>> cachedUiAdjustComponents_;
};

}  // namespace Brumbold::Ui::UiAdjust
