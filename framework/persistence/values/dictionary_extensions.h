#pragma once

#include <string>

#include "framework/collections/to_text.h"

namespace Brumbold::DictionaryExtensions {

// Formats the dictionary as "{{a, 1}, {b, 2}}", in the order of the map.
template <typename Dictionary>
std::string ToLogString(const Dictionary& dictionary) {
  std::string text;
  for (const auto& [key, value] : dictionary) {
    text += (text.empty() ? "{" : ", {") + ToText(key) + ", " + ToText(value) + "}";
  }
  return "{" + text + "}";
}

}  // namespace Brumbold::DictionaryExtensions
