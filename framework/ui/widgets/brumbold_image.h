#pragma once

#include <optional>

#include "engine/ui/graphic.h"
#include "engine/ui/layout_element_interface.h"
#include "engine/ui/sprite_mesh.h"
#include "framework/ui/widgets/set_property_utility.h"

namespace Brumbold::Ui {

// The image component of most UI elements. Its sprite, colour and material can be overridden
// temporarily. It can also ignore touches where its sprite is transparent.
class BrumboldImage : public engine::Graphic,
                      public engine::ILayoutElement,
                      public engine::RaycastFilter {
 public:
  static void Describe(engine::TypeBuilder<BrumboldImage>& type);

  const engine::Ref<engine::Sprite>& GetSprite() const { return sprite_; }
  void SetSprite(const engine::Ref<engine::Sprite>& sprite);

  // Overrides temporarily replace the image's own sprite, colour or material. An empty value
  // removes the override. The getters return what is drawn, with or without an override.
  engine::Ref<engine::Sprite> GetOverrideSprite() const { return GetActiveSprite(); }
  void SetOverrideSprite(const engine::Ref<engine::Sprite>& sprite);
  std::optional<engine::Colour> GetOverrideColour() const { return GetColour(); }
  void SetOverrideColour(const std::optional<engine::Colour>& colour);
  engine::Ref<engine::Material> GetOverrideMaterial() const { return GetMaterial(); }
  void SetOverrideMaterial(const engine::Ref<engine::Material>& material);
  // Whether to draw a plain rectangle, even if a sprite or an override sprite is set.
  bool GetOverrideEmptySprite() const { return useEmptySprite_; }
  void SetOverrideEmptySprite(bool isEmpty);
  // The sprite that is drawn. Empty for a plain rectangle.
  engine::Ref<engine::Sprite> GetActiveSprite() const;
  engine::Colour GetActiveColour() const { return GetColour(); }
  // Whether the active sprite has borders.
  bool HasBorder() const;

  engine::ImageType GetImageType() const { return settings_.type; }
  void SetImageType(engine::ImageType type) { ChangeSetting(settings_.type, type); }
  bool PreservesAspect() const { return settings_.preserveAspect; }
  void SetPreservesAspect(bool preserves) { ChangeSetting(settings_.preserveAspect, preserves); }
  bool FillsCentre() const { return settings_.fillCentre; }
  void SetFillsCentre(bool fills) { ChangeSetting(settings_.fillCentre, fills); }
  engine::FillMethod GetFillMethod() const { return settings_.fillMethod; }
  // A change of the method resets the fill origin to 0.
  void SetFillMethod(engine::FillMethod method);
  // Clamped to 0..1.
  float GetFillAmount() const { return settings_.fillAmount; }
  void SetFillAmount(float amount);
  bool FillsClockwise() const { return settings_.fillClockwise; }
  void SetFillsClockwise(bool clockwise) { ChangeSetting(settings_.fillClockwise, clockwise); }
  int GetFillOrigin() const { return settings_.fillOrigin; }
  void SetFillOrigin(int origin) { ChangeSetting(settings_.fillOrigin, origin); }

  // Sets a factor that is multiplied with the alpha of the image's colour.
  void SetAlphaFactor(float alpha) { ChangeSetting(alphaFactor_, alpha); }

  // Returns the number of sprite pixels per canvas unit.
  float GetPixelsPerUnit() const;
  // A larger scale makes the sprite's pixels larger.
  float GetPixelScale() const { return spritePixelScale_ > 0 ? spritePixelScale_ : 1; }
  void SetPixelScale(float scale) { ChangeSetting(spritePixelScale_, scale); }
  void SetAutoPixelsPerUnit(bool automatic) { ChangeSetting(autoPixelsPerUnit_, automatic); }

  // Touches only count where the sprite's alpha is at least this high. 0 accepts touches on the
  // whole rectangle, and a value above 1 accepts none.
  float GetAlphaHitTestMinimumThreshold() const { return alphaHitTestMinimumThreshold_; }
  void SetAlphaHitTestMinimumThreshold(float alpha) { alphaHitTestMinimumThreshold_ = alpha; }
  // The same threshold, expressed as the maximum transparency: 1 minus the alpha.
  float GetEventAlphaThreshold() const { return 1 - alphaHitTestMinimumThreshold_; }
  void SetEventAlphaThreshold(float transparency) {
    alphaHitTestMinimumThreshold_ = 1 - transparency;
  }

  // Returns the colour that is drawn, including the override and the alpha factor.
  engine::Colour GetColour() const override;
  engine::Ref<engine::Material> GetMaterial() const override;
  engine::Ref<engine::Texture> GetMainTexture() const override;
  void SetNativeSize() override;

  float GetMinimumWidth() const override { return 0; }
  float GetMinimumHeight() const override { return 0; }
  float GetPreferredWidth() const override { return GetPreferredSize().x; }
  float GetPreferredHeight() const override { return GetPreferredSize().y; }

  bool IsRaycastLocationValid(const glm::vec2& screenPoint,
                              const engine::Ref<engine::Camera>& eventCamera) const override;

  void OnCreated() override;

 protected:
  // Texture coordinates as minimum u, minimum v, maximum u and maximum v. GetUv returns those of
  // the whole sprite, and GetInnerUv those of the part inside the sprite's borders.
  virtual glm::vec4 GetUv() const;
  virtual glm::vec4 GetInnerUv() const;

  void PopulateMesh(engine::UiMesh& mesh) override;
  void UpdateMaterial() override;

 private:
  template <typename Value>
  void ChangeSetting(Value& member, const Value& value) {
    if (SetPropertyUtility::SetStruct(member, value)) {
      SetVerticesDirty();
    }
  }
  template <typename Value>
  void ChangeAll(Value& member, const Value& value) {
    if (SetPropertyUtility::SetStruct(member, value)) {
      SetAllDirty();
    }
  }
  glm::vec2 GetPreferredSize() const;
  // Converts a point, measured from the element's lower left corner, to a pixel of the sprite.
  glm::vec2 MapToSprite(const glm::vec2& point, const engine::Sprite& sprite,
                        const engine::Rectangle& rectangle) const;

  engine::Ref<engine::Sprite> sprite_;
  engine::Ref<engine::Sprite> overrideSprite_;
  std::optional<engine::Colour> overrideColour_;
  engine::Ref<engine::Material> overrideMaterial_;
  bool useEmptySprite_ = false;
  float alphaFactor_ = 1;
  engine::SpriteMeshSettings settings_;
  bool autoPixelsPerUnit_ = false;
  // The inverse of spritePixelScale_. Only used by older data.
  float pixelScale_ = 1;
  float spritePixelScale_ = 1;
  float alphaHitTestMinimumThreshold_ = 0;
};

}  // namespace Brumbold::Ui
