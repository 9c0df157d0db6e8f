/*
 * Stores a material's values and counts their changes. Floats and named colours pass through
 * GetVector and SetVector, which keep the main colour in colour_ and other names in values_.
 * Setting an equal colour or vector leaves version_ alone, so caches stay valid.
 */
#include "engine/pictures/material.h"

#include <utility>

#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(Material);

namespace {

constexpr std::string_view mainColourName = "_Color";

}  // namespace

void Material::Describe(TypeBuilder<Material>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(Material, shader_, colour_, mainTexture_, values_);
}

void Material::SetShader(std::string shader) {
  // Raises the version even if the name is the same as before.
  shader_ = std::move(shader);
  ++version_;
}

void Material::SetColour(const Colour& colour) {
  if (!(colour_ == colour)) {
    colour_ = colour;
    ++version_;
  }
}

float Material::GetFloat(std::string_view name) const {
  return GetVector(name).x;
}

void Material::SetFloat(std::string_view name, float value) {
  // For the main colour, 0.5 gives red 0.5, and green, blue and alpha 0.
  SetVector(name, glm::vec4(value, 0, 0, 0));
}

Colour Material::GetColour(std::string_view name) const {
  // Check this first, because GetVector returns zeros for a missing name, not white.
  if (!HasValue(name)) {
    return white;
  }
  const glm::vec4 value = GetVector(name);
  return {value.x, value.y, value.z, value.w};
}

void Material::SetColour(std::string_view name, const Colour& colour) {
  SetVector(name, {colour.red, colour.green, colour.blue, colour.alpha});
}

glm::vec4 Material::GetVector(std::string_view name) const {
  if (name == mainColourName) {
    return {colour_.red, colour_.green, colour_.blue, colour_.alpha};
  }
  const auto value = values_.find(std::string(name));
  return value != values_.end() ? value->second : glm::vec4(0);
}

void Material::SetVector(std::string_view name, const glm::vec4& value) {
  // Shaders know the main colour by this name, but it has a member of its own.
  if (name == mainColourName) {
    SetColour(Colour{value.x, value.y, value.z, value.w});
    return;
  }
  const auto [entry, isNew] = values_.try_emplace(std::string(name), value);
  // A new name counts as a change even with the value 0, because GetColour returned white for it
  // until now.
  const bool hasChanged = isNew || entry->second != value;
  if (hasChanged) {
    entry->second = value;
    ++version_;
  }
}

bool Material::HasValue(std::string_view name) const {
  return name == mainColourName || values_.contains(std::string(name));
}

}  // namespace engine
