#include "engine/display/shadow_map.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/maths/rotation.h"

namespace engine {

namespace {

constexpr int side = 2048;

constexpr const char* shadowVertexShader = R"(
layout(location = 0) in vec3 position;
layout(location = 4) in mat4 toWorld;
uniform mat4 matrix;
void main() {
  gl_Position = matrix * (toWorld * vec4(position, 1));
}
)";

}  // namespace

ShadowMap::ShadowMap()
    : shader_(shadowVertexShader, "void main() {}"),
      matrix_(shader_.Find("matrix")),
      depth_(GlHandle::MakeTexture()),
      target_(GlHandle::MakeFramebuffer()) {
  glBindTexture(GL_TEXTURE_2D, depth_.Get());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, side, side, 0, GL_DEPTH_COMPONENT, GL_FLOAT,
               nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  // Reading it answers how much of a point is in the light.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  glBindFramebuffer(GL_FRAMEBUFFER, target_.Get());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth_.Get(), 0);
  glDrawBuffer(GL_NONE);
  glReadBuffer(GL_NONE);
}

void ShadowMap::Begin(const glm::vec3& sunDirection, const glm::vec3& centre, float radius) {
  const glm::quat toSun = glm::conjugate(LookRotation(sunDirection));
  // In whole pixels, so that edges do not tremble while the camera moves.
  const float pixel = 2 * radius / side;
  const glm::vec3 middle = glm::floor(toSun * centre / pixel) * pixel;
  const glm::mat4 worldToClip =
      glm::orthoLH_NO(-radius, radius, -radius, radius, -2 * radius, 2 * radius) *
      glm::translate(glm::mat4(1), -middle) * glm::mat4_cast(toSun);
  worldToMap_ = glm::translate(glm::mat4(1), glm::vec3(0.5f)) *
                glm::scale(glm::mat4(1), glm::vec3(0.5f)) * worldToClip;
  glBindFramebuffer(GL_FRAMEBUFFER, target_.Get());
  glViewport(0, 0, side, side);
  glEnable(GL_DEPTH_TEST);
  glDepthMask(GL_TRUE);
  glClear(GL_DEPTH_BUFFER_BIT);
  // Keeps surfaces from shading themselves.
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(2, 4);
  shader_.Use();
  SetUniform(matrix_, worldToClip);
}

void ShadowMap::End() const {
  glDisable(GL_POLYGON_OFFSET_FILL);
}

void ShadowMap::Bind(GLenum unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, depth_.Get());
}

}  // namespace engine
