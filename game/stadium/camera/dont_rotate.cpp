/*
 * Saves the object's world rotation as Euler angles once, at the start, and writes it back late in
 * each frame, overriding turns made in between.
 */
#include "game/stadium/camera/dont_rotate.h"

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Game {

void DontRotate::Describe(engine::TypeBuilder<DontRotate>& type) {
  type.Base<engine::Component>();
}
ENGINE_REGISTER_TYPE(DontRotate);

void DontRotate::OnStart() {
  angles_ = engine::EulerFromRotation(GetTransform()->GetRotation());
}

void DontRotate::OnLateFrame() {
  GetTransform()->SetRotation(engine::RotationFromEuler(angles_));
}

}  // namespace Game
