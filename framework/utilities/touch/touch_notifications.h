#pragma once

#include <vector>

#include "framework/kernel/notification.h"
#include "framework/utilities/touch/touch_data.h"
#include "framework/utilities/touch/touch_gestures.h"
#include "framework/utilities/touch/touched_objects_info.h"

namespace Brumbold {

// The notifications of the touch manager. Their references are only valid during the call, so
// listeners must copy what they want to keep.

// All fingers of a frame, including fingers that were lifted in this frame.
using TouchList = std::vector<TouchData>;

int CountActiveTouches(const TouchList& touches);

// A single finger has gone down over the UI.
class NotificationFirstTouchBegunOverUi final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationFirstTouchBegunOverUi(const TouchData& newTouchOverUi)
      : newTouchOverUi(newTouchOverUi) {}

  const TouchData& newTouchOverUi;
};

// A single finger is still down, and has been over the UI all the time.
class NotificationSingleTouchContinuesOverUi final
    : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationSingleTouchContinuesOverUi(const TouchData& continuedTouch)
      : continuedTouch(continuedTouch) {}

  const TouchData& continuedTouch;
};

// At least one finger was lifted, or the system cancelled its touch.
class NotificationTouchedLifted final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationTouchedLifted(const TouchList& remainingTouches)
      : remainingTouches(remainingTouches) {}

  int GetRemainingActiveTouchesCount() const { return CountActiveTouches(remainingTouches); }
  bool NoTouchesRemain() const { return GetRemainingActiveTouchesCount() == 0; }
  bool WasFingerIdLifted(int fingerId) const;

  const TouchList& remainingTouches;
};

// Published in every frame with a finger on the screen.
class NotificationIsTouchingScreen final : public NotificationManagement::BaseNotification {};

// Published in every frame without a finger on the screen.
class NotificationNoTouches final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationNoTouches(float inactivityTimeInSeconds)
      : inactivityTimeInSeconds(inactivityTimeInSeconds) {}

  const float inactivityTimeInSeconds;
};

// A finger has gone down. Despite the name, this includes the first finger, unless it is over the
// UI.
class NotificationAdditionalTouchBegun final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationAdditionalTouchBegun(const TouchList& currentTouches)
      : currentTouches(currentTouches) {}

  int GetActiveTouchesCount() const { return CountActiveTouches(currentTouches); }

  const TouchList& currentTouches;
};

// Published in every frame in which a single finger stays down outside the UI.
class NotificationSingleTouchContinues final : public NotificationManagement::BaseNotification {
 public:
  NotificationSingleTouchContinues(const TouchData& continuedTouch,
                                   const TouchedObjectsInfo& touchedObjectsInfo)
      : continuedTouch(continuedTouch), touchedObjectsInfo(touchedObjectsInfo) {}

  const TouchData& continuedTouch;
  const TouchedObjectsInfo& touchedObjectsInfo;
};

// Published in every frame in which fingers stay down outside the UI. Despite the name, a single
// finger is enough.
class NotificationMultiTouchContinues final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationMultiTouchContinues(const TouchList& touches) : touches(touches) {}

  const TouchList& touches;
};

// In each frame of a two-finger gesture, NotificationInputTilt, NotificationInputZoom and
// NotificationInputRotate are published in this order.
class NotificationInputTilt final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationInputTilt(const InputTiltData& tiltData) : tiltData(tiltData) {}

  const InputTiltData& tiltData;
};

class NotificationInputZoom final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationInputZoom(const InputZoomData& zoomData) : zoomData(zoomData) {}

  const InputZoomData& zoomData;
};

class NotificationInputRotate final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationInputRotate(const InputRotateData& rotateData) : rotateData(rotateData) {}

  const InputRotateData& rotateData;
};

// A single finger has gone down outside the UI.
class NotificationFirstTouchBegun final : public NotificationManagement::BaseNotification {
 public:
  NotificationFirstTouchBegun(const TouchData& newTouch,
                              const TouchedObjectsInfo& touchedObjectsInfo)
      : newTouch(newTouch), touchedObjectsInfo(touchedObjectsInfo) {}

  const TouchData& newTouch;
  const TouchedObjectsInfo& touchedObjectsInfo;
};

// A tap outside the UI. `touchedObjectOrUi` is true if the tap hit a touchable object.
class NotificationSingleTouchAndLift final : public NotificationManagement::BaseNotification {
 public:
  NotificationSingleTouchAndLift(const TouchData& tapTouchData, bool touchedObjectOrUi)
      : tapTouchData(tapTouchData), touchedObjectOrUi(touchedObjectOrUi) {}

  const TouchData& tapTouchData;
  const bool touchedObjectOrUi;
};

// A swipe: a finger was lifted after it had moved quickly for a short time.
class NotificationInputSwipe final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationInputSwipe(const InputSwipeData& swipeData) : swipeData(swipeData) {}

  const InputSwipeData& swipeData;
};

// A tap over the UI.
class NotificationSingleUiTouchAndLift final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationSingleUiTouchAndLift(const TouchData& tapTouchData)
      : tapTouchData(tapTouchData) {}

  const TouchData& tapTouchData;
};

// Never published, because the supported devices don't measure pressure. It exists so that code can
// listen for it.
class NotificationSinglePressureTouch final : public NotificationManagement::BaseNotification {
 public:
  enum class Mode { Exceeded = 0, Released = 1 };

  NotificationSinglePressureTouch(const TouchData& touchData, Mode pressureMode,
                                  bool touchedObjectOrUi, float threshold)
      : touchData(touchData),
        pressureMode(pressureMode),
        touchedObjectOrUi(touchedObjectOrUi),
        threshold(threshold) {}

  const TouchData& touchData;
  const Mode pressureMode;
  const bool touchedObjectOrUi;
  const float threshold;
};

}  // namespace Brumbold
