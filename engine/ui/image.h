#pragma once

#include "engine/ui/graphic.h"
#include "engine/ui/layout_element_interface.h"
#include "engine/ui/sprite_mesh.h"

namespace engine {

// Shows a sprite, or a plain rectangle if there is none.
class Image : public Graphic, public ILayoutElement {
 public:
  static void Describe(TypeBuilder<Image>& type);

  const Ref<Sprite>& GetSprite() const { return sprite_; }
  void SetSprite(const Ref<Sprite>& sprite);
  // Sets a sprite that is shown instead of the normal one, or an empty reference to show the normal
  // one again.
  void SetOverrideSprite(const Ref<Sprite>& sprite);
  const Ref<Sprite>& GetActiveSprite() const { return overrideSprite_ ? overrideSprite_ : sprite_; }

  ImageType GetImageType() const { return settings_.type; }
  void SetImageType(ImageType type);
  // How much of an image of type Filled is visible, clamped to 0..1.
  float GetFillAmount() const { return settings_.fillAmount; }
  void SetFillAmount(float amount);

  // Scales the borders and tiles of the sprite. Values above 1 make them smaller.
  virtual float GetPixelsPerUnitMultiplier() const { return pixelsPerUnitMultiplier_; }
  void SetPixelsPerUnitMultiplier(float multiplier);

  Ref<Texture> GetMainTexture() const override;
  void SetNativeSize() override;

  float GetMinimumWidth() const override { return 0; }
  float GetMinimumHeight() const override { return 0; }
  float GetPreferredWidth() const override { return GetPreferredSize().x; }
  float GetPreferredHeight() const override { return GetPreferredSize().y; }

 protected:
  void PopulateMesh(UiMesh& mesh) override;

 private:
  float GetPixelsPerUnit() const;
  glm::vec2 GetPreferredSize() const;

  Ref<Sprite> sprite_;
  Ref<Sprite> overrideSprite_;
  SpriteMeshSettings settings_;
  float pixelsPerUnitMultiplier_ = 1;
};

// Shows a texture, without a sprite.
class RawImage : public Graphic {
 public:
  static void Describe(TypeBuilder<RawImage>& type);

  const Ref<Texture>& GetTexture() const { return texture_; }
  void SetTexture(const Ref<Texture>& texture);

  Ref<Texture> GetMainTexture() const override;
  void SetNativeSize() override;

 protected:
  void PopulateMesh(UiMesh& mesh) override;

 private:
  Ref<Texture> texture_;
  // The visible part of the texture, in fractions of the texture's width and height.
  Rectangle uv_{0, 0, 1, 1};
};

}  // namespace engine
