#pragma once

#include <string>

#include "engine/scene/scene_object.h"

// What authors name in the scenes. An empty name finds nothing.
namespace Game::TutorialTargets {

// The first active one with the tag.
engine::Ref<engine::SceneObject> FindWithTag(const std::string& tag);
// By its name, else by its tag.
engine::Ref<engine::Transform> Find(const std::string& nameOrTag);

}  // namespace Game::TutorialTargets
