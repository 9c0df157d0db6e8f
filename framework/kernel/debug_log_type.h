#pragma once

namespace Brumbold {

// Marks a class that logs under its own name: the class's full name is the category of its log
// messages.
class IDebugLogType {
 public:
  virtual ~IDebugLogType() = default;
};

}  // namespace Brumbold
