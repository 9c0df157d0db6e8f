#pragma once

#include "engine/maths/colour.h"
#include "engine/ui/graphic.h"
#include "engine/world/light.h"
#include "engine/world/renderer.h"
#include "framework/utilities/animation/tweener.h"

namespace Brumbold {

// Animates the colour of the image, text, light and other coloured components on its scene object.
// Includes components that are added later.
class TweenColor final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenColor>& type);

  const engine::Colour& GetStartColor() const { return startColor_; }
  void SetStartColor(const engine::Colour& color) { startColor_ = color; }
  const engine::Colour& GetEndColor() const { return endColor_; }
  void SetEndColor(const engine::Colour& color) { endColor_ = color; }

 protected:
  void UpdateTween() override;

 private:
  // Sets `target` to the object's component of this type, unless it is already set. Returns whether
  // there is such a component.
  template <typename Target>
  bool TryFind(engine::Ref<Target>& target) const;

  engine::Colour startColor_ = engine::white;
  engine::Colour endColor_ = engine::black;

  // An image or text of the UI.
  engine::Ref<engine::Graphic> graphic_;
  engine::Ref<engine::TextRenderer> sdfText_;
  engine::Ref<engine::SpriteRenderer> spriteRenderer_;
  engine::Ref<engine::MeshRenderer> meshRenderer_;
  engine::Ref<engine::Light> light_;
};

}  // namespace Brumbold
