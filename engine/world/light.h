#pragma once

#include "engine/maths/colour.h"
#include "engine/scene/component.h"

namespace engine {

// Flat ground has its own colour when ambient + intensity * (sine of the sun's height) is about
// 1.05. Brighter light bleaches colours and hides the shapes of white things.
struct LightSettings {
  Colour colour{1, 0.94f, 0.82f, 1};
  float intensity = 0.74f;
  // The light of the sky, which also reaches the shadows.
  Colour ambient{0.57f, 0.6f, 0.66f, 1};
  bool castsShadows = true;

  bool operator==(const LightSettings&) const = default;
};

// The sun: it shines along the forward axis of its object, on everything alike. The first one that
// was enabled counts; without any the world has an ordinary afternoon, with these same values.
class Light final : public Component, public LightSettings {
 public:
  static void Describe(TypeBuilder<Light>& type);

  static Ref<Light> GetSun();

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
