#include "framework/utilities/animation/tween_color.h"

#include "engine/type/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(TweenColor);

void TweenColor::Describe(engine::TypeBuilder<TweenColor>& type) {
  type.Base<Tweener>();
  type.Member("m_StartColor", &TweenColor::startColor_);
  type.Member("m_EndColor", &TweenColor::endColor_);
}

template <typename Target>
bool TweenColor::TryFind(engine::Ref<Target>& target) const {
  if (!target) {
    target = GetComponent<Target>();
  }
  return static_cast<bool>(target);
}

void TweenColor::UpdateTween() {
  const engine::Colour colour = engine::LerpUnclamped(startColor_, endColor_, GetFactor());
  // TryFind looks for components that are still missing, because they may be added at any time.
  if (TryFind(sdfText_)) {
    sdfText_->colour = colour;
  }
  if (TryFind(graphic_)) {
    graphic_->SetColour(colour);
  }
  if (TryFind(light_)) {
    light_->colour = colour;
  }
  if (TryFind(spriteRenderer_)) {
    spriteRenderer_->colour = colour;
  }
  if (TryFind(meshRenderer_)) {
    // While the object is inactive, don't create a copy of the material for it. If it has no copy
    // yet, colour the shared material.
    const engine::Ref<engine::Material>& material = GetSceneObject()->IsActiveInHierarchy()
                                                        ? meshRenderer_->GetOwnMaterial()
                                                        : meshRenderer_->GetMaterial();
    if (material) {
      material->SetColour(colour);
    } else {
      meshRenderer_->colour = colour;
    }
  }
}

}  // namespace Brumbold
