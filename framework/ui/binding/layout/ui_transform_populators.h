#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/layout/ui_base_transform_populator.h"
#include "framework/ui/layout/canvas_change_detector.h"
#include "framework/ui/layout/saved_element_layout.h"

namespace Brumbold::Ui {

// Moves a 3D object that a camera draws. Doesn't calculate which part of the screen the object
// covers: the screen rectangle in the data node is always empty.
class Ui3dTransformPopulator final : public UiBaseTransformPopulator {
 public:
  static void Describe(engine::TypeBuilder<Ui3dTransformPopulator>& type);

 protected:
  bool Setup() override;

  glm::vec3 GetCurrentScreenPosition() const override;
  void SetCurrentScreenPosition(const glm::vec3& position) override;
  engine::Rectangle GetCurrentScreenRectangle() const override { return {}; }
  void SetCurrentScreenRectangle(const engine::Rectangle& /*rectangle*/) override {}
  void SaveOriginalPlace() override;
  void RestoreOriginalPlace() override;
  void RefreshTransform() override;

 private:
  engine::Ref<engine::Camera> ui3dCamera_;
  // The object's original position, relative to the camera. The object thus stays at the same place
  // on the screen when the camera moves.
  glm::vec3 originalPlace_{0};
  glm::vec2 viewSize_{0};
};

// Moves the pivot of a UI element to the position in the data node. If moveRectangle_ is true,
// makes the element cover the node's rectangle instead.
class UiTransformPopulator : public UiBaseTransformPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiTransformPopulator>& type);

  void OnCanvasHierarchyChanged() override { canvasChangeDetector_.OnCanvasHierarchyChanged(); }

 protected:
  bool Setup() override;
  void OnNodeAnimate() override;

  glm::vec3 GetDefaultScreenPosition() const override;
  glm::vec3 GetCurrentScreenPosition() const override;
  void SetCurrentScreenPosition(const glm::vec3& position) override;
  engine::Rectangle GetCurrentScreenRectangle() const override;
  void SetCurrentScreenRectangle(const engine::Rectangle& rectangle) override;
  void SaveOriginalPlace() override;
  void RestoreOriginalPlace() override;
  void SaveOriginalPlaceInPixels() override;
  void RefreshTransform() override;
  virtual engine::Rectangle GetDefaultScreenRectangle() const {
    return GetCurrentScreenRectangle();
  }

  // Empty if the object is not a UI element.
  engine::Ref<engine::RectTransform> GetRectTransform() const;

 private:
  engine::Ref<engine::Canvas> canvas_;
  // If true, the UI element is moved and resized to cover the data node's screenRectangle. If
  // false, it follows the node's screenPosition and rotation.
  bool moveRectangle_ = false;
  // Whether to update the canvases before reading the element's position. Otherwise, the data node
  // gets the position from the last frame.
  bool forceUpdateCanvases_ = false;
  RectangleValue screenRectangle_;
  SavedElementLayout originalPlace_;
  CanvasChangeDetector canvasChangeDetector_;
};

}  // namespace Brumbold::Ui
