#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

namespace engine {

// The names by which code finds the layers that it uses. A service. Scenes give layers by number.
struct LayerNames {
  // -1 when no layer has the name.
  int Find(std::string_view name) const {
    const auto found = std::find(names.begin(), names.end(), name);
    return found != names.end() && !name.empty() ? static_cast<int>(found - names.begin()) : -1;
  }

  // By number.
  std::array<std::string, 32> names{"Default", "", "", "", "", "UI", "", "", "RenderTexture"};
};

}  // namespace engine
