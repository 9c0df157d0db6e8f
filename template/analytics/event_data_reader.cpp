/*
 * Reads event parameters as text in two ways. GetEventDataString is strict and tells callers
 * whether there was a usable text, while ToText converts whatever the value holds.
 */
#include "template/analytics/event_data_reader.h"

#include <concepts>
#include <type_traits>

#include "engine/text/numbers.h"

namespace Brumbold::Analytics {

std::optional<std::string> GetEventDataString(const EventData& eventData, std::string_view key) {
  const auto parameter = eventData.find(key);
  if (parameter == eventData.end()) {
    return std::nullopt;
  }
  const EventValue& value = parameter->second;
  if (const std::string* const text = std::get_if<std::string>(&value)) {
    return *text;
  }
  // Only the four number types are left after this test, because text has already been returned.
  const bool isNumber =
      !std::holds_alternative<std::monostate>(value) && !std::holds_alternative<bool>(value);
  if (isNumber) {
    // Callers read numbers with FindEventData instead.
    return std::nullopt;
  }
  // The parameter is present, but has no text.
  return std::string();
}

std::string ToText(const EventValue& value) {
  return std::visit(
      [](const auto& held) -> std::string {
        using Held = std::remove_cvref_t<decltype(held)>;
        // The test for bool must come before the one for integers, because std::integral also
        // accepts bool. Otherwise true would become "1".
        if constexpr (std::same_as<Held, std::monostate>) {
          return {};
        } else if constexpr (std::same_as<Held, bool>) {
          return held ? "True" : "False";
        } else if constexpr (std::integral<Held>) {
          return std::to_string(held);
        } else if constexpr (std::floating_point<Held>) {
          return engine::FormatShortest(held);
        } else {
          return held;
        }
      },
      value);
}

}  // namespace Brumbold::Analytics
