/*
 * Collects the adjusters of a scene once and runs them for the display type in use. OnCreated
 * fills the list, OnStart makes the first adjustment, and OnFrame repeats it when the orientation
 * differs from the recorded one.
 */
#include "framework/ui/data/adjust/ui_adjust_scene_controller.h"

#include "engine/base/services.h"
#include "engine/scene/scene.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/device/device_helper.h"

namespace Brumbold::Ui::UiAdjust {

namespace {

engine::ScreenOrientation GetScreenOrientation() {
  return engine::GetService<engine::Screen>().orientation;
}

}  // namespace

void UiAdjustSceneController::Describe(engine::TypeBuilder<UiAdjustSceneController>& type) {
  type.Base<EngineBehaviour>();
  ENGINE_MEMBERS(UiAdjustSceneController, forceAdjustType);
}

ENGINE_REGISTER_TYPE(UiAdjustSceneController);

bool UiAdjustSceneController::DeviceIsIPhoneX() {
  return Helper::DeviceHelper::isIPhoneX;
}

void UiAdjustSceneController::RefreshUiPositions() {
  UiAdjustDisplayType adjustType = forceAdjustType;
  // A forced type takes precedence, so the device is only checked if there is none.
  if (adjustType == UiAdjustDisplayType::None) {
    if (!DeviceIsIPhoneX()) {
      // No other device needs adjustments.
      return;
    }
    adjustType = UiAdjustDisplayType::iPhoneX;
  }
  for (const engine::Ref<UiAdjustComponent>& adjuster : cachedUiAdjustComponents_) {
    // The list isn't updated after OnCreated, so each reference is tested before use.
    if (adjuster) {
      adjuster->AdjustUi(adjustType, GetScreenOrientation());
    }
  }
}

void UiAdjustSceneController::OnCreated() {
  EngineBehaviour::OnCreated();
  // Without this, the first OnFrame could see a change and repeat the adjustment made in OnStart.
  lastRecordedScreenOrientation_ = GetScreenOrientation();
  for (const engine::Ref<engine::SceneObject>& root :
       GetSceneObject()->GetScene()->GetRootObjects()) {
    for (const auto& adjuster : root->GetComponentsInChildren<UiAdjustComponent>()) {
      cachedUiAdjustComponents_.push_back(adjuster);
    }
  }
}

void UiAdjustSceneController::OnStart() {
  EngineBehaviour::OnStart();
  // AdjustUi restores values that the adjusters record in their own OnCreated, so the first
  // refresh waits until OnStart.
  RefreshUiPositions();
}

void UiAdjustSceneController::OnFrame() {
  // The recorded orientation stays as it is while the flag is set. A change in that time is
  // therefore applied once the flag is cleared, if the orientation still differs.
  if (!hasForcedScreenOrientation && GetScreenOrientation() != lastRecordedScreenOrientation_) {
    RefreshUiPositions();
    lastRecordedScreenOrientation_ = GetScreenOrientation();
  }
}

}  // namespace Brumbold::Ui::UiAdjust
