/*
 * Answers questions about a list of touches, using TouchData::IsActive to tell the fingers that
 * are still down from the others.
 */
#include "framework/utilities/touch/touch_notifications.h"

#include <algorithm>

namespace Brumbold {

int CountActiveTouches(const TouchList& touches) {
  return static_cast<int>(std::count_if(touches.begin(), touches.end(),
                                        [](const TouchData& touch) { return touch.IsActive(); }));
}

// TouchManager passes its whole touch list, so `remainingTouches` also contains the fingers that
// were just lifted. An id that is not in the list gives false.
bool NotificationTouchedLifted::WasFingerIdLifted(int fingerId) const {
  return std::any_of(remainingTouches.begin(), remainingTouches.end(),
                     [fingerId](const TouchData& touch) {
                       return touch.fingerId == fingerId && !touch.IsActive();
                     });
}

}  // namespace Brumbold
