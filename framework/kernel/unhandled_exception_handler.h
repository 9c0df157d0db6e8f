#pragma once

#include <exception>
#include <string_view>

#include "engine/base/event.h"

namespace Brumbold {

// Receives every unhandled exception. Does nothing with it, because the engine has already reported
// it and the game continues.
class UnhandledExceptionHandler {
 public:
  static constexpr std::string_view logCategory = "Unhandled Exception Handler";

  UnhandledExceptionHandler();

 private:
  void OnUnhandledException(const std::exception_ptr& exception);

  engine::Subscription subscription_;
};

}  // namespace Brumbold
