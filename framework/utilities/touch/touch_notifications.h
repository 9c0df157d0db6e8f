#pragma once

#include <vector>

#include "framework/kernel/notification.h"
#include "framework/utilities/touch/touch_data.h"
#include "framework/utilities/touch/touch_gestures.h"
#include "framework/utilities/touch/touched_objects_info.h"

namespace Brumbold {

// What the touch manager publishes. The payload belongs to the manager and holds for the time of
// the call: a listener copies what it wants to keep.

// All fingers of the frame, those that are being lifted included.
using TouchList = std::vector<TouchData>;

int CountActiveTouches(const TouchList& touches);

// The only finger goes down, over the UI.
class NotificationFirstTouchBegunOverUi final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationFirstTouchBegunOverUi(const TouchData& newTouchOverUi)
      : newTouchOverUi(newTouchOverUi) {}

  const TouchData& newTouchOverUi;
};

// The only finger has been over the UI since it went down.
class NotificationSingleTouchContinuesOverUi final
    : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationSingleTouchContinuesOverUi(const TouchData& continuedTouch)
      : continuedTouch(continuedTouch) {}

  const TouchData& continuedTouch;
};

// At least one finger was lifted or lost.
class NotificationTouchedLifted final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationTouchedLifted(const TouchList& remainingTouches)
      : remainingTouches(remainingTouches) {}

  int GetRemainingActiveTouchesCount() const { return CountActiveTouches(remainingTouches); }
  bool NoTouchesRemain() const { return GetRemainingActiveTouchesCount() == 0; }
  bool WasFingerIdLifted(int fingerId) const;

  const TouchList& remainingTouches;
};

// In every frame with a finger on the screen.
class NotificationIsTouchingScreen final : public NotificationManagement::BaseNotification {};

// In every frame without one.
class NotificationNoTouches final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationNoTouches(float inactivityTimeInSeconds)
      : inactivityTimeInSeconds(inactivityTimeInSeconds) {}

  const float inactivityTimeInSeconds;
};

// A finger went down: the first one, off the UI, or one that joins others.
class NotificationAdditionalTouchBegun final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationAdditionalTouchBegun(const TouchList& currentTouches)
      : currentTouches(currentTouches) {}

  int GetActiveTouchesCount() const { return CountActiveTouches(currentTouches); }

  const TouchList& currentTouches;
};

// The only finger is still down, off the UI.
class NotificationSingleTouchContinues final : public NotificationManagement::BaseNotification {
 public:
  NotificationSingleTouchContinues(const TouchData& continuedTouch,
                                   const TouchedObjectsInfo& touchedObjectsInfo)
      : continuedTouch(continuedTouch), touchedObjectsInfo(touchedObjectsInfo) {}

  const TouchData& continuedTouch;
  const TouchedObjectsInfo& touchedObjectsInfo;
};

// At least one finger is still down, off the UI.
class NotificationMultiTouchContinues final : public NotificationManagement::BaseNotification {
 public:
  explicit NotificationMultiTouchContinues(const TouchList& touches) : touches(touches) {}

  const TouchList& touches;
};

// In every frame of a two-finger gesture, in this order.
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

// The only finger goes down, off the UI.
class NotificationFirstTouchBegun final : public NotificationManagement::BaseNotification {
 public:
  NotificationFirstTouchBegun(const TouchData& newTouch,
                              const TouchedObjectsInfo& touchedObjectsInfo)
      : newTouch(newTouch), touchedObjectsInfo(touchedObjectsInfo) {}

  const TouchData& newTouch;
  const TouchedObjectsInfo& touchedObjectsInfo;
};

// A tap off the UI.
class NotificationSingleTouchAndLift final : public NotificationManagement::BaseNotification {
 public:
  NotificationSingleTouchAndLift(const TouchData& tapTouchData, bool touchedObjectOrUi)
      : tapTouchData(tapTouchData), touchedObjectOrUi(touchedObjectOrUi) {}

  const TouchData& tapTouchData;
  const bool touchedObjectOrUi;
};

// A finger was lifted after a short, fast way.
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

// Declared for listeners; the devices that the game runs on do not measure how hard they are
// touched.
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
