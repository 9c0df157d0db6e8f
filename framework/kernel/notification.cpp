#include "framework/kernel/notification.h"

#include "framework/persistence/values/type_helper.h"

namespace Brumbold::NotificationManagement {

std::string BaseNotification::ToString() const {
  return TypeHelper::GetDebugString(*this);
}

}  // namespace Brumbold::NotificationManagement
