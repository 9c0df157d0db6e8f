#pragma once

#include <string>

namespace Brumbold::NotificationManagement {

// A message on the notification bus. Listeners subscribe to its class.
class INotification {
 public:
  virtual ~INotification() = default;
};

class BaseNotification : public INotification {
 public:
  std::string ToString() const;
};

}  // namespace Brumbold::NotificationManagement
