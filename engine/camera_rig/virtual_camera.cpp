#include "engine/camera_rig/virtual_camera.h"

#include "engine/base/services.h"
#include "engine/camera_rig/follow_zoom.h"
#include "engine/camera_rig/transposer.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// The active virtual cameras, in the order in which they were enabled.
struct ActiveVirtualCameras {
  std::vector<Ref<VirtualCamera>> cameras;
};

}  // namespace

void VirtualCamera::Describe(TypeBuilder<VirtualCamera>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(VirtualCamera, follow, lookAt, priority, fieldOfView, orthographicSize,
                 nearClipPlane, farClipPlane);
}
ENGINE_REGISTER_TYPE(VirtualCamera);

Ref<VirtualCamera> VirtualCamera::FindLive() {
  Ref<VirtualCamera> live;
  for (const Ref<VirtualCamera>& camera : GetService<ActiveVirtualCameras>().cameras) {
    // With `>=`, the camera that was enabled last wins among equals.
    if (!live || camera->priority >= live->priority) {
      live = camera;
    }
  }
  return live;
}

void VirtualCamera::OnEnabled() {
  GetService<ActiveVirtualCameras>().cameras.push_back(Ref<VirtualCamera>(this));
}

void VirtualCamera::OnDisabled() {
  std::erase(GetService<ActiveVirtualCameras>().cameras, Ref<VirtualCamera>(this));
}

void VirtualCamera::Advance(float seconds, Motion motion) {
  // After an infinite time, nothing is left of any delay.
  const float dampingSeconds = motion == Motion::Cut ? INFINITY : seconds;
  Transform& transform = *GetTransform();
  const Ref<Transposer> transposer = follow ? GetComponent<Transposer>() : nullptr;
  if (transposer) {
    transform.SetPosition(transposer->Follow(*follow, dampingSeconds));
  }
  if (lookAt) {
    // If the camera follows the same target with a delay, look at the delayed position. Otherwise,
    // the view would swing around.
    const bool isDelayed = transposer && lookAt == follow;
    const glm::vec3 target =
        isDelayed ? transposer->GetDampedTargetPosition() : lookAt->GetPosition();
    const glm::vec3 direction = target - transform.GetPosition();
    if (direction != glm::vec3(0)) {
      transform.SetRotation(LookRotation(direction));
    }
  }
  const Ref<Transform>& subject = lookAt ? lookAt : follow;
  const Ref<FollowZoom> zoom = subject ? GetComponent<FollowZoom>() : nullptr;
  if (zoom) {
    const float distance = glm::distance(subject->GetPosition(), transform.GetPosition());
    fieldOfView = zoom->Follow(fieldOfView, distance, dampingSeconds);
  }
}

}  // namespace engine
