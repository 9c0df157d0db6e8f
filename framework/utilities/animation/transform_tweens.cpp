/*
 * Applies the progress of a Tweener to a position, rotation, scale or UI size. The base class
 * advances the factor and calls UpdateTween, and each class here blends its own start and end
 * values with it and writes the result to the transform. The blend isn't clamped, so a factor
 * outside 0 to 1 carries the value past its ends: from 0 to 10, a factor of 1.2 gives 12.
 */
#include "framework/utilities/animation/transform_tweens.h"

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold {

using engine::RectTransform;
using engine::Ref;

ENGINE_REGISTER_TYPE(TweenPosition);
ENGINE_REGISTER_TYPE(TweenRotate);
ENGINE_REGISTER_TYPE(TweenScale);
ENGINE_REGISTER_TYPE(TweenSizeDelta);

void TweenPosition::Describe(engine::TypeBuilder<TweenPosition>& type) {
  type.Base<Tweener>();
  // The registered names are separate from the C++ names, so renaming a field leaves them as they
  // are.
  type.Member("m_StartPosition", &TweenPosition::startPosition_);
  type.Member("m_EndPosition", &TweenPosition::endPosition_);
  type.Member("m_LocalSpace", &TweenPosition::localSpace_);
  type.Member("m_Anchored", &TweenPosition::anchored_);
}

void TweenPosition::UpdateTween() {
  const Ref<engine::Transform> transform = GetTransform();
  const glm::vec3 position = engine::LerpUnclamped(startPosition_, endPosition_, GetFactor());
  // Only elements of the UI have an anchored position.
  const Ref<RectTransform> element = anchored_ ? transform.As<RectTransform>() : nullptr;
  // Takes precedence over localSpace_ and drops the z coordinate. An object without a
  // RectTransform falls through to the cases below.
  if (element) {
    element->SetAnchoredPosition(glm::vec2(position));
  } else if (!localSpace_) {
    transform->SetPosition(position);
  } else if (transform->GetLocalPosition() != position) {
    // Setting an equal position would needlessly invalidate the transforms of all children.
    transform->SetLocalPosition(position);
  }
}

glm::vec3 TweenPosition::GetCurrent() const {
  const Ref<engine::Transform> transform = GetTransform();
  return localSpace_ ? transform->GetLocalPosition() : transform->GetPosition();
}

void TweenRotate::Describe(engine::TypeBuilder<TweenRotate>& type) {
  type.Base<Tweener>();
  type.Member("m_StartEulers", &TweenRotate::startEulers_);
  type.Member("m_EndEulers", &TweenRotate::endEulers_);
}

void TweenRotate::UpdateTween() {
  // From 350 to 10 degrees, half way gives 180: the object turns back by 340 degrees, not forward
  // by 20.
  const glm::vec3 angles = engine::LerpUnclamped(startEulers_, endEulers_, GetFactor());
  if (GetTransform()->GetLocalAngles() != angles) {
    GetTransform()->SetLocalAngles(angles);
  }
}

void TweenScale::Describe(engine::TypeBuilder<TweenScale>& type) {
  type.Base<Tweener>();
  type.Member("m_StartScale", &TweenScale::startScale_);
  type.Member("m_EndScale", &TweenScale::endScale_);
}

void TweenScale::OnCreated() {
  randomTime_ = engine::GetService<engine::Random>().Range(0.0f, GetDuration());
}

glm::vec3 TweenScale::GetValue() const {
  // Uses the current duration: a random time of 0.5 gives a quarter of the way if the duration is
  // 2. The check avoids dividing by zero and yields the start scale.
  const float fraction = GetDuration() > 0 ? randomTime_ / GetDuration() : 0;
  return engine::LerpUnclamped(startScale_, endScale_, fraction);
}

void TweenScale::UpdateTween() {
  const glm::vec3 scale = engine::LerpUnclamped(startScale_, endScale_, GetFactor());
  if (GetTransform()->GetLocalScale() != scale) {
    GetTransform()->SetLocalScale(scale);
  }
}

void TweenSizeDelta::Describe(engine::TypeBuilder<TweenSizeDelta>& type) {
  type.Base<Tweener>();
  type.Member("m_StartSize", &TweenSizeDelta::startSize_);
  type.Member("m_EndSize", &TweenSizeDelta::endSize_);
}

void TweenSizeDelta::UpdateTween() {
  if (const Ref<RectTransform> element = GetTransform().As<RectTransform>()) {
    element->SetSizeDelta(engine::LerpUnclamped(startSize_, endSize_, GetFactor()));
  }
}

}  // namespace Brumbold
