#pragma once

#include <exception>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/ref.h"

namespace engine {

enum class LogType { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

std::string_view GetLogTypeName(LogType type);

// Receives log messages. A handler can filter messages and pass them on to another handler.
class LogHandler {
 public:
  virtual ~LogHandler() = default;

  // The format names its arguments "{0}", "{1}" and so on. A tagged message arrives with the format
  // "{0}: {1}" and the arguments tag and message.
  virtual void LogFormat(LogType type, const Ref<Object>& context, std::string_view format,
                         std::span<const std::string> arguments) = 0;
  virtual void LogException(std::exception_ptr exception, const Ref<Object>& context) = 0;
};

// Replaces "{0}", "{1}" and so on with the arguments, and "{{" and "}}" with single braces. Throws
// FormatError if an argument is missing.
std::string FormatArguments(std::string_view format, std::span<const std::string> arguments);

// The message of any exception, with the name of its class in front.
std::string DescribeException(const std::exception_ptr& exception);

// The engine's log. Get it with GetService<Logger>(), only on the main thread.
class Logger {
 public:
  Logger();
  ~Logger();

  // While the log is disabled, the handler gets no messages. TakeReportedExceptions still works.
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled) { enabled_ = enabled; }

  // The initial handler writes to the standard error stream.
  const std::shared_ptr<LogHandler>& GetHandler() const { return handler_; }
  void SetHandler(std::shared_ptr<LogHandler> handler) { handler_ = std::move(handler); }

  void Log(LogType type, std::string_view message, const Ref<Object>& context = nullptr);
  void Log(LogType type, std::string_view tag, std::string_view message,
           const Ref<Object>& context = nullptr);

  // Logs an exception that ended a callback or a coroutine. Never throws: an exception from the
  // handler or a listener is written to the standard error stream.
  void LogException(std::exception_ptr exception, const Ref<Object>& context = nullptr) noexcept;

  // Raised for every call of LogException, even while the log is disabled.
  Event<const std::exception_ptr&, const Ref<Object>&>& ExceptionReported() {
    return exceptionReported_;
  }

  // Returns the exceptions that were passed to LogException, as text, and clears the list. Used by
  // tests.
  std::vector<std::string> TakeReportedExceptions() { return std::exchange(reported_, {}); }

  // How many lines of the log a crash reporter should keep. This is only stored, because there is
  // no crash reporter.
  int GetCrashReporterLines() const { return crashReporterLines_; }
  void SetCrashReporterLines(int lines) { crashReporterLines_ = lines; }

 private:
  bool enabled_ = true;
  int crashReporterLines_ = 10;
  std::shared_ptr<LogHandler> handler_;
  std::vector<std::string> reported_;
  EventSource<const std::exception_ptr&, const Ref<Object>&> exceptionReported_;
};

// Runs a callback. If it throws, reports the exception to the log instead of passing it on to the
// caller.
template <typename Callback>
void CatchAndLog(const Ref<Object>& context, Callback&& callback);

}  // namespace engine

#include "engine/base/services.h"

template <typename Callback>
void engine::CatchAndLog(const Ref<Object>& context, Callback&& callback) {
  try {
    callback();
  } catch (...) {
    GetService<Logger>().LogException(std::current_exception(), context);
  }
}
