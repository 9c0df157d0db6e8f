#pragma once

#include "engine/maths/colour.h"
#include "engine/scene/component.h"

namespace engine {

// The sun: it shines along the forward axis of its object, on everything alike. The first one that
// was enabled counts; without any the world has an ordinary afternoon.
class Light final : public Component {
 public:
  static void Describe(TypeBuilder<Light>& type);

  static Ref<Light> GetSun();

  Colour colour = white;
  float intensity = 1;
  // The light of the sky, which also reaches the shadows.
  Colour ambient{0.45f, 0.5f, 0.6f, 1};
  bool castsShadows = true;

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
