#include "engine/ui/rect_mask.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"

namespace engine {

ENGINE_REGISTER_TYPE(RectMask);

namespace {

// Returns the nearest mask among the object's ancestors. Stops at a canvas that overrides its
// sorting, because outer masks don't clip such a canvas.
Ref<RectMask> FindOuterMask(Ref<SceneObject> object) {
  while (object) {
    const Ref<Canvas> canvas = object->GetComponent<Canvas>();
    if (canvas && canvas->IsEnabled() && canvas->OverridesSorting()) {
      break;
    }
    object = object->GetParent();
    const Ref<RectMask> mask = object ? object->GetComponent<RectMask>() : nullptr;
    if (mask && mask->IsEnabled()) {
      return mask;
    }
  }
  return {};
}

}  // namespace

Rectangle RectMask::GetClipRectangle() const {
  const Ref<RectTransform> element = GetTransform().As<RectTransform>();
  const Ref<Canvas> canvas = GetSceneObject()->GetComponentInParent<Canvas>();
  if (!element || !canvas) {
    return {};
  }
  const Ref<Transform> root = canvas->GetRootCanvas()->GetTransform();
  const std::array<glm::vec3, 4> corners = element->GetWorldCorners();
  const glm::vec2 lowerLeft(root->ToLocal(corners[0]));
  const glm::vec2 upperRight(root->ToLocal(corners[2]));
  // The corners change places if the element is turned over or has a negative scale.
  glm::vec2 min = glm::min(lowerLeft, upperRight);
  glm::vec2 max = glm::max(lowerLeft, upperRight);
  if (const Ref<RectMask> outer = FindOuterMask(GetSceneObject())) {
    const Rectangle limit = outer->GetClipRectangle();
    min = glm::max(min, limit.Min());
    // If the rectangles don't overlap, the result is empty instead of having a negative size.
    max = glm::max(min, glm::min(max, limit.Max()));
  }
  return Rectangle::FromCorners(min, max);
}

bool RectMask::IsRaycastLocationValid(const glm::vec2& screenPoint,
                                      const Ref<Camera>& eventCamera) const {
  const Ref<RectTransform> element = GetTransform().As<RectTransform>();
  return element && ContainsScreenPoint(*element, screenPoint, eventCamera);
}

void RectMask::OnEnabled() {
  Canvas::MarkItemsDirtyAbove(*GetSceneObject());
}

void RectMask::OnDisabled() {
  Canvas::MarkItemsDirtyAbove(*GetSceneObject());
}

void Mask::Describe(TypeBuilder<Mask>& type) {
  type.Base<Component>();
  type.Base<RaycastFilter>();
  ENGINE_MEMBERS(Mask, showMaskGraphic_);
}
ENGINE_REGISTER_TYPE(Mask);

bool Mask::IsRaycastLocationValid(const glm::vec2& screenPoint,
                                  const Ref<Camera>& eventCamera) const {
  const Ref<RectTransform> element = GetTransform().As<RectTransform>();
  return element && ContainsScreenPoint(*element, screenPoint, eventCamera);
}

void Mask::OnEnabled() {
  Canvas::MarkItemsDirtyAbove(*GetSceneObject());
}

void Mask::OnDisabled() {
  Canvas::MarkItemsDirtyAbove(*GetSceneObject());
}

}  // namespace engine
