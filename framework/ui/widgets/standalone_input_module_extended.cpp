#include "framework/ui/widgets/standalone_input_module_extended.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/button.h"

namespace Brumbold::Ui {

using engine::TouchPhase;

ENGINE_REGISTER_TYPE(StandaloneInputModuleExtended);

void StandaloneInputModuleExtended::Process() {
  const engine::Input& input = engine::GetService<engine::Input>();
  // While the screen is touched, the mouse only follows the first finger.
  if (input.GetTouches().empty()) {
    if (const engine::PointerEventData* const mouse = FindPointer(engine::mousePointerId)) {
      if (input.WentDown(engine::InputButton::MouseLeft)) {
        OnTouchDown(*mouse);
      }
      if (input.WentUp(engine::InputButton::MouseLeft)) {
        OnTouchUp(*mouse);
      }
    }
  }
  for (const engine::Touch& touch : input.GetTouches()) {
    if (touch.phase == TouchPhase::Began) {
      OnTouchDown(UpdateTouch(touch));
    } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) {
      OnTouchUp(UpdateTouch(touch));
    }
  }
  StandaloneInputModule::Process();
}

StandaloneInputModuleExtended::TouchedObjectInfo
StandaloneInputModuleExtended::GetPressedObjectInfo(const engine::PointerEventData& data) {
  TouchedObjectInfo info{data.currentRaycast.object, nullptr};
  if (info.touchedObject) {
    if (const auto button = info.touchedObject->GetComponentInParent<engine::Button>()) {
      info.relatedPressableObject = button->GetSceneObject();
    }
  }
  return info;
}

bool StandaloneInputModuleExtended::GetHasTouchedAndLiftedOnSameUiObject(
    const TouchedObjectInfo& down, const TouchedObjectInfo& up) {
  return down.HasObject() &&
         (down.touchedObject == up.touchedObject ||
          (down.IsPressable() && down.relatedPressableObject == up.relatedPressableObject));
}

void StandaloneInputModuleExtended::OnTouchDown(const engine::PointerEventData& data) {
  uiInteractionTouches_.push_back({GetPressedObjectInfo(data), data.pointerId});
}

void StandaloneInputModuleExtended::OnTouchUp(const engine::PointerEventData& data) {
  const auto touch = std::find_if(
      uiInteractionTouches_.begin(), uiInteractionTouches_.end(),
      [&data](const TouchUiInteractionInfo& other) { return other.touchId == data.pointerId; });
  if (touch == uiInteractionTouches_.end()) {
    return;
  }
  const TouchedObjectInfo down = touch->onTouchDownUiObject;
  uiInteractionTouches_.erase(touch);
  const TouchedObjectInfo up = GetPressedObjectInfo(data);
  if (GetHasTouchedAndLiftedOnSameUiObject(down, up) &&
      up.touchedObject->GetTag() != invisibleUiTag) {
    validTapOnUiObjectEvent_.Raise(up);
  }
}

}  // namespace Brumbold::Ui
