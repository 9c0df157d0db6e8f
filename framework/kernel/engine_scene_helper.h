#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scenes.h"

namespace Brumbold::SceneManagement {

// These functions are shared by the implementations of IScene, each of which wraps an
// engine::Scene.
void TransferRootSceneObjects(
    const std::shared_ptr<engine::Scene>& scene,
    const std::vector<engine::Ref<engine::SceneObject>>& rootSceneObjectList);
engine::Ref<engine::SceneObject> CreateRootSceneObject(const std::shared_ptr<engine::Scene>& scene,
                                                       const std::string& name);

}  // namespace Brumbold::SceneManagement
