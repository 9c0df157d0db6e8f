/*
 * Evaluates a curve at the data node's playback position and writes the result to an alpha, a
 * scale or a shader property. The shared base class reports the time of the curve's last key as
 * the animation's length and turns the normalized position back into curve seconds. The derived
 * classes differ in RefreshAnimate, which applies the value to their target.
 */
#include "framework/ui/binding/animation/curve_animate_populators.h"

#include <algorithm>

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/ui/binding/graphic_material.h"

namespace Brumbold::Ui {

void UiAnimatePopulatorCurve::Describe(engine::TypeBuilder<UiAnimatePopulatorCurve>& type) {
  type.Base<UiAnimatePopulator>();
  ENGINE_MEMBERS(UiAnimatePopulatorCurve, curve_);
}

void UiAnimatePopulatorAlpha::Describe(engine::TypeBuilder<UiAnimatePopulatorAlpha>& type) {
  type.Base<UiAnimatePopulatorCurve>();
  ENGINE_MEMBERS(UiAnimatePopulatorAlpha, canvasRenderer_, canvasGroup_);
}

void UiAnimatePopulatorScale::Describe(engine::TypeBuilder<UiAnimatePopulatorScale>& type) {
  type.Base<UiAnimatePopulatorCurve>();
}

void UiAnimatePopulatorShaderFloatProperty::Describe(
    engine::TypeBuilder<UiAnimatePopulatorShaderFloatProperty>& type) {
  type.Base<UiAnimatePopulatorCurve>();
  ENGINE_MEMBERS(UiAnimatePopulatorShaderFloatProperty, maskableGraphic_, shaderPropertyName_);
}

void Ui3dAnimatePopulatorShaderFloatProperty::Describe(
    engine::TypeBuilder<Ui3dAnimatePopulatorShaderFloatProperty>& type) {
  type.Base<UiAnimatePopulatorCurve>();
  ENGINE_MEMBERS(Ui3dAnimatePopulatorShaderFloatProperty, meshRenderer_, shaderPropertyName_);
}

ENGINE_REGISTER_TYPE(UiAnimatePopulatorAlpha);
ENGINE_REGISTER_TYPE(UiAnimatePopulatorScale);
ENGINE_REGISTER_TYPE(UiAnimatePopulatorShaderFloatProperty);
ENGINE_REGISTER_TYPE(Ui3dAnimatePopulatorShaderFloatProperty);

bool UiAnimatePopulatorCurve::Setup() {
  // The keys must be checked first, because UiAnimatePopulator::Setup calls GetTotalAnimationTime,
  // which needs a last key.
  return !curve_.GetKeys().empty() && UiAnimatePopulator::Setup();
}

float UiAnimatePopulatorCurve::GetTotalAnimationTime() const {
  return curve_.GetKeys().back().time;
}

float UiAnimatePopulatorCurve::GetCurrentCurveValue() const {
  // If the last key is at 2 s, a position of 0.25 evaluates the curve at 0.5 s.
  return curve_.Evaluate(GetNormalizedPlaybackTime() * GetTotalAnimationTime());
}

void UiAnimatePopulatorAlpha::RefreshAnimate() {
  const float alpha = GetCurrentCurveValue();
  if (canvasRenderer_) {
    canvasRenderer_->SetAlpha(alpha);
  }
  if (canvasGroup_) {
    canvasGroup_->SetAlpha(alpha);
  }
}

void UiAnimatePopulatorScale::Initialise() {
  UiAnimatePopulatorCurve::Initialise();
  // UiAnimatePopulator::Setup calls Initialise before RefreshAnimate, so this reads the scale
  // before that call multiplies it.
  initialScale_ = GetTransform()->GetLocalScale();
}

void UiAnimatePopulatorScale::RefreshAnimate() {
  // Multiplies the stored scale, not the current one. Otherwise the factors would compound from
  // frame to frame: 0.5 applied twice would give 0.25.
  GetTransform()->SetLocalScale(initialScale_ * std::clamp(GetCurrentCurveValue(), 0.0f, 1.0f));
}

void UiAnimatePopulatorShaderFloatProperty::OnCreated() {
  UiAnimatePopulatorCurve::OnCreated();
  if (maskableGraphic_) {
    material_ = ReplaceMaterialWithCopy(*maskableGraphic_);
  }
}

void UiAnimatePopulatorShaderFloatProperty::OnDestroyed() {
  // The copy made in OnCreated belongs to this component, so it must go when the component does.
  Hierarchy::HierarchyHelper::Destroy(material_);
  UiAnimatePopulatorCurve::OnDestroyed();
}

void UiAnimatePopulatorShaderFloatProperty::RefreshAnimate() {
  if (material_) {
    material_->SetFloat(shaderPropertyName_, GetCurrentCurveValue());
  }
}

bool Ui3dAnimatePopulatorShaderFloatProperty::Setup() {
  // Without a renderer, setup fails before the component subscribes to the node or tells it the
  // animation's length.
  return meshRenderer_ && UiAnimatePopulatorCurve::Setup();
}

void Ui3dAnimatePopulatorShaderFloatProperty::RefreshAnimate() {
  if (meshRenderer_ && meshRenderer_->GetOwnMaterial()) {
    meshRenderer_->GetOwnMaterial()->SetFloat(shaderPropertyName_, GetCurrentCurveValue());
  }
}

}  // namespace Brumbold::Ui
