/*
 * Produces a notification's debug text by handing the object to TypeHelper.
 */
#include "framework/kernel/notification.h"

#include "framework/base/type_helper.h"

namespace Brumbold::NotificationManagement {

std::string BaseNotification::ToString() const {
  return TypeHelper::GetDebugString(*this);
}

}  // namespace Brumbold::NotificationManagement
