#pragma once

#include "engine/display/shader_program.h"
#include "engine/world/light.h"

namespace engine {

// What lightShading asks of the sun and the sky.
class LightUniforms {
 public:
  explicit LightUniforms(const ShaderProgram& shader);

  // For the program in use.
  void Set(const LightSettings& light) const;

 private:
  GLint sunColour_;
  GLint ambient_;
};

}  // namespace engine
