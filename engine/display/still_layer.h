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

// A picture of the ground, the buildings and whatever else stands still before a camera that does,
// too. It is drawn once and then copied into each picture, which takes a fraction of the time on
// machines without a graphics card. The shadows of walkers are added to the copy.
class StillLayer {
 public:
  // All that the layer's look follows from.
  struct Look {
    glm::mat4 worldToClip{0};
    glm::ivec2 size{0};
    // The version of the things in it.
    int things = 0;
    Colour background;
    LightSettings light;
    glm::vec3 sunDirection{0};
    // Of the shadows.
    glm::mat4 worldToMap{0};

    bool operator==(const Look&) const = default;
  };

  StillLayer();

  // Once for each picture, before anything else: whether the camera stands still. While it moves
  // there is nothing to keep.
  bool IsOfUse(const glm::mat4& worldToClip, const glm::ivec2& size);
  // Whether the layer must be drawn anew; it is then the target of all drawing.
  bool Begin(const Look& look);
  // Fills the picture with the layer and the shadows that fall on it. It must have the same size.
  void Show(RenderTarget& picture, const SunShadows* shadows);

 private:
  void ShowShadows(const SunShadows& shadows);
  // Collects the parts of the picture that a shadow of something that moves may reach.
  void FindShadedSquares(const SunShadows& shadows);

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
  GlHandle layout_;
  GlHandle corners_;
  // Whether they are among the vertices, row by row.
  std::vector<char> squares_;
  std::vector<glm::vec2> vertices_;
};

}  // namespace engine
