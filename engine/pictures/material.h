#pragma once

#include <glm/vec4.hpp>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/assets/data_asset.h"
#include "engine/maths/colour.h"
#include "engine/pictures/texture.h"

namespace engine {

// How a surface looks: the name of a shader, and the values that it reads. Changing a material
// changes all objects that use it. To change only one object, give it a copy, made with
// Instantiate.
//
// Values that the shader doesn't know are ignored. By default, numbers are 0, colours are white,
// and textures are null.
class Material final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Material>& type);

  // Returns the value "_Color", which is the main colour.
  const Colour& GetColour() const { return colour_; }
  void SetColour(const Colour& colour);
  const Ref<Texture>& GetMainTexture() const { return mainTexture_; }

  float GetFloat(std::string_view name) const;
  void SetFloat(std::string_view name, float value);
  // Each name has only one value, which is stored as a vector. So SetFloat also changes the colour
  // with the same name.
  Colour GetColour(std::string_view name) const;
  void SetColour(std::string_view name, const Colour& colour);
  glm::vec4 GetVector(std::string_view name) const;
  void SetVector(std::string_view name, const glm::vec4& value);
  bool HasValue(std::string_view name) const;

  // The name of the shader, for example "greyscale" or "gradient". Empty for the plain shader.
  const std::string& GetShader() const { return shader_; }
  void SetShader(std::string shader);
  // Increases with each change of the material, so that code that caches its values knows when to
  // update them.
  int GetVersion() const { return version_; }

 private:
  std::string shader_;
  int version_ = 0;
  Colour colour_ = white;
  Ref<Texture> mainTexture_;
  std::unordered_map<std::string, glm::vec4> values_;
};

}  // namespace engine
