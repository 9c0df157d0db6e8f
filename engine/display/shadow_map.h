#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include "engine/display/gl_handle.h"
#include "engine/display/shader_program.h"

namespace engine {

// How far the sun's light reaches, as seen from the sun.
class ShadowMap {
 public:
  ShadowMap();

  // Makes it the target of drawing, for what lies within the ball. What is drawn next casts
  // shadows.
  void Begin(const glm::vec3& sunDirection, const glm::vec3& centre, float radius);
  void End() const;

  // From the world to the map: both axes and the depth run from 0 to 1.
  const glm::mat4& GetWorldToMap() const { return worldToMap_; }
  void Bind(GLenum unit) const;

 private:
  ShaderProgram shader_;
  GLint matrix_;
  GlHandle depth_;
  GlHandle target_;
  glm::mat4 worldToMap_{1};
};

}  // namespace engine
