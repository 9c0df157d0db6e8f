/*
 * Builds arrows, crosshairs and spheres out of straight debug lines. The shapes pass their points
 * to DrawLineFan or DrawLineStrip, or draw single lines themselves. In each case the lines end up
 * in LineAttributes::DrawLine, which applies the attributes and adds the line to the DebugLines
 * service.
 */
#include "framework/utilities/debug/debug_helper.h"

#include <array>
#include <cmath>
#include <glm/geometric.hpp>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/world/debug_lines.h"

namespace Brumbold::Helper {

using Maths::Angle;
using Maths::Normal;

void DebugHelper::LineAttributes::DrawLine(const glm::vec3& start, const glm::vec3& end) const {
  engine::DebugLine line{start, end};
  // Each case also sets the attributes of the cases below it.
  switch (type) {
    // For example, ColourDuration enters at the second case, sets the duration and the colour, and
    // leaves the depth test at the default of DebugLine.
    case Type::ColourDurationDepthTest:
      line.depthTest = depthTest;
      [[fallthrough]];
    case Type::ColourDuration:
      line.duration = duration;
      [[fallthrough]];
    case Type::Colour:
      line.colour = colour;
      [[fallthrough]];
    case Type::Default:
      engine::GetService<engine::DebugLines>().Add(line);
      return;
  }
  throw engine::ArgumentOutOfRangeError("Unexpected type " +
                                        std::to_string(static_cast<int>(type)));
}

void DebugHelper::DrawLineFan(std::span<const glm::vec3> points, const LineAttributes& attributes) {
  // Starting at 1 means that an empty span or a single point draws nothing, and points[0] is not
  // read then.
  for (std::size_t index = 1; index < points.size(); ++index) {
    attributes.DrawLine(points[0], points[index]);
  }
}

void DebugHelper::DrawLineStrip(std::span<const glm::vec3> points,
                                const LineAttributes& attributes) {
  for (std::size_t index = 1; index < points.size(); ++index) {
    attributes.DrawLine(points[index - 1], points[index]);
  }
}

void DebugHelper::DrawArrow(const glm::vec3& from, const glm::vec3& to,
                            const LineAttributes& attributes) {
  const float length = glm::length(to - from);
  const Normal direction = Normal::FromVectorBetween(from, to);
  // Choose an axis that isn't nearly parallel to the arrow, because the cross product of parallel
  // vectors is zero.
  constexpr float cosineOf45Degrees = 0.707f;
  // An arrow along the forward axis gives 1 here, so `up` is used below. An arrow along the up
  // axis gives 0, so `forward` is used. The absolute value treats opposite directions alike.
  const bool isAlongForwardAxis =
      std::abs(Normal::Dot(direction, Normal::forward)) > cosineOf45Degrees;
  // The direction, `upwards` and `sideways` are perpendicular to each other. Their signs don't
  // matter, because the arrowhead has a line on both sides of the shaft for each.
  const Normal upwards = Normal::Cross(
      direction, Normal::Cross(direction, isAlongForwardAxis ? Normal::up : Normal::forward));
  const Normal sideways = Normal::Cross(direction, upwards);
  // The arrowhead scales with the arrow: at length 10, it starts 2.5 before the tip and spreads by
  // 1 to each side.
  const glm::vec3 back = to - direction * (0.25f * length);
  const float spread = 0.1f * length;
  // The first line is the shaft, the others are the arrowhead.
  DrawLineFan(std::array{to, from, back + sideways * spread, back - sideways * spread,
                         back + upwards * spread, back - upwards * spread},
              attributes);
}

void DebugHelper::DrawCrosshair(const glm::vec3& position, float size,
                                const LineAttributes& attributes) {
  for (const Normal& side : {Normal::left, Normal::up, Normal::forward}) {
    attributes.DrawLine(position + side * size, position - side * size);
  }
}

void DebugHelper::DrawSphere(const glm::vec3& position, float radius, int numSegments,
                             const LineAttributes& attributes) {
  std::vector<glm::vec3> circleAroundX;
  std::vector<glm::vec3> circleAroundY;
  std::vector<glm::vec3> circleAroundZ;
  // The last point equals the first, to close the circles.
  for (int index = 0; index <= numSegments; ++index) {
    // With 4 segments, the angles are 0, 90, 180, 270 and 360 degrees, which gives five points and
    // four lines per circle. With 0 segments there is a single point, so DrawLineStrip draws
    // nothing.
    const Angle angle =
        Angle::FromDegrees(360.0f * static_cast<float>(index) / static_cast<float>(numSegments));
    const float sine = angle.Sin() * radius;
    const float cosine = angle.Cos() * radius;
    // Each circle keeps the centre's coordinate on the axis that it goes around.
    circleAroundX.push_back(position + glm::vec3(0, sine, cosine));
    circleAroundY.push_back(position + glm::vec3(sine, 0, cosine));
    circleAroundZ.push_back(position + glm::vec3(sine, cosine, 0));
  }
  DrawLineStrip(circleAroundX, attributes);
  DrawLineStrip(circleAroundY, attributes);
  DrawLineStrip(circleAroundZ, attributes);
}

}  // namespace Brumbold::Helper
