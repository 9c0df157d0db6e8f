/*
 * Looks up active scene objects by the names and tags in the tutorial's data.
 */
#include "game/tutorial/tutorial_targets.h"

#include "engine/base/services.h"
#include "engine/scene/scenes.h"

namespace Game {

engine::Ref<engine::SceneObject> TutorialTargets::FindWithTag(const std::string& tag) {
  return tag.empty() ? nullptr : engine::GetService<engine::Scenes>().FindActiveObjectWithTag(tag);
}

engine::Ref<engine::Transform> TutorialTargets::Find(const std::string& nameOrTag) {
  if (nameOrTag.empty()) {
    return nullptr;
  }
  engine::Ref<engine::SceneObject> found =
      engine::GetService<engine::Scenes>().FindActiveObject(nameOrTag);
  // The name wins: the tag is tried only if no active object is called that. If neither matches,
  // the result is null.
  if (!found) {
    found = FindWithTag(nameOrTag);
  }
  return found ? found->GetTransform() : engine::Ref<engine::Transform>();
}

}  // namespace Game
