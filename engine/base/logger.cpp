#include "engine/base/logger.h"

#include <cxxabi.h>

#include <charconv>
#include <cstdio>
#include <cstdlib>

namespace engine {

namespace {

class StandardErrorHandler final : public LogHandler {
 public:
  void LogFormat(LogType type, const Ref<Object>&, std::string_view format,
                 std::span<const std::string> arguments) override {
    const std::string message = FormatArguments(format, arguments);
    const std::string_view name = GetLogTypeName(type);
    std::fprintf(stderr, "%.*s: %s\n", static_cast<int>(name.size()), name.data(), message.c_str());
  }

  void LogException(std::exception_ptr exception, const Ref<Object>& context) override {
    std::fprintf(stderr, "Exception: %s%s%s\n", DescribeException(exception).c_str(),
                 context ? " in " : "", context ? context->GetName().c_str() : "");
  }
};

// The maximum number of exceptions that are kept for TakeReportedExceptions. If there are more, the
// same error probably occurs in every frame, so further reports would not help.
constexpr std::size_t maximumReports = 100;

// Runs code that reports an exception. If that code throws, too, writes its exception to the
// standard error stream.
template <typename Report>
void RunReport(const Report& report) {
  try {
    report();
  } catch (...) {
    std::fprintf(stderr, "Exception while another was being reported: %s\n",
                 DescribeException(std::current_exception()).c_str());
  }
}

}  // namespace

std::string_view GetLogTypeName(LogType type) {
  static constexpr std::string_view names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
  return names[static_cast<int>(type)];
}

std::string FormatArguments(std::string_view format, std::span<const std::string> arguments) {
  std::string result;
  for (std::size_t index = 0; index < format.size(); ++index) {
    const char character = format[index];
    const bool isBrace = character == '{' || character == '}';
    const bool isDoubled = index + 1 < format.size() && format[index + 1] == character;
    if (isBrace && isDoubled) {
      result += character;
      ++index;  // Skip the second brace.
    } else if (character == '{') {
      // Read the number of the argument, up to the closing brace.
      const char* const formatEnd = format.data() + format.size();
      std::size_t argument = 0;
      const auto [end, error] = std::from_chars(format.data() + index + 1, formatEnd, argument);
      if (error != std::errc() || end == formatEnd || *end != '}' || argument >= arguments.size()) {
        throw FormatError("Input string was not in a correct format: " + std::string(format));
      }
      result += arguments[argument];
      index = static_cast<std::size_t>(end - format.data());
    } else {
      result += character;
    }
  }
  return result;
}

std::string DescribeException(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    int status = 0;
    char* name = abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, &status);
    const std::string result = std::string(name != nullptr ? name : "?") + ": " + error.what();
    std::free(name);
    return result;
  } catch (...) {
    return "unknown exception";
  }
}

Logger::Logger() : handler_(std::make_shared<StandardErrorHandler>()) {
}

Logger::~Logger() = default;

void Logger::Log(LogType type, std::string_view message, const Ref<Object>& context) {
  if (enabled_ && handler_ != nullptr) {
    // Don't pass the message as the format, because it may contain braces.
    const std::string arguments[] = {std::string(message)};
    handler_->LogFormat(type, context, "{0}", arguments);
  }
}

void Logger::Log(LogType type, std::string_view tag, std::string_view message,
                 const Ref<Object>& context) {
  if (enabled_ && handler_ != nullptr) {
    const std::string arguments[] = {std::string(tag), std::string(message)};
    handler_->LogFormat(type, context, "{0}: {1}", arguments);
  }
}

void Logger::LogException(std::exception_ptr exception, const Ref<Object>& context) noexcept {
  if (reported_.size() < maximumReports) {
    reported_.push_back(DescribeException(exception));
  }
  if (enabled_ && handler_ != nullptr) {
    // Keep the handler alive, because it may replace itself.
    const std::shared_ptr<LogHandler> handler = handler_;
    RunReport([&] { handler->LogException(exception, context); });
  }
  RunReport([&] { exceptionReported_.Raise(exception, context); });
}

}  // namespace engine
