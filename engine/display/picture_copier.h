#pragma once

#include <glm/vec2.hpp>

#include "engine/display/shader_program.h"

namespace engine {

// Copies a texture to the whole viewport. Without a graphics card, this is three times as fast as
// glBlitFramebuffer if the target has no depth buffer, and if both pictures store their colours in
// the byte order of a window.
class PictureCopier {
 public:
  PictureCopier();

  // Copies the lower left part of the texture. A part of (1, 1) is the whole texture.
  void Copy(GLuint texture, const glm::vec2& part, GLint filter) const;

 private:
  ShaderProgram shader_;
  GLint part_;
  GlHandle vertexArray_;
};

}  // namespace engine
