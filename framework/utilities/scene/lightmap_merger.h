#pragma once

#include <glm/vec4.hpp>

#include "engine/scene/component.h"

namespace Brumbold::Utilities {

// Makes all meshes on its object and on active objects below it use the same region of a baked
// light map, then removes itself.
class LightmapMerger final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<LightmapMerger>& type);

  void OnEnabled() override;
  void OnStart() override;

 private:
  // Only used for baking the light map.
  float scaleInLightmap_ = 1;
  // -1 leaves the meshes unchanged.
  int lightMapIndex_ = -1;
  // The scale on both axes, then the offset.
  glm::vec4 lightmapScaleOffset_{0};
};

}  // namespace Brumbold::Utilities
