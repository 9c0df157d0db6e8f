#pragma once

#include <glm/vec3.hpp>
#include <span>

#include "engine/maths/colour.h"
#include "framework/utilities/maths/normal.h"

namespace Brumbold::Helper {

// Draws debug lines in the world. Start the game with "./play --debug lines" to see them.
class DebugHelper {
 public:
  // How a line looks. `type` tells which of the other members are used.
  class LineAttributes {
   public:
    enum class Type { Default = 0, Colour = 1, ColourDuration = 2, ColourDurationDepthTest = 3 };

    LineAttributes() = default;
    explicit LineAttributes(const engine::Colour& colour) : type(Type::Colour), colour(colour) {}
    LineAttributes(const engine::Colour& colour, float duration)
        : type(Type::ColourDuration), colour(colour), duration(duration) {}
    LineAttributes(const engine::Colour& colour, float duration, bool depthTest)
        : type(Type::ColourDurationDepthTest),
          colour(colour),
          duration(duration),
          depthTest(depthTest) {}

    void DrawLine(const glm::vec3& start, const glm::vec3& end) const;

    Type type = Type::Default;
    engine::Colour colour;
    // In seconds.
    float duration = 0;
    // Whether objects in front of the line hide it.
    bool depthTest = false;
  };

  // A white line that is visible for one frame.
  static const LineAttributes defaultAttributes;

  static void DrawLine(const glm::vec3& start, const glm::vec3& end,
                       const LineAttributes& attributes = defaultAttributes) {
    attributes.DrawLine(start, end);
  }
  // Draws lines from the first point to each of the others.
  static void DrawLineFan(std::span<const glm::vec3> points,
                          const LineAttributes& attributes = defaultAttributes);
  // Draws a line from each point to the next.
  static void DrawLineStrip(std::span<const glm::vec3> points,
                            const LineAttributes& attributes = defaultAttributes);

  static void DrawArrow(const glm::vec3& from, const glm::vec3& to,
                        const LineAttributes& attributes = defaultAttributes);
  // Draws an arrow of length 1.
  static void DrawArrow(const glm::vec3& from, const Maths::Normal& direction,
                        const LineAttributes& attributes = defaultAttributes) {
    DrawArrow(from, direction, 1, attributes);
  }
  static void DrawArrow(const glm::vec3& from, const Maths::Normal& direction, float length,
                        const LineAttributes& attributes = defaultAttributes) {
    DrawArrow(from, from + direction * length, attributes);
  }

  // Draws three lines through the position, one along each axis. Each line extends by `size` to
  // both sides.
  static void DrawCrosshair(const glm::vec3& position, float size,
                            const LineAttributes& attributes = defaultAttributes);
  // Draws three circles, one around each axis.
  static void DrawSphere(const glm::vec3& position, float radius, int numSegments,
                         const LineAttributes& attributes = defaultAttributes);
};

inline const DebugHelper::LineAttributes DebugHelper::defaultAttributes;

}  // namespace Brumbold::Helper
