#pragma once

#include "engine/display/shader_program.h"
#include "engine/world/light.h"

namespace engine {

// The uniforms of lightShading: the light of the sun and of the sky.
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
