#include "engine/world/light.h"

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Light);

void Light::Describe(TypeBuilder<Light>& type) {
  type.Base<Component>();
  type.Member("colour", &Light::colour);
}

}  // namespace engine
