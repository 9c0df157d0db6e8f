#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include "engine/display/gl_handle.h"
#include "engine/display/picture_quality.h"
#include "engine/display/shader_program.h"

namespace engine {

// A depth map of the world as seen from the sun. Whatever the sun can't see lies in the shadow.
// There are two layers, so that things that never move need to be drawn only once.
class ShadowMap {
 public:
  explicit ShadowMap(PictureQuality quality);

  // Makes the map cover at least the given sphere. Returns true if the map has changed, because all
  // shadows must then be redrawn.
  bool Cover(const glm::vec3& sunDirection, const glm::vec3& centre, float radius);
  // Whether the shadow of the sphere may reach the area that the map covers.
  bool CanBeShadedBy(const glm::vec3& centre, float radius) const;

  // Begins the layer of things that stand still. Draw the things that cast shadows, then call End.
  void BeginStaticLayer();
  // Begins the layer of moving things, as a copy of the static layer. Draw the moving things that
  // cast shadows, then call End.
  void BeginMovingLayer();
  void End() const;

  // Converts from world space to the space of the map, in which both axes and the depth go from 0
  // to 1.
  const glm::mat4& GetWorldToMap() const { return worldToMap_; }
  // Returns the size of the map's pixels in the world.
  float GetPixelSize() const;
  void Bind(GLenum unit) const;
  // Binds the map without the shadows of moving things.
  void BindStaticLayer(GLenum unit) const;
  const glm::vec3& GetSunDirection() const { return sunDirection_; }

 private:
  struct Layer {
    explicit Layer(int side);
    GlHandle depth;
    GlHandle target;
  };

  void Begin(const Layer& layer);

  // The width and the height of the map, in pixels.
  int side_;
  ShaderProgram shader_;
  GLint matrix_;
  Layer static_;
  Layer staticAndMoving_;

  glm::vec3 sunDirection_{0};
  glm::vec3 centre_{0};
  float radius_ = 0;
  glm::mat4 worldToClip_{1};
  glm::mat4 worldToMap_{1};
};

}  // namespace engine
