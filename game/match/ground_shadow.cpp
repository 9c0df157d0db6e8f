/*
 * Remembers the object's height at the start, then in each late frame restores it and clears the
 * rotation, leaving x and z as they are.
 */
#include "game/match/ground_shadow.h"

#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"

namespace Game {

ENGINE_REGISTER_TYPE(Shadow);

void Shadow::OnStart() {
  startY_ = GetTransform()->GetPosition().y;
}

void Shadow::OnLateFrame() {
  const engine::Ref<engine::Transform> place = GetTransform();
  const glm::vec3 position = place->GetPosition();
  place->SetPosition({position.x, startY_, position.z});
  place->SetRotation(engine::noRotation);
}

}  // namespace Game
