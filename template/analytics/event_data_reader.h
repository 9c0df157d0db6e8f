#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "template/analytics/analytics_controller.h"

namespace Brumbold::Analytics {

// The parameter when it is of just that kind.
template <typename Value>
const Value* FindEventData(const EventData& eventData, std::string_view key) {
  const auto parameter = eventData.find(key);
  return parameter != eventData.end() ? std::get_if<Value>(&parameter->second) : nullptr;
}

// A number is no text; what is neither counts as an empty one.
std::optional<std::string> GetEventDataString(const EventData& eventData, std::string_view key);

// For people.
std::string ToText(const EventValue& value);

}  // namespace Brumbold::Analytics
