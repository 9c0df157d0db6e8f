#include "engine/display/shadow_map.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/maths/rotation.h"

namespace engine {

namespace {

constexpr const char* shadowVertexShader = R"(
layout(location = 0) in vec3 position;
layout(location = 4) in mat4 toWorld;
uniform mat4 matrix;
void main() {
  gl_Position = matrix * (toWorld * vec4(position, 1));
}
)";

}  // namespace

ShadowMap::Layer::Layer(int side)
    : depth(GlHandle::MakeTexture()), target(GlHandle::MakeFramebuffer()) {
  glBindTexture(GL_TEXTURE_2D, depth.Get());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, side, side, 0, GL_DEPTH_COMPONENT, GL_FLOAT,
               nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  // Treat everything outside the map as lit.
  constexpr float farthest[] = {1, 1, 1, 1};
  glTexParameterfv(GL_TEXTURE_2D, GL_TEXTURE_BORDER_COLOR, farthest);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_BORDER);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_BORDER);
  // Make a texture lookup compare depths, so that it returns how much light reaches the point, from
  // 0 to 1.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  glBindFramebuffer(GL_FRAMEBUFFER, target.Get());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth.Get(), 0);
  glDrawBuffer(GL_NONE);
  glReadBuffer(GL_NONE);
}

ShadowMap::ShadowMap(PictureQuality quality)
    : side_(quality == PictureQuality::Fine ? 2048 : 1024),
      shader_(shadowVertexShader, "void main() {}"),
      matrix_(shader_.Find("matrix")),
      static_(side_),
      staticAndMoving_(side_) {
}

bool ShadowMap::Cover(const glm::vec3& sunDirection, const glm::vec3& centre, float radius) {
  // Cover a little more than necessary, so that the same map can be used while the camera moves a
  // little. But don't keep a map that is much too large, because its shadows would be coarse.
  constexpr float margin = 1.1f;
  constexpr float maxMargin = 1.3f;
  if (sunDirection == sunDirection_ && glm::distance(centre, centre_) + radius <= radius_ &&
      radius_ <= radius * maxMargin) {
    return false;
  }
  sunDirection_ = sunDirection;
  radius_ = radius * margin;
  const glm::quat toSun = glm::conjugate(LookRotation(sunDirection));
  // Move the map by whole pixels, so that the shadows' edges don't flicker while the camera moves.
  const float pixel = GetPixelSize();
  const glm::vec3 middle = glm::floor(toSun * centre / pixel) * pixel;
  centre_ = centre;
  // Look in the direction of the sunlight, with the sphere in the middle.
  worldToClip_ = glm::orthoLH_NO(-radius_, radius_, -radius_, radius_, -2 * radius_, 2 * radius_) *
                 glm::translate(glm::mat4(1), -middle) * glm::mat4_cast(toSun);
  // Clip space goes from -1 to 1, the map from 0 to 1.
  worldToMap_ = glm::translate(glm::mat4(1), glm::vec3(0.5f)) *
                glm::scale(glm::mat4(1), glm::vec3(0.5f)) * worldToClip_;
  return true;
}

bool ShadowMap::CanBeShadedBy(const glm::vec3& centre, float radius) const {
  // A shadow falls in the direction of the sunlight, so only the distance across it matters.
  const glm::vec3 way = centre - centre_;
  const glm::vec3 wayAcross = way - sunDirection_ * glm::dot(way, sunDirection_);
  return glm::length(wayAcross) <= radius_ + radius;
}

float ShadowMap::GetPixelSize() const {
  return 2 * radius_ / static_cast<float>(side_);
}

void ShadowMap::BeginStaticLayer() {
  Begin(static_);
  glClear(GL_DEPTH_BUFFER_BIT);
}

void ShadowMap::BeginMovingLayer() {
  // Copy the texture directly if the driver can do that. This needs OpenGL 4.3 or an extension.
  if (epoxy_gl_version() >= 43 || epoxy_has_gl_extension("GL_ARB_copy_image")) {
    glCopyImageSubData(static_.depth.Get(), GL_TEXTURE_2D, 0, 0, 0, 0, staticAndMoving_.depth.Get(),
                       GL_TEXTURE_2D, 0, 0, 0, 0, side_, side_, 1);
  } else {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_.target.Get());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, staticAndMoving_.target.Get());
    glBlitFramebuffer(0, 0, side_, side_, 0, 0, side_, side_, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
  }
  Begin(staticAndMoving_);
}

void ShadowMap::Begin(const Layer& layer) {
  glBindFramebuffer(GL_FRAMEBUFFER, layer.target.Get());
  glViewport(0, 0, side_, side_);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDepthMask(GL_TRUE);
  // Don't cut off things between the sun and the near plane, because they cast shadows, too.
  glEnable(GL_DEPTH_CLAMP);
  // Push the depths back a little, so that surfaces don't cast shadows on themselves.
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(2, 4);
  shader_.Use();
  SetUniform(matrix_, worldToClip_);
}

void ShadowMap::End() const {
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_DEPTH_CLAMP);
}

void ShadowMap::Bind(GLenum unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, staticAndMoving_.depth.Get());
}

void ShadowMap::BindStaticLayer(GLenum unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, static_.depth.Get());
}

}  // namespace engine
