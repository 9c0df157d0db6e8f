#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include "engine/display/gl_handle.h"
#include "engine/display/picture_quality.h"
#include "engine/display/shader_program.h"

namespace engine {

// How far the sun's light reaches, as seen from the sun. Drawn in two layers, so that what never
// moves needs to be drawn only once.
class ShadowMap {
 public:
  explicit ShadowMap(PictureQuality quality);

  // The map covers at least the ball. Returns whether it covers another place than before, and so
  // whether all layers must be drawn anew: small steps of a camera change nothing.
  bool Cover(const glm::vec3& sunDirection, const glm::vec3& centre, float radius);
  // Whether a ball throws its shadow into what the map covers.
  bool IsReachedFrom(const glm::vec3& centre, float radius) const;

  // What is drawn after these casts shadows. The moving layer begins with the still one.
  void BeginStillLayer();
  void BeginMovingLayer();
  void End() const;

  // From the world to the map: both axes and the depth run from 0 to 1.
  const glm::mat4& GetWorldToMap() const { return worldToMap_; }
  // In the world.
  float GetPixelSize() const;
  void Bind(GLenum unit) const;
  // Without what moves.
  void BindStillLayer(GLenum unit) const;
  const glm::vec3& GetSunDirection() const { return sunDirection_; }

 private:
  struct Layer {
    explicit Layer(int side);
    GlHandle depth;
    GlHandle target;
  };

  void Begin(const Layer& layer);

  // In pixels.
  int side_;
  ShaderProgram shader_;
  GLint matrix_;
  Layer still_;
  Layer all_;

  glm::vec3 sunDirection_{0};
  glm::vec3 centre_{0};
  float radius_ = 0;
  glm::mat4 worldToClip_{1};
  glm::mat4 worldToMap_{1};
};

}  // namespace engine
