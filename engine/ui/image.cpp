/*
 * Shows a sprite or a bare texture as a user interface mesh. The setters only store a value and
 * mark what depends on it as dirty; the mesh is built later, when PopulateMesh runs in the
 * rebuild. Image keeps its lasting choices in `settings_`, completes them there with the element's
 * current geometry and hands them to BuildSpriteMesh. Its texture, mesh and sizes all start from
 * GetActiveSprite, so an override sprite replaces the normal one everywhere at once. RawImage
 * skips sprites and draws one quad with the part of the texture that `uv_` selects.
 */
#include "engine/ui/image.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"

namespace engine {

void Image::Describe(TypeBuilder<Image>& type) {
  type.Base<Graphic>();
  type.Base<ILayoutElement>();
  type.Property("sprite", &Image::GetSprite, &Image::SetSprite);
  type.Property("imageType", &Image::GetImageType, &Image::SetImageType);
  // Describe these settings as properties instead of members, so that each change updates the mesh.
  const auto addSetting = [&type]<typename Value>(const char* name,
                                                  Value SpriteMeshSettings::*setting) {
    type.Property(
        name, [setting](const Image& image) { return image.settings_.*setting; },
        [setting](Image& image, Value value) {
          // Unlike the named setters, this doesn't compare first, so writing the same value again
          // also marks the mesh.
          image.settings_.*setting = value;
          image.SetVerticesDirty();
        });
  };
  addSetting("preserveAspect", &SpriteMeshSettings::preserveAspect);
  addSetting("fillCentre", &SpriteMeshSettings::fillCentre);
  addSetting("fillMethod", &SpriteMeshSettings::fillMethod);
  addSetting("fillClockwise", &SpriteMeshSettings::fillClockwise);
  addSetting("fillOrigin", &SpriteMeshSettings::fillOrigin);
  // This goes through the setter, so that a value set as a property is clamped too.
  type.Property("fillAmount", &Image::GetFillAmount, &Image::SetFillAmount);
  // Store the member itself instead of the result of the getter, because a derived class may
  // override the getter.
  type.Property(
      "pixelsPerUnitMultiplier", [](const Image& image) { return image.pixelsPerUnitMultiplier_; },
      [](Image& image, float multiplier) { image.SetPixelsPerUnitMultiplier(multiplier); });
}
ENGINE_REGISTER_TYPE(Image);

// The texture, the mesh and the preferred size all depend on the sprite, so everything is marked.
// While an override sprite is set, the new sprite is stored but stays hidden.
void Image::SetSprite(const Ref<Sprite>& sprite) {
  if (sprite_ != sprite) {
    sprite_ = sprite;
    SetAllDirty();
  }
}

void Image::SetOverrideSprite(const Ref<Sprite>& sprite) {
  if (overrideSprite_ != sprite) {
    overrideSprite_ = sprite;
    SetAllDirty();
  }
}

void Image::SetImageType(ImageType type) {
  if (settings_.type != type) {
    settings_.type = type;
    SetVerticesDirty();
  }
}

// Clamp before comparing: if the amount is already 1, a call with 1.5 changes nothing and causes
// no rebuild.
void Image::SetFillAmount(float amount) {
  const float clamped = std::clamp(amount, 0.0f, 1.0f);
  if (settings_.fillAmount != clamped) {
    settings_.fillAmount = clamped;
    SetVerticesDirty();
  }
}

// The value is stored as given. PopulateMesh applies the lower limit of 0.01 when it uses it.
void Image::SetPixelsPerUnitMultiplier(float multiplier) {
  if (pixelsPerUnitMultiplier_ != multiplier) {
    pixelsPerUnitMultiplier_ = multiplier;
    SetVerticesDirty();
  }
}

Ref<Texture> Image::GetMainTexture() const {
  const Ref<Sprite>& sprite = GetActiveSprite();
  return sprite && sprite->GetTexture() ? sprite->GetTexture() : Graphic::GetMainTexture();
}

// Does nothing without a sprite. A sprite of 200 x 100 pixels with 200 pixels per unit, on a
// canvas with 100, gives a ratio of 2 and so an element of 100 x 50. Moving the maximum anchor
// onto the minimum also means that the element no longer stretches with its parent.
void Image::SetNativeSize() {
  if (const Ref<Sprite>& sprite = GetActiveSprite()) {
    const Ref<RectTransform> element = GetRectTransform();
    // If both anchors are equal, the size delta is the element's size.
    element->SetAnchorMax(element->GetAnchorMin());
    element->SetSizeDelta(sprite->GetSize() / GetPixelsPerUnit());
    SetAllDirty();
  }
}

void Image::PopulateMesh(UiMesh& mesh) {
  const Ref<Sprite>& sprite = GetActiveSprite();
  if (!sprite) {
    Graphic::PopulateMesh(mesh);
    return;
  }
  const Ref<RectTransform> element = GetRectTransform();
  // The values from here on are derived from the element, the canvas and the colour, and are
  // overwritten in each rebuild. Don't rely on them elsewhere, because they may be out of date
  // between rebuilds.
  settings_.colour = ToBytes(GetColour());
  settings_.rectangle = GetPixelAdjustedRectangle();
  // This is the exact size, while the rectangle above may have been rounded to whole pixels.
  settings_.elementSize = element->GetRectangle().Size();
  settings_.pivot = element->GetPivot();
  // With a multiplier of 0, borders and tiles would be infinitely large.
  settings_.pixelsPerUnit = GetPixelsPerUnit() * std::max(0.01f, GetPixelsPerUnitMultiplier());
  BuildSpriteMesh(*sprite, settings_, sprite->GetOuterUv(), mesh);
}

// Returns how many sprite pixels make up one canvas unit. Both sides default to 100, so with
// neither a sprite nor a canvas the ratio is 1.
float Image::GetPixelsPerUnit() const {
  const Ref<Canvas> canvas = GetCanvas();
  const Ref<Sprite>& sprite = GetActiveSprite();
  return (sprite ? sprite->GetPixelsPerUnit() : 100) /
         (canvas ? canvas->GetReferencePixelsPerUnit() : 100);
}

glm::vec2 Image::GetPreferredSize() const {
  const Ref<Sprite>& sprite = GetActiveSprite();
  if (!sprite) {
    return glm::vec2(0);
  }
  // Sliced and tiled images can have any size that has room for their borders.
  const bool isFlexible = settings_.type == ImageType::Sliced || settings_.type == ImageType::Tiled;
  // For the other types, this is the same size that SetNativeSize gives the element.
  return (isFlexible ? sprite->GetMinimumSize() : sprite->GetSize()) / GetPixelsPerUnit();
}

void RawImage::Describe(TypeBuilder<RawImage>& type) {
  type.Base<Graphic>();
  type.Property("texture", &RawImage::GetTexture, &RawImage::SetTexture);
  ENGINE_MEMBERS(RawImage, uv_);
}
ENGINE_REGISTER_TYPE(RawImage);

// The layout isn't marked, because a RawImage reports no preferred size: a new texture leaves the
// element's size alone until SetNativeSize is called.
void RawImage::SetTexture(const Ref<Texture>& texture) {
  if (texture_ != texture) {
    texture_ = texture;
    SetVerticesDirty();
    SetMaterialDirty();
  }
}

Ref<Texture> RawImage::GetMainTexture() const {
  return texture_ ? texture_ : Graphic::GetMainTexture();
}

void RawImage::SetNativeSize() {
  if (texture_) {
    const Ref<RectTransform> element = GetRectTransform();
    // If both anchors are equal, the size delta is the element's size.
    element->SetAnchorMax(element->GetAnchorMin());
    // Only the visible part counts: a texture of 256 x 128 with a `uv_` size of 0.5 x 1 gives 128
    // x 128. Pixels per unit play no role here, so one texture pixel becomes one unit.
    element->SetSizeDelta(glm::vec2(texture_->GetWidth(), texture_->GetHeight()) * uv_.Size());
  }
}

void RawImage::PopulateMesh(UiMesh& mesh) {
  const Rectangle area = GetPixelAdjustedRectangle();
  mesh.AddQuad(area.Min(), area.Max(), ToBytes(GetColour()), uv_.Min(), uv_.Max());
}

}  // namespace engine
