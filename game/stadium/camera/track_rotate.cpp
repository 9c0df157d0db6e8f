#include "game/stadium/camera/track_rotate.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Game {

void TrackRotate::Describe(engine::TypeBuilder<TrackRotate>& type) {
  type.Base<engine::Component>();
  type.Member("speed", &TrackRotate::speed);
}
ENGINE_REGISTER_TYPE(TrackRotate);

void TrackRotate::OnFrame() {
  if (speed != 0) {
    SetRotation(rotation_ + speed * engine::GetService<engine::FrameTime>().deltaTime);
  }
}

void TrackRotate::SetRotation(float degrees) {
  rotation_ = degrees;
  GetTransform()->SetLocalAngles({0, degrees, 0});
}

}  // namespace Game
