#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <string>
#include <string_view>

#include "engine/display/gl_handle.h"

namespace engine {

// A vertex and a fragment shader. Raises an InvalidOperationError with the compiler's words when
// either has a mistake.
class ShaderProgram {
 public:
  ShaderProgram(std::string_view vertexSource, std::string_view fragmentSource);

  void Use() const { glUseProgram(program_.Get()); }

  // Where a value goes, to be looked up once. What the shader does not have, or does not use, is
  // -1, and setting it does nothing.
  GLint Find(const char* name) const { return glGetUniformLocation(program_.Get(), name); }

 private:
  GlHandle program_;
};

// Of the program in use.
void SetUniform(GLint place, int value);
void SetUniform(GLint place, float value);
void SetUniform(GLint place, const glm::vec3& value);
void SetUniform(GLint place, const glm::vec4& value);
void SetUniform(GLint place, const glm::mat4& value);

}  // namespace engine
