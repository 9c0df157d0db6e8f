#include "framework/kernel/unhandled_exception_handler.h"

#include "engine/base/logger.h"
#include "engine/base/services.h"

namespace Brumbold {

UnhandledExceptionHandler::UnhandledExceptionHandler()
    : subscription_(engine::GetService<engine::Logger>().ExceptionReported().Subscribe(
          [this](const std::exception_ptr& exception, const auto&) {
            OnUnhandledException(exception);
          })) {
}

void UnhandledExceptionHandler::OnUnhandledException(const std::exception_ptr&) {
}

}  // namespace Brumbold
