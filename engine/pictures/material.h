#pragma once

#include <glm/vec4.hpp>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/assets/data_asset.h"
#include "engine/maths/colour.h"
#include "engine/pictures/texture.h"

namespace engine {

// How a surface looks: the name of a shader, and the values that it reads. Shared by all that is
// drawn with it; copy it (Instantiate) to change one of them alone.
//
// A value that the shader does not know does no harm, and one that was never set reads as 0, white
// or nothing.
class Material final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Material>& type);

  // The main colour, "_Color".
  const Colour& GetColour() const { return colour_; }
  void SetColour(const Colour& colour);
  const Ref<Texture>& GetMainTexture() const { return mainTexture_; }

  float GetFloat(std::string_view name) const;
  void SetFloat(std::string_view name, float value);
  // Colours and other values of up to four parts share their names.
  Colour GetColour(std::string_view name) const;
  void SetColour(std::string_view name, const Colour& colour);
  glm::vec4 GetVector(std::string_view name) const;
  void SetVector(std::string_view name, const glm::vec4& value);
  bool HasValue(std::string_view name) const;

  // "greyscale", "gradient", ...; empty for the plain one.
  const std::string& GetShader() const { return shader_; }
  void SetShader(std::string shader);
  // Counts the changes, so that whoever keeps a copy knows when it is old.
  int GetVersion() const { return version_; }

 private:
  std::string shader_;
  int version_ = 0;
  Colour colour_ = white;
  Ref<Texture> mainTexture_;
  std::unordered_map<std::string, glm::vec4> values_;
};

}  // namespace engine
