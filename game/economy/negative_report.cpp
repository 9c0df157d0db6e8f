#include "game/economy/negative_report.h"

#include <string>

#include "engine/base/stack_trace.h"
#include "engine/text/numbers.h"
#include "game/economy/economy_host.h"

namespace Game {

void ReportNegative(EconomyHost& host, std::string_view balance, std::string_view balanceInside,
                    double value, double previous) {
  const std::string inside(balanceInside);
  host.LogDebugEvent(std::string(balance) + " went negative. Current " + inside + " = " +
                     engine::FormatShortest(value) + " Previous " + inside + " =  " +
                     engine::FormatShortest(previous) + " Stack Trace " + engine::GetStackTrace());
}

}  // namespace Game
