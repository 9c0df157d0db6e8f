#include "engine/display/static_layer.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/matrix_access.hpp>
#include <glm/matrix.hpp>
#include <string>

#include "engine/display/shading.h"

namespace engine {

namespace {

constexpr const char* lightVertexShader = R"(
layout(location = 0) in vec2 corner;
uniform vec2 side;
void main() {
  gl_Position = vec4(corner * side - 1, 0, 1);
}
)";

// Calculates how much darker the shadows of moving things make each pixel. The colours of the
// layer's copy are multiplied by the result.
constexpr const char* lightFragmentShader = R"(
uniform sampler2D depths;
uniform sampler2DShadow shadows;
uniform sampler2DShadow stillShadows;
uniform mat4 clipToWorld;
uniform mat4 worldToMap;
uniform float shadowPixel;
uniform vec3 towardsSun;
// The size of a pixel in the world, at distance 1.
uniform float pixelSize;
out vec4 result;
void main() {
  // Find the place in the world that this pixel shows.
  vec3 seen = vec3(gl_FragCoord.xy / vec2(textureSize(depths, 0)), texelFetch(depths, ivec2(gl_FragCoord.xy), 0).r);
  vec4 world = clipToWorld * vec4(seen * 2 - 1, 1);
  vec3 place = world.xyz / world.w;
  vec3 right = dFdx(place);
  vec3 up = dFdy(place);
  // At the edge between two surfaces, the computed normal would be meaningless, so use a normal
  // that points up.
  // For a perspective camera, `world.w` is 1 / distance, so this compares sizes on the screen.
  bool isOneSurface = max(length(right), length(up)) * world.w < 4 * pixelSize;
  vec3 normal = isOneSurface ? normalize(cross(up, right)) : vec3(0, 1, 0);
  vec3 spot = (worldToMap * vec4(place + normal * (2 * shadowPixel), 1)).xyz;
  float sky = 0.8 + 0.2 * normal.y;
  float sun = max(dot(normal, towardsSun), 0);
  result = vec4(1);
  // There is nothing to shade in the background, which has the largest depth.
  if (seen.z < 1) {
    vec3 lightInLayer = MixLight(sky, sun * texture(stillShadows, spot));
    vec3 lightWithAllShadows = MixLight(sky, sun * texture(shadows, spot));
    result.rgb = lightWithAllShadows / lightInLayer;
  }
}
)";

constexpr int depthsUnit = 0;
constexpr int shadowsUnit = 1;
constexpr int stillShadowsUnit = 2;

// ShowShadows divides the image into squares with this side, in pixels. To save time, it only
// shades those that the shadow of a moving thing may reach.
constexpr int squareSide = 16;
// The corners of the two triangles that make up a square.
constexpr glm::vec2 squareCorners[] = {{0, 0}, {0, 1}, {1, 1}, {0, 0}, {1, 1}, {1, 0}};

// Returns how many columns and rows of squares cover the image. The last ones may be cut off.
glm::ivec2 CountSquares(const glm::ivec2& imageSize) {
  return (imageSize + squareSide - 1) / squareSide;
}

// Returns the height in clip space of a thing that is 1 unit tall. For a perspective camera, this
// is its height at a distance of 1 unit.
float GetClipPerUnit(const glm::mat4& worldToClip) {
  return glm::length(glm::vec3(glm::row(worldToClip, 1)));
}

}  // namespace

StaticLayer::StaticLayer()
    : shader_(lightVertexShader, std::string(lightShading) + lightFragmentShader),
      side_(shader_.Find("side")),
      clipToWorld_(shader_.Find("clipToWorld")),
      worldToMap_(shader_.Find("worldToMap")),
      pixelSize_(shader_.Find("pixelSize")),
      shadowPixel_(shader_.Find("shadowPixel")),
      towardsSun_(shader_.Find("towardsSun")),
      light_(shader_),
      vertexArray_(GlHandle::MakeVertexArray()),
      corners_(GlHandle::MakeBuffer()) {
  shader_.Use();
  SetUniform(shader_.Find("depths"), depthsUnit);
  SetUniform(shader_.Find("shadows"), shadowsUnit);
  SetUniform(shader_.Find("stillShadows"), stillShadowsUnit);
  glBindVertexArray(vertexArray_.Get());
  glBindBuffer(GL_ARRAY_BUFFER, corners_.Get());
  glEnableVertexAttribArray(0);
  glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(glm::vec2), nullptr);
}

bool StaticLayer::TrackCamera(const glm::mat4& worldToClip, const glm::ivec2& size) {
  const bool isUnchanged = worldToClip == worldToClip_ && size == size_;
  worldToClip_ = worldToClip;
  size_ = size;
  return isUnchanged;
}

bool StaticLayer::Begin(const Look& look) {
  if (look_ == look) {
    return false;
  }
  look_ = look;
  target_.Begin(look.size);
  glClearColor(look.background.red, look.background.green, look.background.blue, 1);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  return true;
}

void StaticLayer::Show(RenderTarget& picture, const SunShadows* shadows) {
  picture.Copy(target_);
  if (shadows != nullptr) {
    ShowShadows(*shadows);
  }
}

void StaticLayer::ShowShadows(const SunShadows& shadows) {
  FindShadedSquares(shadows);
  const ShadowMap& map = shadows.GetMap();
  shader_.Use();
  // The size of a square in clip space, in which the image is 2 units wide and high.
  const glm::vec2 side = 2.0f * float(squareSide) / glm::vec2(size_);
  glUniform2f(side_, side.x, side.y);
  SetUniform(clipToWorld_, glm::inverse(look_.worldToClip));
  SetUniform(worldToMap_, map.GetWorldToMap());
  SetUniform(pixelSize_, 2 / (GetClipPerUnit(worldToClip_) * float(size_.y)));
  SetUniform(shadowPixel_, map.GetPixelSize());
  SetUniform(towardsSun_, -map.GetSunDirection());
  light_.Set(look_.light);
  target_.BindDepths(depthsUnit);
  map.Bind(shadowsUnit);
  map.BindStaticLayer(stillShadowsUnit);
  glBindVertexArray(vertexArray_.Get());
  glBindBuffer(GL_ARRAY_BUFFER, corners_.Get());
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices_.size() * sizeof(glm::vec2)), vertices_.data(),
               GL_STREAM_DRAW);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  // Multiply the colours of the layer's copy by the result of the shader.
  glEnable(GL_BLEND);
  glBlendFunc(GL_ZERO, GL_SRC_COLOR);
  glDrawArrays(GL_TRIANGLES, 0, GLsizei(vertices_.size()));
}

void StaticLayer::FindShadedSquares(const SunShadows& shadows) {
  const glm::ivec2 count = CountSquares(size_);
  squares_.assign(std::size_t(count.x) * std::size_t(count.y), 0);
  vertices_.clear();
  const glm::vec3& sun = shadows.GetMap().GetSunDirection();
  const float squaresPerUnit =
      GetClipPerUnit(worldToClip_) * float(size_.y) / (2 * float(squareSide));
  for (const MeshCopy& caster : shadows.GetMoving()) {
    // The shadow reaches from the thing to the ground. If the sun is low, don't follow it farther
    // than 10 times the thing's height.
    const float height = std::max(caster.centre.y + caster.radius, 0.0f);
    const glm::vec3 ground = caster.centre + sun * (height / std::max(-sun.y, 0.1f));
    const glm::vec4 start = worldToClip_ * glm::vec4(caster.centre, 1);
    const glm::vec4 end = worldToClip_ * glm::vec4(ground, 1);
    // For a perspective camera, w is the distance. Nearer things look larger.
    const float nearest = std::max(std::min(start.w, end.w), 0.01f);
    const auto toSquares = [&](const glm::vec4& clip) {
      return (glm::vec2(clip) / std::max(clip.w, nearest) + 1.0f) / 2.0f * glm::vec2(size_) /
             float(squareSide);
    };
    const glm::vec2 from = toSquares(start);
    // Make this radius larger than the caster's, to include the shadow's soft edge and squares that
    // the shadow only touches at a corner.
    const float radius = caster.radius * squaresPerUnit / nearest * 1.15f + 0.8f;
    AddSquaresAlong(from, toSquares(end) - from, radius);
  }
}

void StaticLayer::AddSquaresAlong(const glm::vec2& start, const glm::vec2& way, float radius) {
  const glm::ivec2 count = CountSquares(size_);
  const glm::ivec2 first = glm::max(glm::min(start, start + way) - radius, 0.0f);
  const glm::ivec2 last = glm::min(glm::ivec2(glm::max(start, start + way) + radius), count - 1);
  for (int row = first.y; row <= last.y; ++row) {
    for (int column = first.x; column <= last.x; ++column) {
      char& isShaded = squares_[std::size_t(row * count.x + column)];
      if (isShaded != 0) {
        continue;
      }
      const glm::vec2 corner(column, row);
      const glm::vec2 middle = corner + 0.5f - start;
      // The point of the line that is closest to the middle, as a fraction of the line's length.
      const float part = glm::dot(middle, way) / std::max(glm::dot(way, way), 0.01f);
      if (glm::distance(middle, way * glm::clamp(part, 0.0f, 1.0f)) < radius) {
        isShaded = 1;
        for (const glm::vec2& place : squareCorners) {
          vertices_.push_back(corner + place);
        }
      }
    }
  }
}

}  // namespace engine
