#pragma once

#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/ui/pointer/standalone_input_module.h"

namespace Brumbold::Ui {

// The input module of the UI manager's event system. It also reports valid taps: touches or mouse
// clicks that end on the same object or button on which they began.
class StandaloneInputModuleExtended final : public engine::StandaloneInputModule {
 public:
  ENGINE_BASES(StandaloneInputModuleExtended, engine::StandaloneInputModule);

  struct TouchedObjectInfo {
    engine::Ref<engine::SceneObject> touchedObject;
    // The button that contains the touched object, if any.
    engine::Ref<engine::SceneObject> relatedPressableObject;

    bool HasObject() const { return static_cast<bool>(touchedObject); }
    bool IsPressable() const { return static_cast<bool>(relatedPressableObject); }
  };

  // Objects with this tag take touches, but no taps are reported for them.
  static constexpr std::string_view invisibleUiTag = "InvisibleUI";
  static constexpr int totalMaxTouches = 5;

  engine::Event<const TouchedObjectInfo&>& ValidTapOnUiObjectEvent() {
    return validTapOnUiObjectEvent_;
  }

  void Process() override;

 private:
  struct TouchUiInteractionInfo {
    TouchedObjectInfo onTouchDownUiObject;
    int touchId;
  };

  static TouchedObjectInfo GetPressedObjectInfo(const engine::PointerEventData& data);
  static bool GetHasTouchedAndLiftedOnSameUiObject(const TouchedObjectInfo& down,
                                                   const TouchedObjectInfo& up);
  void OnTouchDown(const engine::PointerEventData& data);
  void OnTouchUp(const engine::PointerEventData& data);

  engine::EventSource<const TouchedObjectInfo&> validTapOnUiObjectEvent_;
  std::vector<TouchUiInteractionInfo> uiInteractionTouches_;
};

}  // namespace Brumbold::Ui
