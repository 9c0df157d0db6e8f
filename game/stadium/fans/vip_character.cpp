/*
 * Ties the drag camera to one fan for as long as that fan exists. OnStart finds the camera,
 * changes its damping and makes it follow; the start and end of an activity switch between two
 * zoom widths, and OnDestroyed gives the camera back.
 */
#include "game/stadium/fans/vip_character.h"

#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"

namespace Game {

void VIPCharacter::Describe(engine::TypeBuilder<VIPCharacter>& type) {
  type.Base<Character>();
  ENGINE_MEMBERS(VIPCharacter, walkZoom_, activityZoom_, zoomDamping_);
}
ENGINE_REGISTER_TYPE(VIPCharacter);

void VIPCharacter::OnStart() {
  camera_ = engine::GetService<engine::Scenes>().FindComponent<IDragCameraController>();
  if (camera_) {
    // Keep the old damping before overwriting it, because OnDestroyed restores it.
    oldZoomDamping_ = camera_->GetZoomDamping();
    camera_->SetZoomDamping(zoomDamping_);
    constexpr bool replacePreviousTarget = false;
    camera_->FollowTransform(GetTransform(), replacePreviousTarget);
  }
  SetZoom(walkZoom_);
}

void VIPCharacter::SetZoom(float width) {
  // Without a camera, zoom changes are dropped. Activities can therefore run in scenes that have
  // none.
  if (camera_) {
    camera_->SetZoomWidth(width);
  }
}

void VIPCharacter::StartActivity(const engine::Ref<Activity>& activity) {
  Character::StartActivity(activity);
  SetZoom(activityZoom_);
}

void VIPCharacter::FinishedActivity(const engine::Ref<Building>& building,
                                    const engine::Ref<Activity>& activity) {
  Character::FinishedActivity(building, activity);
  SetZoom(walkZoom_);
}

void VIPCharacter::OnDestroyed() {
  Character::OnDestroyed();
  if (camera_) {
    camera_->SetZoomDamping(oldZoomDamping_);
    camera_->StopFollowing();
  }
}

}  // namespace Game
