#include "engine/ui/pointer/pointer_event.h"

#include "engine/ui/pointer/raycaster.h"

namespace engine {

namespace {

Ref<Camera> GetCameraOf(const RaycastResult& result) {
  return result.raycaster ? result.raycaster->GetEventCamera() : nullptr;
}

}  // namespace

Ref<Camera> PointerEventData::GetPressCamera() const {
  return GetCameraOf(pressRaycast);
}

}  // namespace engine
