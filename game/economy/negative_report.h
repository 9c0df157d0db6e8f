#pragma once

#include <string_view>

namespace Game {

class EconomyHost;

// Tells the developers, through analytics, that the code has tried to make a balance negative, and
// which code that was.
void ReportNegative(EconomyHost& host, std::string_view balance, std::string_view balanceInside,
                    double value, double previous);

}  // namespace Game
