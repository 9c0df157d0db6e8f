/*
 * Reports a solid box, placed by its object's transform, for the ground to leave out.
 */
#include "engine/navigation/navigation_obstacle.h"

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

void NavigationObstacle::Describe(TypeBuilder<NavigationObstacle>& type) {
  type.Base<GroundPart>();
  ENGINE_MEMBERS(NavigationObstacle, centre, size);
}
ENGINE_REGISTER_TYPE(NavigationObstacle);

GroundBox NavigationObstacle::GetBox() const {
  // The 0 stands where surfaces pass their area.
  return {GroundBox::Kind::Obstacle, 0, GetTransform()->GetLocalToWorld(), centre, size};
}

}  // namespace engine
