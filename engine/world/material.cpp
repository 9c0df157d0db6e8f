/*
 * Registers the material type and describes its one member under the name "colour".
 */
#include "engine/world/material.h"

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Material);

void Material::Describe(TypeBuilder<Material>& type) {
  type.Base<DataAsset>();
  type.Member("colour", &Material::colour_);
}

}  // namespace engine
