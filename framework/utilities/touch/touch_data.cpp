#include "framework/utilities/touch/touch_data.h"

#include <glm/geometric.hpp>

#include "framework/base/type_helper.h"
#include "framework/utilities/device/screen_size_helper.h"

namespace Brumbold {

void TouchData::UpdateTouchData(const engine::Touch& touch, const glm::vec2& offset, bool overUi) {
  previousPressure = pressure;
  // Copies the members of the base class.
  static_cast<engine::Touch&>(*this) = touch;
  positionUnaffectedByOffset = touch.position;
  position = touch.position + offset;

  if (phase == engine::TouchPhase::Began) {
    didBeginOverUi = overUi;
    hasAlwaysBeenOverUi = overUi;
    startPosition = positionUnaffectedByOffset;
    hasBeenIntentionallyMovedDuringLifespan = false;
  }
  // The UI may already have forgotten a lifted finger, so keep the value from the previous frame.
  OverUiUpdate(IsActive() ? overUi : wasOverUiLastFrame);
  wasOverUiLastFrame = isOverUi;

  const float movedInches = Helper::ScreenSizeHelper::ConvertPixelsToInches(
      glm::length(GetDeltaPositionFromTouchStart()));
  if (movedInches > intentionalMovementThresholdInInches) {
    hasBeenIntentionallyMovedDuringLifespan = true;
  }
}

void TouchData::OverUiUpdate(bool overUi) {
  hasAlwaysBeenOverUi = hasAlwaysBeenOverUi && overUi;
  isOverUi = overUi;
}

std::string TouchData::ToString() const {
  return TypeHelper::GetDebugString(*this);
}

}  // namespace Brumbold
