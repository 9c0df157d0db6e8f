#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/layout/ui_base_transform_populator.h"
#include "framework/ui/layout/canvas_pixels.h"
#include "framework/ui/layout/element_place.h"

namespace Brumbold::Ui {

// For an object of the world that a camera sees. It has no screen rectangle.
class Ui3dTransformPopulator final : public UiBaseTransformPopulator {
 public:
  static void Describe(engine::TypeBuilder<Ui3dTransformPopulator>& type);

 protected:
  bool Setup() override;

  glm::vec3 GetCurrentScreenPosition() const override;
  void SetCurrentScreenPosition(const glm::vec3& position) override;
  engine::Rectangle GetCurrentScreenRectangle() const override { return {}; }
  void SetCurrentScreenRectangle(const engine::Rectangle& /*rectangle*/) override {}
  void NoteHome() override;
  void ReturnHome() override;
  void RefreshTransform() override;

 private:
  engine::Ref<engine::Camera> ui3dCamera_;
  // In the camera's space, since the object stays in its place on the screen.
  glm::vec3 home_{0};
  glm::vec2 view_{0};
};

// For an element of the user interface, placed by its pivot or as a whole.
class UiTransformPopulator : public UiBaseTransformPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiTransformPopulator>& type);

  void OnCanvasHierarchyChanged() override { pixels_.OnCanvasHierarchyChanged(); }

 protected:
  bool Setup() override;
  void OnNodeAnimate() override;

  glm::vec3 GetDefaultScreenPosition() const override;
  glm::vec3 GetCurrentScreenPosition() const override;
  void SetCurrentScreenPosition(const glm::vec3& position) override;
  engine::Rectangle GetCurrentScreenRectangle() const override;
  void SetCurrentScreenRectangle(const engine::Rectangle& rectangle) override;
  void NoteHome() override;
  void ReturnHome() override;
  void MeasureHome() override;
  void RefreshTransform() override;
  virtual engine::Rectangle GetDefaultScreenRectangle() const {
    return GetCurrentScreenRectangle();
  }

  // Empty when the object is no element.
  engine::Ref<engine::RectTransform> GetRectTransform() const;

 private:
  engine::Ref<engine::Canvas> canvas_;
  // Covers the node's rectangle in place of following its position and rotation.
  bool moveRectangle_ = false;
  // For others that need the element's place in this very frame.
  bool forceUpdateCanvases_ = false;
  RectangleValue screenRectangle_;
  ElementPlace home_;
  CanvasPixels pixels_;
};

}  // namespace Brumbold::Ui
