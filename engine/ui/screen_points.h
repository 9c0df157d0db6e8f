#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

#include "engine/ui/rect_transform.h"
#include "engine/world/camera.h"

namespace engine {

// Converts a point on a canvas to screen pixels. An overlay canvas has no camera, and its points
// already are screen pixels.
glm::vec2 WorldToScreenPoint(const Ref<Camera>& camera, const glm::vec3& world);
// Returns the point on the element's plane that the player sees at `screenPoint`, in the element's
// own space. Returns nullopt if the plane isn't visible there.
std::optional<glm::vec2> ScreenPointToLocalPoint(const RectTransform& element,
                                                 const glm::vec2& screenPoint,
                                                 const Ref<Camera>& camera);
bool ContainsScreenPoint(const RectTransform& element, const glm::vec2& screenPoint,
                         const Ref<Camera>& camera);

}  // namespace engine
