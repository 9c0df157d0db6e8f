/*
 * Turns a box in an object's local space into world-space corners and bounds, and registers each
 * ground part with the shared NavigationGround for as long as it is enabled.
 */
#include "engine/navigation/ground_part.h"

#include "engine/base/services.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/type/type_builder.h"

namespace engine {

std::array<glm::vec3, 8> GroundBox::GetCorners() const {
  std::array<glm::vec3, 8> corners;
  // Each bit of the index selects one of the two sides on an axis.
  for (int index = 0; index < 8; ++index) {
    // For example, index 5 is binary 101: high x, low y, high z.
    const glm::vec3 side(index & 1 ? 0.5f : -0.5f, index & 2 ? 0.5f : -0.5f,
                         index & 4 ? 0.5f : -0.5f);
    corners[index] = glm::vec3(localToWorld * glm::vec4(centre + size * side, 1));
  }
  return corners;
}

Bounds GroundBox::GetBounds() const {
  const std::array<glm::vec3, 8> corners = GetCorners();
  // Start as a point on the box, so that the bounds don't stretch to the world origin.
  Bounds bounds{corners[0], glm::vec3(0)};
  for (const glm::vec3& corner : corners) {
    bounds.Enclose(corner);
  }
  return bounds;
}

void GroundPart::Describe(TypeBuilder<GroundPart>& type) {
  type.Base<Component>();
}

void GroundPart::OnEnabled() {
  GetService<NavigationGround>().Add(*this);
}

void GroundPart::OnDisabled() {
  GetService<NavigationGround>().Remove(*this);
}

}  // namespace engine
