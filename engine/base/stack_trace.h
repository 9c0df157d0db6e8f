#pragma once

#include <string>

namespace engine {

// Returns the call stack, one line per call, latest call first. Functions without an exported name
// appear as addresses, which addr2line converts to source lines.
std::string GetStackTrace();

}  // namespace engine
