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

  // Replaces the device's own display type, unless this is None.
  UiAdjustDisplayType forceAdjustType = UiAdjustDisplayType::None;

  // While set, the adjusters ignore changes of the screen's orientation.
  bool hasForcedScreenOrientation = false;

 private:
  engine::ScreenOrientation lastRecordedScreenOrientation_{};
  std::vector<engine::Ref<UiAdjustComponent>> cachedUiAdjustComponents_;
};

}  // namespace Brumbold::Ui::UiAdjust
