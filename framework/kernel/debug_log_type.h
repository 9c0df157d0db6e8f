#pragma once

namespace Brumbold {

// Marks a class whose log messages have its full name as their category.
class IDebugLogType {
 public:
  virtual ~IDebugLogType() = default;
};

}  // namespace Brumbold
