/*
 * Drives the real camera from whichever virtual camera is live. Each late frame advances that
 * virtual camera first and then copies its view. When another one becomes live, the view shown at
 * that moment is stored, and ShowView mixes it with the new camera's current view until the blend
 * time runs out.
 */
#include "engine/camera_rig/camera_brain.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

void CameraBrain::Describe(TypeBuilder<CameraBrain>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(CameraBrain, blendSeconds);
}
ENGINE_REGISTER_TYPE(CameraBrain);

Ref<VirtualCamera> CameraBrain::GetLiveCamera() const {
  return IsActiveAndEnabled() ? VirtualCamera::FindLive() : nullptr;
}

void CameraBrain::OnCreated() {
  camera_ = GetComponent<Camera>();
}

CameraBrain::View CameraBrain::GetView() const {
  const Transform& transform = *GetTransform();
  return {transform.GetPosition(), transform.GetRotation(), camera_->fieldOfView,
          camera_->orthographicSize};
}

void CameraBrain::OnLateFrame() {
  const Ref<VirtualCamera> live = VirtualCamera::FindLive();
  // Without a live camera, the last view stays and a running blend pauses, because its remaining
  // time is not reduced.
  if (!live || !camera_) {
    return;
  }
  const float seconds = GetService<FrameTime>().unscaledDeltaTime;
  const bool isNew = live != shownCamera_;
  if (isNew) {
    // Read this before ShowView moves the camera. A switch during a blend then continues from the
    // mixed view.
    blendStart_ = GetView();
    // Show the first virtual camera at once.
    blendSecondsLeft_ = hasShownCamera_ ? blendSeconds : 0;
    hasShownCamera_ = true;
    shownCamera_ = live;
  }
  live->Advance(seconds, isNew ? VirtualCamera::Motion::Cut : VirtualCamera::Motion::Damped);
  // Counts this frame already: with blendSeconds 0.5 and a frame of 0.1, the first view uses 0.4 /
  // 0.5 = 0.8.
  blendSecondsLeft_ = std::max(0.0f, blendSecondsLeft_ - seconds);
  ShowView(*live);
}

void CameraBrain::ShowView(const VirtualCamera& live) {
  const Transform& view = *live.GetTransform();
  // 0 at the start of the blend, 1 at its end.
  const float share =
      blendSecondsLeft_ > 0 ? SmoothStep(1, 0, blendSecondsLeft_ / blendSeconds) : 1;
  Transform& transform = *GetTransform();
  transform.SetPosition(LerpUnclamped(blendStart_.position, view.GetPosition(), share));
  transform.SetRotation(Slerp(blendStart_.rotation, view.GetRotation(), share));
  camera_->fieldOfView = LerpUnclamped(blendStart_.fieldOfView, live.fieldOfView, share);
  camera_->orthographicSize =
      LerpUnclamped(blendStart_.orthographicSize, live.orthographicSize, share);
  // The clip planes are not blended, but change at once.
  camera_->nearClipPlane = live.nearClipPlane;
  camera_->farClipPlane = live.farClipPlane;
}

}  // namespace engine
