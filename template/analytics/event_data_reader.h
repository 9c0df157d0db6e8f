#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "template/analytics/analytics_controller.h"

namespace Brumbold::Analytics {

// Returns the parameter with this key, or nullptr if it is missing or not of type Value.
template <typename Value>
const Value* FindEventData(const EventData& eventData, std::string_view key) {
  const auto parameter = eventData.find(key);
  return parameter != eventData.end() ? std::get_if<Value>(&parameter->second) : nullptr;
}

// Returns the parameter's text. Returns nothing if the parameter is missing or a number, and an
// empty string if it is a boolean or has no value.
std::optional<std::string> GetEventDataString(const EventData& eventData, std::string_view key);

// Returns the value as readable text.
std::string ToText(const EventValue& value);

}  // namespace Brumbold::Analytics
