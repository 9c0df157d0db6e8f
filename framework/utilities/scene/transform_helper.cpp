/*
 * Builds a readable path for an object by climbing from it to its root.
 */
#include "framework/utilities/scene/transform_helper.h"

#include "engine/scene/scene.h"
#include "engine/scene/scene_object.h"

namespace Brumbold::Helper {

std::string TransformHelper::GetPathOfNames(const engine::Ref<engine::Transform>& transform) {
  engine::Ref<engine::SceneObject> object = transform->GetSceneObject();
  std::string path = object->GetName();
  // The path grows at the front: Ball, Pitch/Ball, Field/Pitch/Ball. Afterwards `object` is the
  // root, which supplies the scene.
  while (const engine::Ref<engine::SceneObject> parent = object->GetParent()) {
    path.insert(0, parent->GetName() + "/");
    object = parent;
  }
  const engine::Scene* const scene = object->GetScene();
  return (scene != nullptr ? scene->GetName() : "") + ":" + path;
}

}  // namespace Brumbold::Helper
