#include "engine/ui/screen_points.h"

#include <glm/geometric.hpp>

namespace engine {

glm::vec2 WorldToScreenPoint(const Ref<Camera>& camera, const glm::vec3& world) {
  return camera ? glm::vec2(camera->WorldToScreen(world)) : glm::vec2(world);
}

std::optional<glm::vec2> ScreenPointToLocalPoint(const RectTransform& element,
                                                 const glm::vec2& screenPoint,
                                                 const Ref<Camera>& camera) {
  // For an overlay, look straight ahead from a point in front of the canvas.
  const Ray ray = camera ? camera->ScreenPointToRay(screenPoint)
                         : Ray{glm::vec3(screenPoint, -100), glm::vec3(0, 0, 1)};
  const glm::vec3 normal = element.GetForward();
  const float approach = glm::dot(ray.direction, normal);
  const bool isParallelToPlane = approach == 0;
  if (isParallelToPlane) {
    return std::nullopt;
  }
  const float distance = glm::dot(element.GetPosition() - ray.origin, normal) / approach;
  const bool isBehindCamera = camera && distance < 0;
  if (isBehindCamera) {
    return std::nullopt;
  }
  return glm::vec2(element.ToLocal(ray.PointAt(distance)));
}

bool ContainsScreenPoint(const RectTransform& element, const glm::vec2& screenPoint,
                         const Ref<Camera>& camera) {
  const std::optional<glm::vec2> point = ScreenPointToLocalPoint(element, screenPoint, camera);
  if (!point || !element.GetRectangle().Contains(*point)) {
    return false;
  }
  // Exclude elements that are scaled to 0. They are invisible, but would seem to contain every
  // point of the screen.
  const glm::vec3 scale = element.GetScale();
  return scale.x != 0 && scale.y != 0;
}

}  // namespace engine
