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
  const float damped = motion == Motion::Cut ? INFINITY : seconds;
  Transform& transform = *GetTransform();
  const Ref<Transposer> transposer = follow ? GetComponent<Transposer>() : nullptr;
  if (transposer) {
    transform.SetPosition(transposer->Follow(*follow, damped));
  }
  if (lookAt) {
    const glm::vec3 target = transposer && lookAt == follow ? transposer->GetDampedTargetPosition()
                                                            : lookAt->GetPosition();
    const glm::vec3 way = target - transform.GetPosition();
    if (way != glm::vec3(0)) {
      transform.SetRotation(LookRotation(way));
    }
  }
  const Ref<Transform>& subject = lookAt ? lookAt : follow;
  const Ref<FollowZoom> zoom = subject ? GetComponent<FollowZoom>() : nullptr;
  if (zoom) {
    const float distance = glm::distance(subject->GetPosition(), transform.GetPosition());
    fieldOfView = zoom->Follow(fieldOfView, distance, damped);
  }
}

}  // namespace engine
