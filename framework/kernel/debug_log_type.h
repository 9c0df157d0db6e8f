#pragma once

namespace Brumbold {

// Marks a class that logs under its own full name.
class IDebugLogType {
 public:
  virtual ~IDebugLogType() = default;
};

}  // namespace Brumbold
