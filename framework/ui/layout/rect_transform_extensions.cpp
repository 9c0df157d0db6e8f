/*
 * Reads and sets where elements lie on the screen, going between world corners, screen pixels and
 * an element's local space. The reading functions build on each other: corners are projected to
 * the screen, a rectangle is put around them, and a position is interpolated inside it. The
 * setting functions go the other way: they fix the anchors and pivot first, then convert screen
 * points to local ones and move the element by the result. The second namespace tests corners
 * against the screen, sets edge offsets and scrolls content.
 */
#include "framework/ui/layout/rect_transform_extensions.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/platform/screen.h"
#include "engine/ui/screen_points.h"
#include "engine/world/camera.h"
#include "framework/utilities/maths/rect_extensions.h"

namespace Brumbold::Ui {

using engine::Camera;
using engine::Ref;

namespace {

// Moves the element by an offset in its own local space.
void MoveLocally(engine::RectTransform& element, const glm::vec2& delta) {
  // The local position is in the parent's space, so the offset has to be scaled and then rotated
  // first. With a scale of 2, an offset of (10, 0) becomes (20, 0), and a quarter turn about z
  // then points it along the parent's y axis.
  const glm::vec3 scaled = element.GetLocalScale() * glm::vec3(delta, 0);
  element.SetLocalPosition(element.GetLocalPosition() + element.GetLocalRotation() * scaled);
}

void SetAnchors(engine::RectTransform& element, const glm::vec2& anchor) {
  element.SetAnchorMin(anchor);
  element.SetAnchorMax(anchor);
}

glm::vec2 GetPivotOf(RectTransformExtensions::Alignment alignment) {
  using enum RectTransformExtensions::Alignment;
  switch (alignment) {
    case BottomLeft:
      return {0, 0};
    case TopLeft:
      return {0, 1};
    case TopRight:
      return {1, 1};
    case BottomRight:
      return {1, 0};
    case Centre:
      return {0.5f, 0.5f};
  }
  // Reached only by a value outside of the enumeration, such as a number cast to it.
  throw engine::NotImplementedError("There is no such alignment.");
}

}  // namespace

Ref<Camera> RectTransformExtensions::GetWorldCamera(const ElementCanvas& canvas) {
  if (!canvas) {
    return nullptr;
  }
  // Check the root canvas, because a nested canvas is drawn in the same way as its root.
  const Ref<engine::Canvas> root = canvas->GetRootCanvas();
  return root->GetRenderMode() == engine::RenderMode::WorldSpace ? root->GetWorldCamera() : nullptr;
}

engine::Rectangle RectTransformExtensions::GetScreenRectangle(const Element& element,
                                                              const ElementCanvas& canvas) {
  const std::array<glm::vec2, 4> corners = GetScreenCorners(element, canvas);
  // Start with an empty rectangle at a corner. Starting at the origin would make the result
  // include (0, 0).
  engine::Rectangle rectangle = engine::Rectangle::FromCorners(corners[0], corners[0]);
  for (const glm::vec2& corner : corners) {
    rectangle = RectExtensions::AddPoint(rectangle, corner);
  }
  return rectangle;
}

std::array<glm::vec2, 4> RectTransformExtensions::GetScreenCorners(const Element& element,
                                                                   const ElementCanvas& canvas) {
  const Ref<Camera> camera = GetWorldCamera(canvas);
  const std::array<glm::vec3, 4> corners = element->GetWorldCorners();
  std::array<glm::vec2, 4> points;
  for (std::size_t index = 0; index < corners.size(); ++index) {
    points[index] = engine::WorldToScreenPoint(camera, corners[index]);
  }
  return points;
}

glm::vec2 RectTransformExtensions::GetScreenPosition(const Element& element,
                                                     const ElementCanvas& canvas) {
  return GetScreenPosition(element, canvas, element->GetPivot());
}

glm::vec2 RectTransformExtensions::GetScreenPosition(const Element& element,
                                                     const ElementCanvas& canvas,
                                                     const glm::vec2& pivot) {
  const engine::Rectangle rectangle = GetScreenRectangle(element, canvas);
  // The pivot is applied to the surrounding rectangle, not to the element itself, which makes a
  // difference if the element is rotated. From x = 100 to 300, a pivot of 0.25 gives 150.
  return {engine::Lerp(rectangle.x, rectangle.MaxX(), pivot.x),
          engine::Lerp(rectangle.y, rectangle.MaxY(), pivot.y)};
}

void RectTransformExtensions::SetScreenRectangle(const Element& element,
                                                 const ElementCanvas& canvas,
                                                 const engine::Rectangle& rectangle) {
  // With both anchors at one point, the size delta set below is the element's whole size. The
  // pivot must be set before the conversion, because local points are measured from it.
  SetAnchors(*element, glm::vec2(0.5f));
  element->SetPivot(glm::vec2(0.5f));
  const Ref<Camera> camera = GetWorldCamera(canvas);
  // The rectangle's corners relative to the element's pivot, which is now its centre. They are
  // empty if the player can't see the element's plane there.
  const auto min = engine::ScreenPointToLocalPoint(*element, rectangle.Min(), camera);
  const auto max = engine::ScreenPointToLocalPoint(*element, rectangle.Max(), camera);
  // Both points were converted before the move, as moving the element changes its local
  // coordinates. Corners at (-50, -20) and (150, 80) move it by (50, 30) and make it 200 by 100.
  // If either is empty, only the anchors and the pivot have changed.
  if (min && max) {
    MoveLocally(*element, (*min + *max) / 2.0f);
    element->SetSizeDelta(*max - *min);
  }
}

void RectTransformExtensions::SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                                                const glm::vec2& position) {
  SetScreenPosition(element, canvas, position, element->GetPivot());
}

void RectTransformExtensions::SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                                                const glm::vec2& position, const glm::vec2& pivot) {
  // Remember the size, because a stretched element would lose it when its anchors change.
  const glm::vec2 size = element->GetRectangle().Size();
  SetAnchors(*element, glm::vec2(0.5f));
  element->SetSizeDelta(size);
  // Set the pivot before converting the position. The local point is then exactly the offset that
  // brings the pivot there.
  element->SetPivot(pivot);
  if (const auto point =
          engine::ScreenPointToLocalPoint(*element, position, GetWorldCamera(canvas))) {
    MoveLocally(*element, *point);
  }
}

void RectTransformExtensions::SetScreenPosition(const Element& element, const ElementCanvas& canvas,
                                                const glm::vec2& position, Alignment alignment) {
  // TopRight becomes the pivot (1, 1), for example, so the element's upper right corner lands on
  // the position. The element keeps this pivot afterwards.
  SetScreenPosition(element, canvas, position, GetPivotOf(alignment));
}

}  // namespace Brumbold::Ui

namespace Brumbold {

int ExtensionMethods::CountCornersVisibleFrom(const RectTransformReference& element,
                                              const engine::Ref<engine::Camera>& camera) {
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  const engine::Rectangle area{0, 0, static_cast<float>(screen.width),
                               static_cast<float>(screen.height)};
  const std::array<glm::vec3, 4> corners = element->GetWorldCorners();
  return static_cast<int>(std::ranges::count_if(corners, [&](const glm::vec3& corner) {
    // Dropping the depth leaves only the pixel position to compare with the screen's area.
    return area.Contains(glm::vec2(camera->WorldToScreen(corner)));
  }));
}

bool ExtensionMethods::IsFullyVisibleFrom(const RectTransformReference& element,
                                          const engine::Ref<engine::Camera>& camera) {
  // The screen is convex, so if all four corners are on it and in front of the camera, everything
  // between them is too.
  return CountCornersVisibleFrom(element, camera) == 4;
}

bool ExtensionMethods::IsVisibleFrom(const RectTransformReference& element,
                                     const engine::Ref<engine::Camera>& camera) {
  return CountCornersVisibleFrom(element, camera) > 0;
}

void ExtensionMethods::SetLeft(const RectTransformReference& element, float left) {
  element->SetOffsetMin({left, element->GetOffsetMin().y});
}

void ExtensionMethods::SetRight(const RectTransformReference& element, float right) {
  // Offsets grow to the right and upwards, so an inward distance is negated here and in SetTop. A
  // value of 20 puts the edge 20 units left of its anchor. The other axis keeps its offset.
  element->SetOffsetMax({-right, element->GetOffsetMax().y});
}

void ExtensionMethods::SetTop(const RectTransformReference& element, float top) {
  element->SetOffsetMax({element->GetOffsetMax().x, -top});
}

void ExtensionMethods::SetBottom(const RectTransformReference& element, float bottom) {
  element->SetOffsetMin({element->GetOffsetMin().x, bottom});
}

void ExtensionMethods::SnapTo(const engine::Ref<engine::Component>& scrollView,
                              const RectTransformReference& content,
                              const RectTransformReference& target, float seekRange) {
  constexpr float margin = 50;

  // The positions below are only valid if the layout is up to date.
  engine::Canvas::ForceUpdateCanvases();
  const engine::Transform& view = *scrollView->GetTransform();
  // Both positions are taken in the view's space, so its own position cancels out. A target that
  // is inside the content moves along with it, so the distance doesn't depend on how far the
  // content is scrolled now.
  const float distanceToTarget =
      view.ToLocal(content->GetPosition()).y - view.ToLocal(target->GetPosition()).y;
  // Don't move content that already shows the target near the top, with one margin above it.
  const float yWithOneMargin = distanceToTarget - margin;
  // With a distance of 400, this compares with y = 350 and scrolls to y = 300. Content already at
  // 300 stays there if seekRange is at least 50. The comparison includes x, so a sideways offset
  // can also trigger the move, which resets x to 0.
  if (glm::distance(content->GetAnchoredPosition(), glm::vec2(0, yWithOneMargin)) > seekRange) {
    // Otherwise, leave two margins above the target.
    const float yWithTwoMargins = yWithOneMargin - margin;
    content->SetAnchoredPosition({0, yWithTwoMargins});
  }
}

void ExtensionMethods::SnapToTop(const engine::Ref<engine::Component>& /*scrollView*/,
                                 const RectTransformReference& content) {
  engine::Canvas::ForceUpdateCanvases();
  // This puts the content's pivot on its anchor, which shows the top if both are at the upper
  // edge.
  content->SetAnchoredPosition({0, 0});
}

}  // namespace Brumbold
