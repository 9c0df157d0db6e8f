#pragma once

#include "engine/maths/colour.h"
#include "engine/scene/component.h"

namespace engine {

// The light of the sun and the sky. For natural colours, choose values for which ambient +
// intensity * sin(angle between sun and horizon) is about 1.05: flat ground then appears in its own
// colour. Brighter light washes out colours and hides the shapes of white objects.
struct LightSettings {
  Colour colour{1, 0.94f, 0.82f, 1};
  float intensity = 0.74f;
  // The light from the sky, which also reaches the shadows.
  Colour ambient{0.57f, 0.6f, 0.66f, 1};
  bool castsShadows = true;

  bool operator==(const LightSettings&) const = default;
};

// The sun, which shines on everything along the forward axis of its scene object. Without a light,
// the world uses the default values of LightSettings.
class Light final : public Component, public LightSettings {
 public:
  static void Describe(TypeBuilder<Light>& type);

  // Returns the light that was enabled first. The others have no effect.
  static Ref<Light> GetSun();

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace engine
