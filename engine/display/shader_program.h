#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <string>
#include <string_view>

#include "engine/display/gl_handle.h"

namespace engine {

// A vertex shader linked with a fragment shader. The constructor throws an InvalidOperationError
// with the compiler's message if there is a mistake in them.
class ShaderProgram {
 public:
  ShaderProgram(std::string_view vertexSource, std::string_view fragmentSource);

  void Use() const { glUseProgram(program_.Get()); }

  // Returns a uniform's location. Look it up once and keep it. It is -1 if the shader doesn't use
  // the uniform; setting it then does nothing.
  GLint Find(const char* name) const { return glGetUniformLocation(program_.Get(), name); }

 private:
  GlHandle program_;
};

// These set a uniform of the shader program in use.
void SetUniform(GLint place, int value);
void SetUniform(GLint place, float value);
void SetUniform(GLint place, const glm::vec2& value);
void SetUniform(GLint place, const glm::vec3& value);
void SetUniform(GLint place, const glm::vec4& value);
void SetUniform(GLint place, const glm::mat4& value);

}  // namespace engine
