/*
 * Helpers for UI elements: they test how much of an element is on screen, move single edges, and
 * scroll content to a target. Both visibility tests rest on the same count of corners inside the
 * screen. The edge setters each write one component of an offset and read the other back, so the
 * neighbouring edge stays put. The snap methods update the canvases before they position the
 * content.
 */
#include "framework/utilities/ui/rect_transform_extensions.h"

#include <algorithm>
#include <array>
#include <glm/geometric.hpp>

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/ui/canvas.h"

namespace Brumbold {

using engine::Camera;
using engine::Component;
using engine::Ref;

int ExtensionMethods::CountCornersVisibleFrom(const RectTransformReference& element,
                                              const Ref<Camera>& camera) {
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  const engine::Rectangle area{0, 0, static_cast<float>(screen.width),
                               static_cast<float>(screen.height)};
  const std::array<glm::vec3, 4> corners = element->GetWorldCorners();
  return static_cast<int>(std::ranges::count_if(corners, [&](const glm::vec3& corner) {
    return area.Contains(glm::vec2(camera->WorldToScreen(corner)));
  }));
}

bool ExtensionMethods::IsFullyVisibleFrom(const RectTransformReference& element,
                                          const Ref<Camera>& camera) {
  return CountCornersVisibleFrom(element, camera) == 4;
}

bool ExtensionMethods::IsVisibleFrom(const RectTransformReference& element,
                                     const Ref<Camera>& camera) {
  return CountCornersVisibleFrom(element, camera) > 0;
}

void ExtensionMethods::SetLeft(const RectTransformReference& element, float left) {
  element->SetOffsetMin({left, element->GetOffsetMin().y});
}

void ExtensionMethods::SetRight(const RectTransformReference& element, float right) {
  // Offsets grow to the right and upwards, so an inset from the right or top is negative.
  // SetRight(20) stores -20, which puts the edge 20 units inside its anchor.
  element->SetOffsetMax({-right, element->GetOffsetMax().y});
}

void ExtensionMethods::SetTop(const RectTransformReference& element, float top) {
  element->SetOffsetMax({element->GetOffsetMax().x, -top});
}

void ExtensionMethods::SetBottom(const RectTransformReference& element, float bottom) {
  element->SetOffsetMin({element->GetOffsetMin().x, bottom});
}

void ExtensionMethods::SnapTo(const Ref<Component>& scrollView,
                              const RectTransformReference& content,
                              const RectTransformReference& target, float seekRange) {
  // The range is measured from one margin below the target; the content comes to rest at two.
  constexpr float margin = 50;

  // Pending layout changes must be applied first, or the positions read below could be out of
  // date.
  engine::Canvas::ForceUpdateCanvases();
  const engine::Transform& view = *scrollView->GetTransform();
  // Only the difference between the two positions counts, so the result doesn't depend on how far
  // the content is scrolled. With the content at 300 and the target at -200, y is 300 + 200 - 50 =
  // 450, and the content is moved to 400.
  const float y =
      view.ToLocal(content->GetPosition()).y - view.ToLocal(target->GetPosition()).y - margin;
  // After a snap, the distance is exactly one margin. With a seekRange of 50 or more, a repeated
  // call therefore leaves the content alone.
  if (glm::distance(content->GetAnchoredPosition(), glm::vec2(0, y)) > seekRange) {
    content->SetAnchoredPosition({0, y - margin});
  }
}

void ExtensionMethods::SnapToTop(const Ref<Component>& /*scrollView*/,
                                 const RectTransformReference& content) {
  engine::Canvas::ForceUpdateCanvases();
  // Puts the content's pivot on its anchor point, which shows the top if both are at the top edge.
  content->SetAnchoredPosition({0, 0});
}

}  // namespace Brumbold
