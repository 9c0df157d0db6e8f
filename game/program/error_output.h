#pragma once

#include <cstddef>
#include <exception>
#include <set>
#include <string>

#include "engine/base/event.h"
#include "engine/base/logger.h"

namespace Game {

// Prints what goes wrong in the game at once to the standard error stream, also while the log is
// off, as it is in a running game. What fails in every frame is printed once.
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
