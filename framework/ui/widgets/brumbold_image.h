#pragma once

#include <optional>

#include "engine/ui/graphic.h"
#include "engine/ui/layout_element_interface.h"
#include "engine/ui/sprite_mesh.h"
#include "framework/ui/widgets/set_property_utility.h"

namespace Brumbold::Ui {

// The picture of most elements. What it draws can be replaced for a while without a change to the
// authored sprite, colour and material, and it can let touches through where its sprite is
// transparent.
class BrumboldImage : public engine::Graphic,
                      public engine::ILayoutElement,
                      public engine::RaycastFilter {
 public:
  static void Describe(engine::TypeBuilder<BrumboldImage>& type);

  const engine::Ref<engine::Sprite>& GetSprite() const { return sprite_; }
  void SetSprite(const engine::Ref<engine::Sprite>& sprite);

  // Each is drawn in place of the authored one while it is set. The getters tell what is drawn, so
  // they give the authored one without it.
  engine::Ref<engine::Sprite> GetOverrideSprite() const { return GetActiveSprite(); }
  void SetOverrideSprite(const engine::Ref<engine::Sprite>& sprite);
  std::optional<engine::Colour> GetOverrideColour() const { return GetColour(); }
  void SetOverrideColour(const std::optional<engine::Colour>& colour);
  engine::Ref<engine::Material> GetOverrideMaterial() const { return GetMaterial(); }
  void SetOverrideMaterial(const engine::Ref<engine::Material>& material);
  // Draws a plain rectangle, whatever sprites there are.
  bool GetOverrideEmptySprite() const { return useEmptySprite_; }
  void SetOverrideEmptySprite(bool isEmpty);
  // What is drawn; empty for a plain rectangle.
  engine::Ref<engine::Sprite> GetActiveSprite() const;
  engine::Colour GetActiveColour() const { return GetColour(); }
  // Of that sprite.
  bool HasBorder() const;

  engine::ImageType GetImageType() const { return settings_.type; }
  void SetImageType(engine::ImageType type) { ChangeSetting(settings_.type, type); }
  bool PreservesAspect() const { return settings_.preserveAspect; }
  void SetPreservesAspect(bool preserves) { ChangeSetting(settings_.preserveAspect, preserves); }
  bool FillsCentre() const { return settings_.fillCentre; }
  void SetFillsCentre(bool fills) { ChangeSetting(settings_.fillCentre, fills); }
  engine::FillMethod GetFillMethod() const { return settings_.fillMethod; }
  // Another method begins at its first origin.
  void SetFillMethod(engine::FillMethod method);
  // Held to 0..1.
  float GetFillAmount() const { return settings_.fillAmount; }
  void SetFillAmount(float amount);
  bool FillsClockwise() const { return settings_.fillClockwise; }
  void SetFillsClockwise(bool clockwise) { ChangeSetting(settings_.fillClockwise, clockwise); }
  int GetFillOrigin() const { return settings_.fillOrigin; }
  void SetFillOrigin(int origin) { ChangeSetting(settings_.fillOrigin, origin); }

  // Counts on top of the colour's alpha.
  void SetAlphaFactor(float alpha) { ChangeSetting(alphaFactor_, alpha); }

  // How many pixels of the sprite one unit of the canvas has; a larger scale makes them coarser.
  float GetPixelsPerUnit() const;
  float GetPixelScale() const { return spritePixelScale_ > 0 ? spritePixelScale_ : 1; }
  void SetPixelScale(float scale) { ChangeSetting(spritePixelScale_, scale); }
  void SetAutoPixelsPerUnit(bool automatic) { ChangeSetting(autoPixelsPerUnit_, automatic); }

  // The least alpha of the sprite at which a touch counts: 0 for the whole rectangle, above 1 for
  // none of it.
  float GetAlphaHitTestMinimumThreshold() const { return alphaHitTestMinimumThreshold_; }
  void SetAlphaHitTestMinimumThreshold(float alpha) { alphaHitTestMinimumThreshold_ = alpha; }
  // The same as the greatest transparency: 1 minus the alpha.
  float GetEventAlphaThreshold() const { return 1 - alphaHitTestMinimumThreshold_; }
  void SetEventAlphaThreshold(float transparency) {
    alphaHitTestMinimumThreshold_ = 1 - transparency;
  }

  // With the factor, and of the override where there is one.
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
  // The part of the texture that a simple image shows, and the same within the borders; minimum u
  // and v, maximum u and v.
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
  // From the element's lower left corner to a pixel of the sprite.
  glm::vec2 MapToSprite(glm::vec2 point, const engine::Sprite& sprite,
                        const engine::Rectangle& rectangle) const;

  engine::Ref<engine::Sprite> sprite_;
  engine::Ref<engine::Sprite> overrideSprite_;
  std::optional<engine::Colour> overrideColour_;
  engine::Ref<engine::Material> overrideMaterial_;
  bool useEmptySprite_ = false;
  float alphaFactor_ = 1;
  engine::SpriteMeshSettings settings_;
  bool autoPixelsPerUnit_ = false;
  // The inverse of the present scale, in older data.
  float pixelScale_ = 1;
  float spritePixelScale_ = 1;
  float alphaHitTestMinimumThreshold_ = 0;
};

}  // namespace Brumbold::Ui
