#include "framework/time/time_text.h"

#include <cstdlib>

namespace Brumbold {

std::string ExtensionMethods::ConvertToTime(std::int32_t seconds) {
  const std::int32_t hours = seconds / 3600;
  const std::int32_t minutes = seconds % 3600 / 60;
  const std::int32_t remainingSeconds = seconds % 60;

  std::string text;
  if (hours > 0) {
    text += std::to_string(hours) + "h ";
  }
  if (minutes > 0) {
    text += std::to_string(minutes) + "m ";
  }
  // The minus sign comes before the leading zero, such as in "-05s".
  if (remainingSeconds < 0) {
    text += '-';
  }
  if (std::abs(remainingSeconds) < 10) {
    text += '0';
  }
  return text + std::to_string(std::abs(remainingSeconds)) + "s";
}

}  // namespace Brumbold
