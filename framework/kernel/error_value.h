#pragma once

#include <exception>
#include <string>
#include <utility>

#include "framework/kernel/debug_log_type.h"

namespace Brumbold::Error {

// A failure that an asynchronous call reports to its caller instead of throwing.
class IError {
 public:
  virtual ~IError() = default;

  // Called if nobody handles the failure. Despite its name, it logs nothing in any class of this
  // project.
  virtual void Log() const = 0;
};

class LogError final : public IError {
 public:
  LogError(std::string logCategory, std::string message)
      : logCategory(std::move(logCategory)), message(std::move(message)) {}

  // Uses the log category of `logObject`.
  LogError(const IDebugLogType& logObject, std::string message);

  void Log() const override {}

  const std::string logCategory;
  const std::string message;
};

class ExceptionError final : public IError {
 public:
  explicit ExceptionError(std::exception_ptr exception) : exception(std::move(exception)) {}

  void Log() const override {}

  const std::exception_ptr exception;
};

}  // namespace Brumbold::Error
