/*
 * Places an object on the screen by the values of a data node, in two variants of one base class:
 * the first converts positions through a camera, the second works on a RectTransform and its
 * canvas. Both override the functions that read, write, save and restore a place. On each refresh,
 * they first check whether the view or the canvas has changed and call OnScreenResized if so. Only
 * then does the base class refresh the object.
 */
#include "framework/ui/binding/layout/ui_transform_populators.h"

#include "engine/type/type_builder.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Brumbold::Ui {

void Ui3dTransformPopulator::Describe(engine::TypeBuilder<Ui3dTransformPopulator>& type) {
  type.Base<UiBaseTransformPopulator>();
  ENGINE_MEMBERS(Ui3dTransformPopulator, ui3dCamera_);
}
ENGINE_REGISTER_TYPE(Ui3dTransformPopulator);

bool Ui3dTransformPopulator::Setup() {
  // Without a camera, the base Setup isn't even called. The overrides below use ui3dCamera_
  // without checking it.
  if (!ui3dCamera_ || !UiBaseTransformPopulator::Setup()) {
    return false;
  }
  // Remember the size now, or the first RefreshTransform would take the initial size for a change.
  viewSize_ = ui3dCamera_->GetPixelRectangle().Size();
  return true;
}

glm::vec3 Ui3dTransformPopulator::GetCurrentScreenPosition() const {
  return ui3dCamera_->WorldToScreen(GetTransform()->GetPosition());
}

void Ui3dTransformPopulator::SetCurrentScreenPosition(const glm::vec3& position) {
  GetTransform()->SetPosition(ui3dCamera_->ScreenToWorld(position));
}

void Ui3dTransformPopulator::SaveOriginalPlace() {
  originalPlace_ = ui3dCamera_->GetTransform()->ToLocal(GetTransform()->GetPosition());
}

// Uses the camera's current transform, not the one at the time of saving. For example, an
// unrotated, unscaled camera at (0, 0, 0) and an object at (0, 0, 10) save (0, 0, 10). If the
// camera has since moved to (5, 0, 0), the object is put at (5, 0, 10).
void Ui3dTransformPopulator::RestoreOriginalPlace() {
  GetTransform()->SetPosition(ui3dCamera_->GetTransform()->ToWorld(originalPlace_));
}

void Ui3dTransformPopulator::RefreshTransform() {
  const glm::vec2 viewSize = ui3dCamera_->GetPixelRectangle().Size();
  // A change from 1920x1080 to 1280x720 calls OnScreenResized once, since the new size is stored
  // and the next refresh finds it equal.
  if (viewSize_ != viewSize) {
    viewSize_ = viewSize;
    OnScreenResized();
  }
  UiBaseTransformPopulator::RefreshTransform(Movement::Allowed);
}

void UiTransformPopulator::Describe(engine::TypeBuilder<UiTransformPopulator>& type) {
  type.Base<UiBaseTransformPopulator>();
  ENGINE_MEMBERS(UiTransformPopulator, moveRectangle_, canvas_, forceUpdateCanvases_);
}
ENGINE_REGISTER_TYPE(UiTransformPopulator);

bool UiTransformPopulator::Setup() {
  // Refuses objects that aren't UI elements, because the functions below need a RectTransform.
  if (!GetRectTransform() || !UiBaseTransformPopulator::Setup()) {
    return false;
  }
  // AcquireCanvasChanged always returns true when it is first called. Make this first call here, so
  // that only later changes are reported.
  canvasChangeDetector_.AcquireCanvasChanged(*this);
  return true;
}

void UiTransformPopulator::OnNodeAnimate() {
  UiBaseTransformPopulator::OnNodeAnimate();
  screenRectangle_.UpdateDefault(GetDefaultScreenRectangle());
}

void UiTransformPopulator::SaveOriginalPlace() {
  originalPlace_ = SavedElementLayout(*GetRectTransform());
}

void UiTransformPopulator::RestoreOriginalPlace() {
  originalPlace_.ApplyTo(*GetRectTransform());
}

void UiTransformPopulator::SaveOriginalPlaceInPixels() {
  UiBaseTransformPopulator::SaveOriginalPlaceInPixels();
  // Connects screenRectangle_ to the node, with the element's present rectangle as the default.
  // This has to happen before RefreshTransform reads its value.
  screenRectangle_ =
      RectangleValue(transformData_, transformData_->screenRectangle, GetDefaultScreenRectangle());
}

engine::Ref<engine::RectTransform> UiTransformPopulator::GetRectTransform() const {
  return GetTransform().As<engine::RectTransform>();
}

glm::vec3 UiTransformPopulator::GetDefaultScreenPosition() const {
  // Brings the layout up to date, so that the default isn't a position from the last frame.
  engine::Canvas::ForceUpdateCanvases();
  return GetCurrentScreenPosition();
}

glm::vec3 UiTransformPopulator::GetCurrentScreenPosition() const {
  // UI elements have no depth here: z is always 0 when read, and SetCurrentScreenPosition drops
  // it.
  return glm::vec3(RectTransformExtensions::GetScreenPosition(GetRectTransform(), canvas_), 0);
}

void UiTransformPopulator::SetCurrentScreenPosition(const glm::vec3& position) {
  RectTransformExtensions::SetScreenPosition(GetRectTransform(), canvas_, glm::vec2(position));
}

engine::Rectangle UiTransformPopulator::GetCurrentScreenRectangle() const {
  return RectTransformExtensions::GetScreenRectangle(GetRectTransform(), canvas_);
}

void UiTransformPopulator::SetCurrentScreenRectangle(const engine::Rectangle& rectangle) {
  RectTransformExtensions::SetScreenRectangle(GetRectTransform(), canvas_, rectangle);
}

void UiTransformPopulator::RefreshTransform() {
  if (canvasChangeDetector_.AcquireCanvasChanged(*this)) {
    OnScreenResized();
  }
  if (UsesPosition() && forceUpdateCanvases_) {
    engine::Canvas::ForceUpdateCanvases();
  }
  // If ignoreMovement_ is set, the rectangle isn't applied, but the base class still gets
  // Movement::Forbidden when moveRectangle_ is true.
  if (!ignoreMovement_ && moveRectangle_) {
    SetCurrentScreenRectangle(screenRectangle_.GetValue());
  }
  // The node's rectangle already sets the position, so screenPosition must not move the element.
  UiBaseTransformPopulator::RefreshTransform(moveRectangle_ ? Movement::Forbidden
                                                            : Movement::Allowed);
}

}  // namespace Brumbold::Ui
