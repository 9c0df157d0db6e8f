#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/display/light_uniforms.h"
#include "engine/display/render_target.h"
#include "engine/display/shader_program.h"
#include "engine/display/sun_shadows.h"
#include "engine/world/light.h"

namespace engine {

// A cached image of everything that doesn't move, such as the ground and the buildings. While the
// camera stands still, the layer is drawn only once and then copied into each frame. This is much
// faster on machines without a graphics card.
class StaticLayer {
 public:
  // Everything that affects how the layer looks. If any of it changes, the layer is redrawn.
  struct Look {
    glm::mat4 worldToClip{0};
    glm::ivec2 size{0};
    // From StaticObjects::GetVersion.
    int objectsVersion = 0;
    Colour background;
    LightSettings light;
    glm::vec3 sunDirection{0};
    // From ShadowMap::GetWorldToMap.
    glm::mat4 worldToMap{0};

    bool operator==(const Look&) const = default;
  };

  StaticLayer();

  // Remembers the camera's view, and returns whether it is the same as in the last frame. Only then
  // is it worth keeping a layer. Call this once for each frame, before the other functions.
  bool TrackCamera(const glm::mat4& worldToClip, const glm::ivec2& size);
  // Returns whether the layer must be redrawn. If so, all drawing now goes to the layer.
  bool Begin(const Look& look);
  // Copies the layer into `picture`, which must have the same size. Then adds the shadows of moving
  // things.
  void Show(RenderTarget& picture, const SunShadows* shadows);

 private:
  void ShowShadows(const SunShadows& shadows);
  // Divides the layer into squares, and finds those that the shadows of moving things may reach.
  void FindShadedSquares(const SunShadows& shadows);
  // Marks the squares whose middle is closer than `radius` to the line from `start` to
  // `start + way`, and adds their triangles. The side of a square is the unit of all lengths.
  void AddSquaresAlong(const glm::vec2& start, const glm::vec2& way, float radius);

  RenderTarget target_{PictureQuality::Fast};
  Look look_;
  glm::mat4 worldToClip_{0};
  glm::ivec2 size_{0};

  ShaderProgram shader_;
  GLint side_;
  GLint clipToWorld_;
  GLint worldToMap_;
  GLint pixelSize_;
  GLint shadowPixel_;
  GLint towardsSun_;
  LightUniforms light_;
  GlHandle vertexArray_;
  GlHandle corners_;
  // For each square of the layer, row by row: whether the shadow of a moving thing may reach it.
  std::vector<char> squares_;
  // The triangles that cover the squares marked in `squares_`.
  std::vector<glm::vec2> vertices_;
};

}  // namespace engine
