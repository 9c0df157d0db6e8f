/*
 * Resolves the log object's category at construction, so the error stores only strings, not the
 * object.
 */
#include "framework/kernel/error_value.h"

#include "framework/kernel/debug_logging.h"

namespace Brumbold::Error {

LogError::LogError(const IDebugLogType& logObject, std::string message)
    : LogError(DebugLogging::GetLogCategory(logObject), std::move(message)) {
}

}  // namespace Brumbold::Error
