#pragma once

#include <glm/vec2.hpp>

#include "engine/display/shader_program.h"

namespace engine {

// Copies a texture over the whole viewport. Without a graphics card this takes a third of the time
// of glBlitFramebuffer, provided that the target has no depths and both keep their bytes in the
// order of a window's.
class PictureCopier {
 public:
  PictureCopier();

  // The part is counted from the texture's lower left corner, each side from 0 to 1.
  void Copy(GLuint texture, const glm::vec2& part, GLint filter) const;

 private:
  ShaderProgram shader_;
  GLint part_;
  GlHandle layout_;
};

}  // namespace engine
