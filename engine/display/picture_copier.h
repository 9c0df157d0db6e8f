#pragma once

#include <glm/vec2.hpp>

#include "engine/display/shader_program.h"

namespace engine {

// Copies a texture to the whole viewport. Without a graphics card, this can be three times as fast
// as glBlitFramebuffer. To be that fast, the target must have no depth buffer, and both the texture
// and the target must store their colours as BGRA, like a window.
class PictureCopier {
 public:
  PictureCopier();

  // Fills the viewport with the lower left part of the texture. `part` is the size of that part, as
  // fractions of the texture's width and height: (1, 1) is the whole texture.
  void Copy(GLuint texture, const glm::vec2& part, GLint filter) const;

 private:
  ShaderProgram shader_;
  GLint part_;
  GlHandle vertexArray_;
};

}  // namespace engine
