/*
 * Draws an image with a gradient material that belongs to it alone. GetDefaultMaterial makes the
 * clone on first use. UpdateGeometry writes the rectangle into it and UpdateMaterial the two
 * tints, each after the base class has done its own update. A tint change marks the material
 * dirty, so that the new colours are written at the next update.
 */
#include "framework/ui/widgets/gradient_image.h"

#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

using engine::Material;
using engine::Ref;

void GradientImage::Describe(engine::TypeBuilder<GradientImage>& type) {
  type.Base<Image>();
  const auto addTint = [&type](const char* name, engine::Colour GradientImage::*tint) {
    type.Property(
        name, [tint](const GradientImage& image) { return image.*tint; },
        [tint](GradientImage& image, const engine::Colour& colour) {
          image.*tint = colour;
          image.SetMaterialDirty();
        });
  };
  addTint("primaryTint", &GradientImage::primaryTint_);
  addTint("secondaryTint", &GradientImage::secondaryTint_);
}
ENGINE_REGISTER_TYPE(GradientImage);

void GradientImage::SetTints(const engine::Colour& primary, const engine::Colour& secondary) {
  primaryTint_ = primary;
  secondaryTint_ = secondary;
  SetMaterialDirty();
}

Ref<Material> GradientImage::GetDefaultMaterial() const {
  // Each image needs its own material, because the material contains the tints.
  if (!clonedMaterial_) {
    const Ref<Material> shared =
        engine::GetService<engine::ResourceLibrary>().Load<Material>("material_ui_defaultgradient");
    // If the load gives nothing, the clone stays empty, the update methods skip their writes, and
    // the next call tries again.
    if (shared) {
      clonedMaterial_ = engine::InstantiateAs(shared);
    }
  }
  return clonedMaterial_;
}

void GradientImage::OnDestroyed() {
  // Only the clone is destroyed, because other images use the shared material too.
  engine::Destroy(clonedMaterial_);
}

void GradientImage::UpdateGeometry() {
  Image::UpdateGeometry();
  if (const Ref<Material> material = GetDefaultMaterial()) {
    const engine::Rectangle rectangle = GetPixelAdjustedRectangle();
    // To place the gradient, the renderer adds the anchored position to the vertices, too.
    const glm::vec2 position = rectangle.Min() + GetRectTransform()->GetAnchoredPosition();
    // A rectangle with its minimum at (-50, -20) and an anchored position of (100, 30) gives (50,
    // 10) as the corner.
    material->SetVector("_Rectangle", glm::vec4(position, rectangle.Size()));
  }
}

void GradientImage::UpdateMaterial() {
  Image::UpdateMaterial();
  if (const Ref<Material> material = GetDefaultMaterial()) {
    material->SetColour("_Color", primaryTint_);
    material->SetColour("_SecondaryColor", secondaryTint_);
  }
}

}  // namespace Brumbold::Ui
