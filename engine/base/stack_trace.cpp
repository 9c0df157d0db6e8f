/*
 * Captures the current thread's call stack, at most 64 frames including this function's own, and
 * returns it as text.
 */
#include "engine/base/stack_trace.h"

#include <execinfo.h>

#include <array>
#include <cstdlib>
#include <memory>

namespace engine {

std::string GetStackTrace() {
  std::array<void*, 64> addresses;
  const int count = backtrace(addresses.data(), static_cast<int>(addresses.size()));
  // The pointer array and its strings share one malloc block, so a single free releases them all.
  const std::unique_ptr<char*, decltype(&std::free)> lines(
      backtrace_symbols(addresses.data(), count), &std::free);
  if (lines == nullptr) {
    return {};
  }
  std::string trace;
  // Leave out the first line, which is this function.
  for (int index = 1; index < count; ++index) {
    trace.append(lines.get()[index]).append("\n");
  }
  return trace;
}

}  // namespace engine
