#pragma once

#include <array>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

#include "engine/maths/geometry.h"
#include "engine/scene/component.h"

namespace engine {

// A box in the world that adds to the ground or takes from it.
struct GroundBox {
  enum class Kind { Surface, Obstacle };

  Kind kind;
  // Of a surface.
  int area;
  glm::mat4 localToWorld;
  // In the space of the object. A surface is flat: its size along y is 0.
  glm::vec3 centre;
  glm::vec3 size;

  // Bit by bit: x and y and z each low or high.
  std::array<glm::vec3, 8> GetCorners() const;
  Bounds GetBounds() const;

  bool operator==(const GroundBox&) const = default;
};

// A component that shapes the ground while it is active and enabled.
class GroundPart : public Component {
 public:
  static void Describe(TypeBuilder<GroundPart>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  virtual GroundBox GetBox() const = 0;
};

}  // namespace engine
