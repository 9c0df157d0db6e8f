#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "engine/scene/scene_object.h"

namespace Game {

struct TouchTarget {
  // In pixels from the screen's lower left corner.
  glm::vec2 position{0};
  // What else a reader should know, such as what lies on top of the object.
  std::string remark;
};

// Finds the middle of an active object by its name, the end of its path or the text on it; a "#2"
// behind it picks the second of several. Raises a KeyNotFoundError that tells what could be touched
// instead.
TouchTarget FindTouchTarget(const std::string& name);

// What on the screen handles touches, covered or not.
std::vector<engine::Ref<engine::SceneObject>> FindTouchTakers();
// Empty when a touch there would not reach the object.
std::optional<glm::vec2> FindTouchableMiddle(const engine::SceneObject& object);
// The shortest text that finds this very object.
std::string GetShortName(const engine::SceneObject& object);

// One line for each element of the user interface that would take a touch now.
std::string ListTouchTargets();

}  // namespace Game
