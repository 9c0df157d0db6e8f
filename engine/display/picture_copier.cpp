#include "engine/display/picture_copier.h"

namespace engine {

namespace {

constexpr const char* copyVertexShader = R"(
uniform vec2 part;
out vec2 uv;
void main() {
  vec2 corner = vec2(gl_VertexID / 2, gl_VertexID % 2);
  uv = corner * part;
  gl_Position = vec4(corner * 2 - 1, 0, 1);
}
)";

// Don't add anything to this shader. Software drivers have a fast path for plain copies, but not
// for anything more complex.
constexpr const char* copyFragmentShader = R"(
in vec2 uv;
uniform sampler2D picture;
out vec4 result;
void main() {
  result = texture(picture, uv);
}
)";

}  // namespace

PictureCopier::PictureCopier()
    : shader_(copyVertexShader, copyFragmentShader),
      part_(shader_.Find("part")),
      vertexArray_(GlHandle::MakeVertexArray()) {
}

void PictureCopier::Copy(GLuint texture, const glm::vec2& part, GLint filter) const {
  shader_.Use();
  glUniform2f(part_, part.x, part.y);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_STENCIL_TEST);
  glDisable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  glBindVertexArray(vertexArray_.Get());
  glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

}  // namespace engine
