/*
 * Reports the part of the screen that an image covers completely. GetOccludedArea first rules out
 * whatever could make the image hidden or translucent, and only then projects its corners to the
 * screen. The canvas groups that affect its alpha are cached in canvasGroupList_, which is rebuilt
 * when the component is enabled, its parent changes or a canvas group changes.
 */
#include "framework/ui/panels/occluder.h"

#include <glm/common.hpp>

#include "engine/pictures/material.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"

namespace Brumbold::Ui {

namespace {

// Returns the smallest rectangle on the screen that contains the element, in pixels. Unlike
// RectTransformExtensions, respects the camera of a canvas in screen space.
engine::Rectangle GetScreenBounds(const engine::RectTransform& element,
                                  const engine::Ref<engine::Camera>& camera) {
  const std::array<glm::vec3, 4> corners = element.GetWorldCorners();
  // Start from a real corner instead of zero. Corners from x = 100 to x = 300 would otherwise give
  // a rectangle from 0 to 300.
  glm::vec2 min = engine::WorldToScreenPoint(camera, corners[0]);
  glm::vec2 max = min;
  for (const glm::vec3& corner : corners) {
    const glm::vec2 point = engine::WorldToScreenPoint(camera, corner);
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  return engine::Rectangle::FromCorners(min, max);
}

}  // namespace

void Occluder::Describe(engine::TypeBuilder<Occluder>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Occluder, image_, imageAlphaShaderProperty_);
}
ENGINE_REGISTER_TYPE(Occluder);

float Occluder::GetAlpha() const {
  float alpha = 1;
  for (const engine::Ref<engine::CanvasGroup>& group : canvasGroupList_) {
    // The alphas of nested groups multiply: two groups with 0.5 each give 0.25. An empty reference
    // counts as 1 and so has no effect.
    alpha *= group ? group->GetAlpha() : 1;
  }
  return alpha;
}

bool Occluder::GetOccludedArea(engine::Rectangle& area) const {
  // Reset the area first, so that the caller doesn't keep an old rectangle when the result is
  // false.
  area = {};
  // The comparison is exact, because even an alpha of 0.99 lets something behind the image show
  // through. Groups that all have an alpha of 1 multiply to exactly 1.
  if (GetAlpha() != 1 || !image_ || !image_->IsActiveAndEnabled()) {
    return false;
  }
  const engine::Ref<engine::Canvas> canvas = image_->GetCanvas();
  if (!canvas) {
    return false;
  }
  // The shader property is optional. If it is named, the material must exist and its value must be
  // 1 as well.
  if (!imageAlphaShaderProperty_.empty()) {
    const engine::Ref<engine::Material> material = image_->GetMaterial();
    if (!material || material->GetFloat(imageAlphaShaderProperty_) != 1) {
      return false;
    }
  }
  area = GetScreenBounds(*image_->GetRectTransform(), canvas->GetEventCamera());
  return true;
}

void Occluder::OnEnabled() {
  OnCanvasGroupChanged();
}

void Occluder::OnParentChanged() {
  OnCanvasGroupChanged();
}

void Occluder::OnCanvasGroupChanged() {
  // Each call collects the whole chain again, so old entries must go first, or groups of a former
  // parent would still count.
  canvasGroupList_.clear();
  // The walk starts at the occluder's own object and ends after the root, which has no parent.
  for (engine::Ref<engine::SceneObject> object = GetSceneObject(); object;
       object = object->GetParent()) {
    if (const auto group = object->GetComponent<engine::CanvasGroup>()) {
      canvasGroupList_.push_back(group);
    }
  }
}

}  // namespace Brumbold::Ui
