#pragma once

#include <array>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include "engine/maths/geometry.h"
#include "engine/scene/component.h"

namespace engine {

// A box that adds walkable ground or removes it.
struct GroundBox {
  enum class Kind { Surface, Obstacle };

  Kind kind;
  // The ground type of a surface; see AreaMask.
  int area;
  glm::mat4 localToWorld;
  // The centre and the size are in the object's local space. A surface is flat: its size along y is
  // 0.
  glm::vec3 centre;
  glm::vec3 size;

  // Returns the corners in world space. Bit 0 of a corner's index selects the low or high x, bit 1
  // the y, and bit 2 the z.
  std::array<glm::vec3, 8> GetCorners() const;
  Bounds GetBounds() const;

  bool operator==(const GroundBox&) const = default;
};

// A component that adds or removes walkable ground while it is active and enabled.
class GroundPart : public Component {
 public:
  static void Describe(TypeBuilder<GroundPart>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  virtual GroundBox GetBox() const = 0;
};

}  // namespace engine
