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

// Lets the player look around in the stadium: one finger drags the ground, two zoom and turn. It
// stands on the stadium's virtual camera, and moves only what that one follows.
//
// What is followed goes to a target in a pan, or chases an object, or else is free for the player;
// only then is it held within the limits. Where a pan or a chase has ended beyond them, the view
// stays for a moment and comes back. While another virtual camera is live, all of it rests.
class DragCameraController final : public engine::Component, public IDragCameraController {
 public:
  static void Describe(engine::TypeBuilder<DragCameraController>& type);

  // During a pan the input is off; what is set then holds from its end on.
  void SetInputEnabled(bool enabled) override;
  bool IsInputEnabled() const { return inputEnabled_; }
  void SetCurrentlyAllowedInput(TypeOfInputAllowed type) override { currentlyAllowedInput_ = type; }
  void TakeOverTouches() override {
    if (inputEnabled_) {
      touches_.TakeOver();
    }
  }
  void SetRotateEnabled(bool enabled) override { rotateEnabled_ = enabled; }

  // A pan takes real time. Another one that is asked for meanwhile is ignored, and never calls
  // back.
  void PanToTarget(const engine::Ref<engine::Transform>& target, float duration,
                   std::function<void()> onComplete) override;
  void PanToTarget(const glm::vec3& position, float duration, std::function<void()> onComplete);
  void FollowTransform(const engine::Ref<engine::Transform>& target, bool overwrite) override;
  // Pans there first.
  void FollowTransform(const engine::Ref<engine::Transform>& target, float duration,
                       bool overwrite);
  // Also on the way there.
  void StopFollowing() override;
  // On the way there, drags are off as well.
  bool IsFollowing() const { return followOverride_ || pursued_; }
  const engine::Ref<engine::Transform>& GetMainTransform() const { return virtualCamera_->follow; }
  glm::vec3 GetFollowPosition() const { return virtualCamera_->follow->GetPosition(); }

  // Zoom widths grow with what is seen: half the height of the view.
  void SetZoomWidth(float width) override { zoom_->width = width; }
  void SetZoomLevel(float width);
  void SetOrthoSize(float width, float seconds);
  // The overview, looking north: the first view, where its breadth is authored.
  void ResetZoomLevel();
  bool IsZoomedClose() const override;
  float GetZoomDamping() const override { return zoom_->damping; }
  void SetZoomDamping(float damping) override { zoom_->damping = damping; }
  void ResetZoomDamping() { zoom_->damping = initialZoomDamping_; }
  // How much the player has zoomed while nothing but zooming was allowed.
  float GetAmountZoomed() const { return amountZoomed_; }
  void SetAmountZoomed(float amount) { amountZoomed_ = amount; }

  void SetOrthographic(bool orthographic) { mainCamera_->orthographic = orthographic; }
  // The limits of the zoom, for a camera with or without perspective.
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
  float FindOverviewWidth() const;
  // A window changes its shape.
  void FitOverview();
  void MoveFollowed();
  void Drag();
  void DragGround(const glm::vec2& delta);
  void DragScreen(const glm::vec2& delta);
  // Drops steps that are too long.
  void Step(const glm::vec3& way);
  void Glide();
  // The more is seen, the closer to the middle the view stays, so that the park fills it.
  void HoldWithinLimits();
  float GetFreedom() const;
  void PinchAndTurn();
  void EaseOrthographicSize();
  void StartPan(const glm::vec3& position, float duration,
                const engine::Ref<engine::Transform>& thenFollow, std::function<void()> onComplete);
  engine::Routine Pan(glm::vec3 target, float duration, std::function<void()> onComplete);
  void GiveInputBack();

  // Authored.
  bool useRaycasting_ = true;
  engine::LayerMask touchLayer_ = 0;
  float minZoomtouchScale_ = 48;
  float maxZoomtouchScale_ = 15;
  float pinchSensitivity_ = 40;
  float maxDistance_ = 10;
  float inertia_ = 0.8f;
  engine::Ref<engine::BoxCollider> limitCollider_;
  TypeOfInputAllowed currentlyAllowedInput_ = TypeOfInputAllowed::All;
  float projectMinFov_ = 25;
  float projectMaxFov_ = 65;
  float orthoMinFov_ = 4;
  float orthoMaxFov_ = 40;
  // How many units the first view shows from side to side at least, however narrow the screen is.
  float leastBreadth_ = 0;

  mutable engine::Ref<engine::Camera> mainCamera_;
  engine::Ref<engine::CameraBrain> brain_;
  engine::Ref<engine::VirtualCamera> virtualCamera_;
  engine::Ref<engine::FollowZoom> zoom_;
  float overviewWidth_ = 35;
  float authoredWidth_ = 0;
  engine::Ref<engine::Transposer> transposer_;
  float initialZoomDamping_ = 0;

  CameraTouches touches_;
  bool inputEnabled_ = true;
  bool rotateEnabled_ = false;
  float amountZoomed_ = 0;
  // Since the finger last moved, or came down: a slow picture has frames without a movement.
  std::optional<float> dragSeconds_;
  // Units per second, with which the view glides on after a drag.
  glm::vec3 releaseVelocity_{0};
  engine::Ref<engine::Transform> followOverride_;
  bool panning_ = false;
  engine::RoutineHandle pan_;
  // To be followed when the pan ends.
  engine::Ref<engine::Transform> pursued_;
  // How far beyond the limits the view may still be, and how long it stays there.
  float beyondLimits_ = 0;
  float stay_ = 0;
  // Set during a pan.
  std::optional<bool> inputAfterPan_;
  engine::EventSource<> refreshProgressTimers_;
};

}  // namespace Game
