#include "engine/base/logger.h"

#include <cxxabi.h>

#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <optional>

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

// Removes a placeholder such as "{0}" from the start of the text, and returns its number. Returns
// nullopt if the text starts with an opening brace, but not with a valid placeholder.
std::optional<std::size_t> TakePlaceholder(std::string_view& text) {
  const char* const textEnd = text.data() + text.size();
  std::size_t number = 0;
  const auto [numberEnd, error] = std::from_chars(text.data() + 1, textEnd, number);
  if (error != std::errc() || numberEnd == textEnd || *numberEnd != '}') {
    return std::nullopt;
  }
  text = std::string_view(numberEnd + 1, textEnd);
  return number;
}

}  // namespace

std::string_view GetLogTypeName(LogType type) {
  static constexpr std::string_view names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
  return names[static_cast<int>(type)];
}

std::string FormatArguments(std::string_view format, std::span<const std::string> arguments) {
  std::string result;
  std::string_view rest = format;
  while (!rest.empty()) {
    const bool isEscapedBrace = rest.starts_with("{{") || rest.starts_with("}}");
    if (isEscapedBrace) {
      result += rest.front();
      rest.remove_prefix(2);
    } else if (rest.front() == '{') {
      const std::optional<std::size_t> index = TakePlaceholder(rest);
      if (!index || *index >= arguments.size()) {
        throw FormatError("Input string was not in a correct format: " + std::string(format));
      }
      result += arguments[*index];
    } else {
      result += rest.front();
      rest.remove_prefix(1);
    }
  }
  return result;
}

std::string DescribeException(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(error).name(), nullptr, nullptr, nullptr), &std::free);
    return std::string(name != nullptr ? name.get() : "?") + ": " + error.what();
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
    // Keep the handler alive, because it may replace itself.
    const std::shared_ptr<LogHandler> handler = handler_;
    handler->LogFormat(type, context, "{0}", arguments);
  }
}

void Logger::Log(LogType type, std::string_view tag, std::string_view message,
                 const Ref<Object>& context) {
  if (enabled_ && handler_ != nullptr) {
    const std::string arguments[] = {std::string(tag), std::string(message)};
    // Keep the handler alive, because it may replace itself.
    const std::shared_ptr<LogHandler> handler = handler_;
    handler->LogFormat(type, context, "{0}: {1}", arguments);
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
