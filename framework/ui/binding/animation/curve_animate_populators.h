#pragma once

#include <string>

#include "engine/animation/animation_curve.h"
#include "engine/ui/canvas_group.h"
#include "engine/world/renderer.h"
#include "framework/ui/binding/animation/ui_animate_populator.h"

// UI components that animate one value, such as an alpha or a scale, along a curve. The curve's
// time is in seconds.
namespace Brumbold::Ui {

class UiAnimatePopulatorCurve : public UiAnimatePopulator {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulatorCurve>& type);

 protected:
  bool Setup() override;
  float GetTotalAnimationTime() const override;
  float GetCurrentCurveValue() const;

 private:
  engine::AnimationCurve curve_;
};

// Fades a graphic, a canvas group or both.
class UiAnimatePopulatorAlpha final : public UiAnimatePopulatorCurve {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulatorAlpha>& type);

 protected:
  void RefreshAnimate() override;

 private:
  engine::Ref<engine::CanvasRenderer> canvasRenderer_;
  engine::Ref<engine::CanvasGroup> canvasGroup_;
};

// Animates the scale of this component's object. Multiplies the object's original scale by the
// curve's value, which is clamped to 0..1.
class UiAnimatePopulatorScale final : public UiAnimatePopulatorCurve {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulatorScale>& type);

 protected:
  void Initialise() override;
  void RefreshAnimate() override;

 private:
  glm::vec3 initialScale_{1};
};

// Animates a shader property of a graphic. Gives the graphic its own copy of the material, so that
// other graphics with the same material don't change.
class UiAnimatePopulatorShaderFloatProperty final : public UiAnimatePopulatorCurve {
 public:
  static void Describe(engine::TypeBuilder<UiAnimatePopulatorShaderFloatProperty>& type);

  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  void RefreshAnimate() override;

 private:
  engine::Ref<engine::Graphic> maskableGraphic_;
  engine::Ref<engine::Material> material_;
  std::string shaderPropertyName_;
};

class Ui3dAnimatePopulatorShaderFloatProperty final : public UiAnimatePopulatorCurve {
 public:
  static void Describe(engine::TypeBuilder<Ui3dAnimatePopulatorShaderFloatProperty>& type);

 protected:
  bool Setup() override;
  void RefreshAnimate() override;

 private:
  engine::Ref<engine::MeshRenderer> meshRenderer_;
  std::string shaderPropertyName_;
};

}  // namespace Brumbold::Ui
