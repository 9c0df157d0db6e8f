/*
 * Prints reported exceptions to stderr while the log is off, each description once and at most 100
 * of them, and remembers that an error occurred.
 */
#include "game/program/error_output.h"

#include <cstdio>

namespace Game {

namespace {
constexpr std::size_t maximumErrors = 100;
}

ErrorOutput::ErrorOutput(engine::Logger& logger)
    : logger_(logger),
      subscription_(logger.ExceptionReported().Subscribe(
          [this](const std::exception_ptr& exception, const engine::Ref<engine::Object>& context) {
            Print(exception, context);
          })) {
}

void ErrorOutput::Print(const std::exception_ptr& exception,
                        const engine::Ref<engine::Object>& context) {
  // Set before the checks below, so that errors which aren't printed count too.
  hasErrors_ = true;
  // If the log is on, it has already printed the exception.
  if (logger_.IsEnabled() || printed_.size() >= maximumErrors) {
    return;
  }
  // The set holds the description without the place. If two objects report the same text, only the
  // first one's name is printed.
  const auto [text, isNew] = printed_.insert(engine::DescribeException(exception));
  if (isNew) {
    const std::string place = context ? " in " + context->GetName() : "";
    std::fprintf(stderr, "Exception: %s%s\n", text->c_str(), place.c_str());
  }
}

}  // namespace Game
