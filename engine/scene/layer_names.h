#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

#include "engine/scene/layer_mask.h"

namespace engine {

// The names of the layers, so that code can find a layer's number by its name. Get it with
// GetService<LayerNames>(). Scene files contain the numbers.
struct LayerNames {
  // Returns -1 if no layer has this name.
  int Find(std::string_view name) const {
    const auto found = std::find(names.begin(), names.end(), name);
    // Unused layers have an empty name, which must not be found.
    if (name.empty() || found == names.end()) {
      return -1;
    }
    return static_cast<int>(found - names.begin());
  }

  // The index is the layer's number.
  std::array<std::string, layerCount> names{
      {"Default", "", "", "", "", "UI", "", "", "RenderTexture"}};
};

}  // namespace engine
