#pragma once

#include <cstddef>
#include <exception>
#include <set>
#include <string>

#include "engine/base/event.h"
#include "engine/base/logger.h"

namespace Game {

// Prints exceptions to the standard error stream, because the log is off while the game is running.
// Prints each text only once, because some errors come back in every frame.
class ErrorOutput {
 public:
  explicit ErrorOutput(engine::Logger& logger);

  bool HasErrors() const { return hasErrors_; }

 private:
  void Print(const std::exception_ptr& exception, const engine::Ref<engine::Object>& context);

  const engine::Logger& logger_;
  bool hasErrors_ = false;
  std::set<std::string> printed_;
  engine::Subscription subscription_;
};

}  // namespace Game
