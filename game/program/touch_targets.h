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
  // A note to print with the gesture, such as which object covers the target.
  std::string remark;
};

// Finds an active object by its name, by the end of its path (such as "Shop/Buy"), or by the text
// on it. "Buy#2" means the second such object. Returns the object's middle. Throws KeyNotFoundError
// if there is none.
TouchTarget FindTouchTarget(const std::string& name);

// All active UI elements that react to touches, even if something covers them.
std::vector<engine::Ref<engine::SceneObject>> FindTouchHandlers();
// The middle of a UI element on the screen. Empty if a touch there wouldn't reach the element.
std::optional<glm::vec2> FindTouchableMiddle(const engine::SceneObject& object);
// The shortest name by which FindTouchTarget finds this object.
std::string GetShortName(const engine::SceneObject& object);

// Lists the UI elements that can be touched now, one per line.
std::string ListTouchTargets();

}  // namespace Game
