#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scenes.h"

namespace Brumbold::SceneManagement {

// Shared by the implementations of IScene, which each wrap an engine::Scene.
void TransferRootSceneObjects(
    const std::shared_ptr<engine::Scene>& scene,
    const std::vector<engine::Ref<engine::SceneObject>>& rootSceneObjectList);
engine::Ref<engine::SceneObject> CreateRootSceneObject(const std::shared_ptr<engine::Scene>& scene,
                                                       const std::string& name);

}  // namespace Brumbold::SceneManagement
