#pragma once

#include <string>

namespace Brumbold::NotificationManagement {

// A message on the notification bus. Its class is its topic.
class INotification {
 public:
  virtual ~INotification() = default;
};

class BaseNotification : public INotification {
 public:
  std::string ToString() const;
};

}  // namespace Brumbold::NotificationManagement
