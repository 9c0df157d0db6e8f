#pragma once

#include <string>

#include "engine/scene/scene_object.h"

// Finds the scene objects that the tutorial's data files name. An empty name finds nothing.
namespace Game::TutorialTargets {

// Returns the first active object with the tag.
engine::Ref<engine::SceneObject> FindWithTag(const std::string& tag);
// Searches for an active object with this name, then for one with this tag.
engine::Ref<engine::Transform> Find(const std::string& nameOrTag);

}  // namespace Game::TutorialTargets
