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

// Receives what is logged. A handler may be put in front of another and pass on what it lets
// through.
class LogHandler {
 public:
  virtual ~LogHandler() = default;

  // The format names its arguments "{0}", "{1}" and so on. A tagged message arrives with the format
  // "{0}: {1}" and the arguments tag and message.
  virtual void LogFormat(LogType type, const Ref<Object>& context, std::string_view format,
                         std::span<const std::string> arguments) = 0;
  virtual void LogException(std::exception_ptr exception, const Ref<Object>& context) = 0;
};

// Fills the "{n}" places of a format; "{{" and "}}" stand for single braces. A place without an
// argument raises a format error.
std::string FormatArguments(std::string_view format, std::span<const std::string> arguments);

// The message of any exception, with the name of its class in front.
std::string DescribeException(const std::exception_ptr& exception);

// The engine's log. A service; main thread only.
class Logger {
 public:
  Logger();
  ~Logger();

  // While off, nothing reaches the handler. Exceptions that leave a callback are counted all the
  // same.
  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled) { enabled_ = enabled; }

  // The handler that writes to the standard error stream is there from the start.
  const std::shared_ptr<LogHandler>& GetHandler() const { return handler_; }
  void SetHandler(std::shared_ptr<LogHandler> handler) { handler_ = std::move(handler); }

  void Log(LogType type, std::string_view message, const Ref<Object>& context = nullptr);
  void Log(LogType type, std::string_view tag, std::string_view message,
           const Ref<Object>& context = nullptr);

  // Reports an exception that ended a callback or a routine. Never throws: what goes wrong in the
  // handler or a listener is written to the standard error stream.
  void LogException(std::exception_ptr exception, const Ref<Object>& context = nullptr) noexcept;

  // Raised for every exception that LogException is given, with its context, whether or not the log
  // is on.
  Event<const std::exception_ptr&, const Ref<Object>&>& ExceptionReported() {
    return exceptionReported_;
  }

  // What LogException was given since the last call, as text: for tests and for the end of a run.
  std::vector<std::string> TakeReportedExceptions() { return std::exchange(reported_, {}); }

  // How many lines the crash reporter keeps.
  int GetCrashReporterLines() const { return crashReporterLines_; }
  void SetCrashReporterLines(int lines) { crashReporterLines_ = lines; }

 private:
  bool enabled_ = true;
  int crashReporterLines_ = 10;
  std::shared_ptr<LogHandler> handler_;
  std::vector<std::string> reported_;
  EventSource<const std::exception_ptr&, const Ref<Object>&> exceptionReported_;
};

// Runs one callback so that what it throws is reported and ends nothing but itself.
template <typename Callback>
void Guard(const Ref<Object>& context, Callback&& callback);

}  // namespace engine

#include "engine/base/services.h"

template <typename Callback>
void engine::Guard(const Ref<Object>& context, Callback&& callback) {
  try {
    callback();
  } catch (...) {
    GetService<Logger>().LogException(std::current_exception(), context);
  }
}
