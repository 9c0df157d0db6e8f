#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

#include "engine/ui/rect_transform.h"
#include "engine/world/camera.h"

namespace engine {

// Between pixels of the screen and the world of a canvas. Without a camera both are the same.
glm::vec2 WorldToScreenPoint(const Ref<Camera>& camera, const glm::vec3& world);
// Where the point meets the element's plane, in the element's own space; nothing when it never
// does.
std::optional<glm::vec2> ScreenPointToLocalPoint(const RectTransform& element,
                                                 const glm::vec2& screenPoint,
                                                 const Ref<Camera>& camera);
bool ContainsScreenPoint(const RectTransform& element, const glm::vec2& screenPoint,
                         const Ref<Camera>& camera);

}  // namespace engine
