/*
 * Keeps the enabled lights in one list, shared through the ActiveLights service, whose front entry
 * is the sun. When the sun is disabled, the next light in the list takes over.
 */
#include "engine/world/light.h"

#include <vector>

#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// The active lights, in the order in which they were enabled.
struct ActiveLights {
  std::vector<Ref<Light>> lights;
};

}  // namespace

ENGINE_REGISTER_TYPE(Light);

void Light::Describe(TypeBuilder<Light>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(Light, colour, intensity, ambient, castsShadows);
}

Ref<Light> Light::GetSun() {
  const std::vector<Ref<Light>>& lights = GetService<ActiveLights>().lights;
  return lights.empty() ? nullptr : lights.front();
}

void Light::OnEnabled() {
  // A light that is disabled and enabled again goes to the back.
  GetService<ActiveLights>().lights.push_back(Ref<Light>(this));
}

void Light::OnDisabled() {
  std::erase(GetService<ActiveLights>().lights, Ref<Light>(this));
}

}  // namespace engine
