#pragma once

#include <string_view>

namespace Game {

class EconomyHost;

// Reports to analytics that code tried to make a balance negative, with a stack trace.
void ReportNegativeBalance(EconomyHost& host, std::string_view balance,
                           std::string_view lowerCaseBalance, double value, double previous);

}  // namespace Game
