#pragma once

#include <vector>

#include "framework/ui/data/adjust/ui_adjust_component.h"

namespace Brumbold::Ui::UiAdjust {

// Applies the adjusters in its scene, and again whenever the screen's orientation changes. Ignores
// adjusters on objects that are inactive when the controller is created.
class UiAdjustSceneController final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<UiAdjustSceneController>& type);

  static bool DeviceIsIPhoneX();

  void RefreshUiPositions();

  void OnCreated() override;
  void OnStart() override;
  void OnFrame() override;

  // The display type to assume instead of the device's own one. None means the device's own one.
  UiAdjustDisplayType forceAdjustType = UiAdjustDisplayType::None;

  // While set, the adjusters ignore changes of the screen's orientation.
  bool hasForcedScreenOrientation = false;

 private:
  engine::ScreenOrientation lastRecordedScreenOrientation_{};
  std::vector<engine::Ref<UiAdjustComponent>> cachedUiAdjustComponents_;
};

}  // namespace Brumbold::Ui::UiAdjust
