#pragma once

#include "engine/camera_rig/camera_brain.h"
#include "engine/camera_rig/follow_zoom.h"
#include "engine/camera_rig/transposer.h"
#include "engine/camera_rig/virtual_camera.h"
#include "engine/scene/layer_mask.h"
#include "engine/scene/transform.h"
#include "engine/world/collider.h"
#include "game/idle/scene_controllers.h"
#include "game/stadium/camera/camera_touches.h"

namespace Game {

// Lets the player look around in the stadium: one finger drags the ground, two fingers zoom and
// turn. Belongs on the stadium's virtual camera, and moves the object that this camera follows.
class DragCameraController final : public engine::Component, public IDragCameraController {
 public:
  static void Describe(engine::TypeBuilder<DragCameraController>& type);

  // Input is always disabled during a pan. If this is called during a pan, the value applies when
  // the pan ends.
  void SetInputEnabled(bool enabled) override;
  bool IsInputEnabled() const { return inputEnabled_; }
  void SetCurrentlyAllowedInput(TypeOfInputAllowed type) override { currentlyAllowedInput_ = type; }
  void SetRotateEnabled(bool enabled) override { rotateEnabled_ = enabled; }

  // `duration` is in real time, so that the camera also pans while the game is paused. If another
  // pan is still running, the call is ignored, and onComplete is never called. A pan to a place
  // beyond the limits ends at the nearest place within them.
  void PanToTarget(const engine::Ref<engine::Transform>& target, float duration,
                   std::function<void()> onComplete) override;
  void PanToTarget(const glm::vec3& position, float duration, std::function<void()> onComplete);
  void FollowTransform(const engine::Ref<engine::Transform>& target, bool overwrite) override;
  // Pans to the target first, then follows it.
  void FollowTransform(const engine::Ref<engine::Transform>& target, float duration,
                       bool overwrite);
  // If the camera is still panning to the object that it should follow, also stops the pan.
  void StopFollowing() override;
  const engine::Ref<engine::Transform>& GetMainTransform() const { return virtualCamera_->follow; }
  glm::vec3 GetFollowPosition() const { return virtualCamera_->follow->GetPosition(); }

  // Despite their name, these widths are half the height of the view, in world units.
  void SetZoomWidth(float width) override { zoom_->width = width; }
  void SetZoomLevel(float width);
  void SetOrthoSize(float width, float seconds);
  // Zooms out to the overview, and turns the view back to its initial direction.
  void ResetZoomLevel();
  bool IsZoomedClose() const override;
  float GetZoomDamping() const override { return zoom_->damping; }
  void SetZoomDamping(float damping) override { zoom_->damping = damping; }
  void ResetZoomDamping() { zoom_->damping = initialZoomDamping_; }
  // How much the player has zoomed while zooming was the only allowed input. The tutorial uses this
  // to check whether they have tried it.
  float GetAmountZoomed() const { return amountZoomed_; }
  void SetAmountZoomed(float amount) { amountZoomed_ = amount; }

  void SetOrthographic(bool orthographic) { mainCamera_->orthographic = orthographic; }
  // Sets the zoom limits for a perspective camera (true) or an orthographic one (false).
  void SetProjectionMode(bool projection);
  void SetExperimentValues(float maximumFieldOfView, float nearClip, float farClip,
                           const glm::vec3& followOffset, const glm::vec3& followDamping) override;
  void SetLimitCollider(const glm::vec3& size) override;
  const glm::vec3& GetOffset() const { return transposer_->followOffset; }
  void SetOffset(const glm::vec3& offset) { transposer_->followOffset = offset; }

  bool PointOnScreen(const glm::vec3& point) const override;
  engine::Event<>& RefreshProgressTimers() override { return refreshProgressTimers_; }

  void OnCreated() override;
  void OnStart() override;
  void OnLateFrame() override;

 private:
  bool Allows(TypeOfInputAllowed gesture) const {
    return currentlyAllowedInput_ == gesture || currentlyAllowedInput_ == TypeOfInputAllowed::All;
  }
  void MoveFollowedObject();
  void Drag();
  void DragGround(const glm::vec2& delta);
  void DragScreen(const glm::vec2& delta);
  // Does nothing if the displacement is longer than maxDistance_, because no finger moves the view
  // that far in one frame.
  void MoveView(const glm::vec3& displacement);
  void UpdateReleaseVelocity(const glm::vec3& displacement);
  void Glide();
  glm::vec3 FindNearestWithinLimits(const glm::vec3& position) const;
  void ZoomAndRotate();
  void EaseOrthographicSize();
  void StartPan(const glm::vec3& position, float duration,
                const engine::Ref<engine::Transform>& thenFollow, std::function<void()> onComplete);
  engine::Routine Pan(glm::vec3 target, float duration, std::function<void()> onComplete);
  void RestoreInput();

  // Set in data files.
  bool useRaycasting_ = true;
  engine::LayerMask touchLayer_ = 0;
  float minZoomtouchScale_ = 48;
  float maxZoomtouchScale_ = 15;
  float pinchSensitivity_ = 40;
  float maxDistance_ = 10;
  float inertia_ = 0.8f;
  // The area in which the view can be moved. The camera only leaves it to follow an object.
  engine::Ref<engine::BoxCollider> limitCollider_;
  TypeOfInputAllowed currentlyAllowedInput_ = TypeOfInputAllowed::All;
  float projectMinFov_ = 25;
  float projectMaxFov_ = 65;
  float orthoMinFov_ = 4;
  float orthoMaxFov_ = 40;

  mutable engine::Ref<engine::Camera> mainCamera_;
  engine::Ref<engine::CameraBrain> brain_;
  engine::Ref<engine::VirtualCamera> virtualCamera_;
  engine::Ref<engine::FollowZoom> zoom_;
  engine::Ref<engine::Transposer> transposer_;
  float initialZoomDamping_ = 0;

  CameraTouches touches_;
  bool inputEnabled_ = true;
  bool rotateEnabled_ = false;
  float amountZoomed_ = 0;
  // Seconds since the finger last moved or came down. The speed of a drag is calculated from this
  // and not from the frame time, because the finger doesn't move in every frame.
  std::optional<float> secondsSinceDrag_;
  // How fast the view glides on after a drag, in units per second.
  glm::vec3 releaseVelocity_{0};
  engine::Ref<engine::Transform> followOverride_;
  bool panning_ = false;
  engine::RoutineHandle pan_;
  // The object to follow when the pan ends.
  engine::Ref<engine::Transform> followAfterPan_;
  // Whether input will be enabled after the pan. Empty if there is no pan.
  std::optional<bool> inputAfterPan_;
  engine::EventSource<> refreshProgressTimers_;
};

}  // namespace Game
