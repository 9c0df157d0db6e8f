/*
 * Finds the press camera through the raycaster that was stored with the press.
 */
#include "engine/ui/pointer/pointer_event.h"

#include "engine/ui/pointer/raycaster.h"

namespace engine {

Ref<Camera> PointerEventData::GetPressCamera() const {
  return pressRaycast.raycaster ? pressRaycast.raycaster->GetEventCamera() : nullptr;
}

}  // namespace engine
