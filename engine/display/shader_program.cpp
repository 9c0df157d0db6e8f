/*
 * Compiles a vertex and a fragment shader, links them into a program and passes values to its
 * uniforms. Failures throw in the constructor, so a finished ShaderProgram is always linked.
 */
#include "engine/display/shader_program.h"

#include <glm/gtc/type_ptr.hpp>

#include "engine/base/errors.h"

namespace engine {

namespace {

// Puts the version line in front of the source, so the sources must not contain one of their own.
GlHandle Compile(GLenum kind, std::string_view source) {
  GlHandle shader(glCreateShader(kind), [](GLuint old) { glDeleteShader(old); });
  const char* const parts[] = {"#version 330 core\n", source.data()};
  constexpr GLint untilNull = -1;
  // A string_view needn't end with a null character, so pass its length.
  const GLint lengths[] = {untilNull, static_cast<GLint>(source.size())};
  glShaderSource(shader.Get(), 2, parts, lengths);
  glCompileShader(shader.Get());
  GLint compiled = 0;
  glGetShaderiv(shader.Get(), GL_COMPILE_STATUS, &compiled);
  if (compiled == 0) {
    std::string log(2000, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader.Get(), static_cast<GLsizei>(log.size()), &length, log.data());
    // `length` excludes the null character at the end. Messages that don't fit into the buffer are
    // cut off.
    log.resize(static_cast<std::size_t>(length));
    throw InvalidOperationError("A shader does not compile: " + log);
  }
  return shader;
}

}  // namespace

ShaderProgram::ShaderProgram(std::string_view vertexSource, std::string_view fragmentSource)
    : program_(glCreateProgram(), [](GLuint old) { glDeleteProgram(old); }) {
  // These handles delete the shaders when the constructor ends, but OpenGL keeps attached shaders
  // until the program is deleted too.
  const GlHandle vertex = Compile(GL_VERTEX_SHADER, vertexSource);
  const GlHandle fragment = Compile(GL_FRAGMENT_SHADER, fragmentSource);
  glAttachShader(program_.Get(), vertex.Get());
  glAttachShader(program_.Get(), fragment.Get());
  glLinkProgram(program_.Get());
  GLint linked = 0;
  glGetProgramiv(program_.Get(), GL_LINK_STATUS, &linked);
  // Linking fails, for example, if the fragment shader reads an input that the vertex shader
  // doesn't write, or declares it with another type.
  if (linked == 0) {
    throw InvalidOperationError("The two halves of a shader do not fit together.");
  }
}

// Also use this for samplers, whose value is the index of a texture unit.
void SetUniform(GLint place, int value) {
  glUniform1i(place, value);
}

void SetUniform(GLint place, float value) {
  glUniform1f(place, value);
}

void SetUniform(GLint place, const glm::vec2& value) {
  glUniform2fv(place, 1, glm::value_ptr(value));
}

void SetUniform(GLint place, const glm::vec3& value) {
  glUniform3fv(place, 1, glm::value_ptr(value));
}

void SetUniform(GLint place, const glm::vec4& value) {
  glUniform4fv(place, 1, glm::value_ptr(value));
}

void SetUniform(GLint place, const glm::mat4& value) {
  // GL_FALSE means no transposing, because glm stores matrices column by column, as OpenGL
  // expects.
  glUniformMatrix4fv(place, 1, GL_FALSE, glm::value_ptr(value));
}

}  // namespace engine
