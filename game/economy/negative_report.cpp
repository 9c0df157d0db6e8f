/*
 * Builds one debug message from a balance's name, its current and previous values and the stack
 * trace, and passes it to the host, without changing the balance itself.
 */
#include "game/economy/negative_report.h"

#include <string>

#include "engine/base/stack_trace.h"
#include "engine/text/numbers.h"
#include "game/economy/economy_host.h"

namespace Game {

void ReportNegativeBalance(EconomyHost& host, std::string_view balance,
                           std::string_view lowerCaseBalance, double value, double previous) {
  // The + operator below joins std::string objects, so copy the view into one.
  const std::string lowerCaseName(lowerCaseBalance);
  host.LogDebugEvent(std::string(balance) + " went negative. Current " + lowerCaseName + " = " +
                     engine::FormatShortest(value) + " Previous " + lowerCaseName + " =  " +
                     engine::FormatShortest(previous) + " Stack Trace " + engine::GetStackTrace());
}

}  // namespace Game
