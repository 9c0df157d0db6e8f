/*
 * Reports a flat box, placed by its object's transform, as walkable ground.
 */
#include "engine/navigation/navigation_surface.h"

#include <algorithm>

#include "engine/navigation/area_mask.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

void NavigationSurface::Describe(TypeBuilder<NavigationSurface>& type) {
  type.Base<GroundPart>();
  ENGINE_MEMBERS(NavigationSurface, size, area);
}
ENGINE_REGISTER_TYPE(NavigationSurface);

GroundBox NavigationSurface::GetBox() const {
  // Areas out of range become the nearest valid one, so -3 counts as 0. `size.y` runs along z.
  return {GroundBox::Kind::Surface, std::clamp(area, 0, areaCount - 1),
          GetTransform()->GetLocalToWorld(), glm::vec3(0), glm::vec3(size.x, 0, size.y)};
}

}  // namespace engine
