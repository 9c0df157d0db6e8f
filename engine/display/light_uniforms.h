#pragma once

#include "engine/display/shader_program.h"
#include "engine/world/light.h"

namespace engine {

// The colours of the sun's and the sky's light, as uniforms of a shader that contains lightShading
// (see shading.h).
class LightUniforms {
 public:
  explicit LightUniforms(const ShaderProgram& shader);

  // Sets the uniforms of the shader program in use.
  void Set(const LightSettings& light) const;

 private:
  GLint sunColour_;
  GLint ambient_;
};

}  // namespace engine
