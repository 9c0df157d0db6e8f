/*
 * Swings one object around the vertical axis through another, a small step per frame, and adds up
 * the degrees so that callers can tell how far it has come.
 */
#include "game/stadium/camera/track_rotate.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Game {

void TrackRotate::Describe(engine::TypeBuilder<TrackRotate>& type) {
  type.Base<engine::Component>();
  type.Member("LookAtObject", &TrackRotate::lookAtObject_);
  ENGINE_MEMBERS(TrackRotate, followObject_, speed_);
}
ENGINE_REGISTER_TYPE(TrackRotate);

void TrackRotate::Restart() {
  rotation_ = 0;
  // Only the angles are reset. The position stays, so the next circle begins where the last one
  // stopped.
  if (followObject_) {
    followObject_->GetTransform()->SetLocalAngles(glm::vec3(0));
  }
}

void TrackRotate::OnFrame() {
  if (lookAtObject_ && followObject_) {
    // At speed 30, a frame of 0.02 seconds adds 0.6 degrees. A negative speed circles the other
    // way and counts down.
    const float degrees = speed_ * engine::GetService<engine::FrameTime>().deltaTime;
    followObject_->GetTransform()->RotateAround(lookAtObject_->GetTransform()->GetPosition(),
                                                engine::upAxis, degrees);
    rotation_ += degrees;
  }
}

}  // namespace Game
