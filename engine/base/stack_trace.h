#pragma once

#include <string>

namespace engine {

// The calls that lead here, the latest first, a line each. Functions without an exported name stand
// as addresses in the program, which addr2line turns into lines of the source.
std::string GetStackTrace();

}  // namespace engine
