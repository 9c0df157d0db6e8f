#pragma once

#include <string_view>

#include "engine/base/function_ref.h"

namespace Brumbold::Ui {

// Calls `visit` with the name of each "{name}" token in `text`, from left to right. A token ends at
// the first closing brace and can't contain a line break.
inline void ForEachToken(std::string_view text, engine::FunctionRef<void(std::string_view)> visit) {
  std::size_t start = text.find('{');
  while (start != std::string_view::npos) {
    const std::size_t end = text.find_first_of("}\n", start + 1);
    if (end == std::string_view::npos) {
      return;
    }
    if (text[end] == '}') {
      visit(text.substr(start + 1, end - start - 1));
    }
    start = text.find('{', end);
  }
}

}  // namespace Brumbold::Ui
