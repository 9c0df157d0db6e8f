/*
 * Lays a mask over a canvas by making itself a child of that canvas and placing its panels there.
 * Each Show goes through Cover first, because the panels are measured against the size that Cover
 * gives the mask. The mask is activated last, when everything is in place. Hide undoes this and
 * detaches the mask, so that the next Show can use another canvas.
 */
#include "game/tutorial/ui_blocker.h"

#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"
#include "engine/ui/screen_points.h"

namespace Game {

namespace {

void Place(engine::RectTransform& panel, const engine::Rectangle& place) {
  // Any other scale would make the panel larger or smaller than the size set below.
  panel.SetLocalScale(glm::vec3(1));
  panel.SetAnchoredPosition(place.Min());
  panel.SetSizeDelta(place.Size());
}

engine::Rectangle FromOrigin(const glm::vec2& size) {
  return engine::Rectangle::FromCorners({0, 0}, size);
}

}  // namespace

void UIBlocker::Describe(engine::TypeBuilder<UIBlocker>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(UIBlocker, blockers_, corners_, hand_, arrow_);
}
ENGINE_REGISTER_TYPE(UIBlocker);

engine::RectTransform& UIBlocker::Cover(const engine::Ref<engine::Canvas>& canvas) {
  GetSceneObject()->SetParent(canvas->GetSceneObject(), engine::KeepPose::Local);
  engine::RectTransform& mask = *GetTransform().As<engine::RectTransform>();
  Place(mask, FromOrigin(canvas->GetTransform().As<engine::RectTransform>()->GetSizeDelta()));
  return mask;
}

void UIBlocker::CutHole(const engine::Rectangle& hole) {
  const glm::vec2 size = GetTransform().As<engine::RectTransform>()->GetSizeDelta();
  engine::RectTransform& below = *blockers_[0];
  engine::RectTransform& above = *blockers_[1];
  engine::RectTransform& left = *blockers_[2];
  engine::RectTransform& right = *blockers_[3];
  // For a canvas of 1000 by 600 and a hole at (200, 100) of 300 by 50, the panels are 1000 by 100
  // below, 1000 by 450 above from y = 150, 200 by 50 on the left, and 500 by 50 on the right from
  // x = 500.
  Place(below, {0, 0, size.x, hole.y});
  Place(above, {0, hole.MaxY(), size.x, size.y - hole.MaxY()});
  Place(left, {0, hole.y, hole.x, hole.height});
  Place(right, {hole.MaxX(), hole.y, size.x - hole.MaxX(), hole.height});
  if (corners_) {
    Place(*corners_, hole);
  }
}

void UIBlocker::ShowPointer(BlockerPointer pointer) {
  hand_->GetSceneObject()->SetActive(pointer == BlockerPointer::Hand);
  arrow_->GetSceneObject()->SetActive(pointer == BlockerPointer::Arrow);
  GetSceneObject()->SetActive(true);
}

void UIBlocker::Show(const engine::Ref<engine::Canvas>& parent, const engine::Rectangle& hole,
                     const glm::vec2& handPosition, float handRotation, BlockerPointer pointer) {
  constexpr float minWidth = 10;
  engine::RectTransform& mask = Cover(parent);
  if (mask.GetSizeDelta().x < minWidth) {
    // The sizeDelta of a canvas that is stretched to its parent's size is almost 0. Use the size of
    // its rectangle for the mask instead.
    const engine::RectTransform& whole = *parent->GetTransform().As<engine::RectTransform>();
    // This must happen before CutHole, which reads the size back. A rectangle 2000 wide with a
    // scale factor of 2 gives a mask 1000 wide.
    mask.SetSizeDelta(whole.GetRectangle().Size() / parent->GetScaleFactor());
  }
  CutHole(hole);
  SetHandPositionAndRotation(handPosition, handRotation);
  ShowPointer(pointer);
}

void UIBlocker::Show(const engine::Ref<engine::Canvas>& canvas) {
  // One panel is enough here. The others keep the places that the last hole gave them.
  Place(*blockers_[0], FromOrigin(Cover(canvas).GetSizeDelta()));
  hand_->GetSceneObject()->SetActive(false);
  arrow_->GetSceneObject()->SetActive(false);
  GetSceneObject()->SetActive(true);
}

void UIBlocker::Show(const engine::Ref<engine::RectTransform>& element, BlockerPointer pointer) {
  const engine::RectTransform& mask =
      Cover(element->GetSceneObject()->GetComponentInParent<engine::Canvas>());
  // The screen's canvases have no camera.
  const engine::Ref<engine::Camera> noCamera;
  // Finds the smallest upright box around the element's corners, so that a rotated element gets a
  // hole that encloses it. The infinite start values give way to the first converted corner.
  glm::vec2 min(INFINITY);
  glm::vec2 max(-INFINITY);
  for (const glm::vec3& corner : element->GetWorldCorners()) {
    const glm::vec2 screenPoint = engine::WorldToScreenPoint(noCamera, corner);
    if (const auto point = engine::ScreenPointToLocalPoint(mask, screenPoint, noCamera)) {
      min = glm::min(min, *point);
      max = glm::max(max, *point);
    }
  }
  CutHole(engine::Rectangle::FromCorners(min, max));
  ShowPointer(pointer);
}

void UIBlocker::Hide() {
  GetSceneObject()->SetActive(false);
  hand_->GetSceneObject()->SetActive(false);
  arrow_->GetSceneObject()->SetActive(false);
  GetSceneObject()->SetParent(nullptr, engine::KeepPose::Local);
}

void UIBlocker::ChangeHandRotation(float rotation) {
  // Turns both, so that the angle is right whichever of them ShowPointer activates.
  for (engine::RectTransform* pointer : {hand_.Get(), arrow_.Get()}) {
    pointer->SetRotation(engine::RotationFromEuler({0, 0, rotation}));
  }
}

void UIBlocker::SetHandPositionAndRotation(const glm::vec2& position, float rotation) {
  hand_->SetAnchoredPosition(position);
  arrow_->SetAnchoredPosition(position);
  ChangeHandRotation(rotation);
}

}  // namespace Game
