#pragma once

#include <exception>
#include <string_view>

#include "engine/base/event.h"

namespace Brumbold {

// Hears of every exception that nothing else has caught. It takes no action: the engine has
// reported the exception already, and the game goes on.
class UnhandledExceptionHandler {
 public:
  static constexpr std::string_view logCategory = "Unhandled Exception Handler";

  UnhandledExceptionHandler();

 private:
  void OnUnhandledException(const std::exception_ptr& exception);

  engine::Subscription subscription_;
};

}  // namespace Brumbold
