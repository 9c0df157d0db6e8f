/*
 * Moves root objects into a given scene through the engine's scene service, or creates new ones
 * there.
 */
#include "framework/kernel/engine_scene_helper.h"

#include "engine/base/services.h"

namespace Brumbold::SceneManagement {

void TransferRootSceneObjects(
    const std::shared_ptr<engine::Scene>& scene,
    const std::vector<engine::Ref<engine::SceneObject>>& rootSceneObjectList) {
  for (const engine::Ref<engine::SceneObject>& sceneObject : rootSceneObjectList) {
    engine::GetService<engine::Scenes>().MoveToScene(sceneObject, scene);
  }
}

engine::Ref<engine::SceneObject> CreateRootSceneObject(const std::shared_ptr<engine::Scene>& scene,
                                                       const std::string& name) {
  // CreateObject isn't told the target scene, so the new object must be moved there before it is
  // returned. Callers therefore receive an object for which the move has already been requested.
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const engine::Ref<engine::SceneObject> sceneObject = scenes.CreateObject(name);
  scenes.MoveToScene(sceneObject, scene);
  return sceneObject;
}

}  // namespace Brumbold::SceneManagement
