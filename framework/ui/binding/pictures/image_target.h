#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/brumbold_image.h"

namespace Brumbold::Ui {

// The picture that a populator fills: either kind of image.
class ImageTarget {
 public:
  ImageTarget() = default;
  ImageTarget(const engine::Ref<engine::Image>& image)
      : graphic_(image), image_(image) {}               // NOLINT
  ImageTarget(const engine::Ref<BrumboldImage>& image)  // NOLINT: so is the other kind.
      : graphic_(image), brumboldImage_(image) {}

  // Most populators name one of each and prefer the framework's.
  static ImageTarget Choose(const engine::Ref<BrumboldImage>& brumboldImage,
                            const engine::Ref<engine::Image>& image) {
    return brumboldImage ? ImageTarget(brumboldImage) : ImageTarget(image);
  }

  explicit operator bool() const { return static_cast<bool>(graphic_); }

  // For what both kinds have in common.
  engine::Graphic* operator->() const { return &*graphic_; }

  const engine::Ref<engine::Sprite>& GetSprite() const {
    return image_ ? image_->GetSprite() : brumboldImage_->GetSprite();
  }
  void SetSprite(const engine::Ref<engine::Sprite>& sprite) const {
    image_ ? image_->SetSprite(sprite) : brumboldImage_->SetSprite(sprite);
  }
  float GetFillAmount() const {
    return image_ ? image_->GetFillAmount() : brumboldImage_->GetFillAmount();
  }
  void SetFillAmount(float amount) const {
    image_ ? image_->SetFillAmount(amount) : brumboldImage_->SetFillAmount(amount);
  }

 private:
  engine::Ref<engine::Graphic> graphic_;
  // One of the two.
  engine::Ref<engine::Image> image_;
  engine::Ref<BrumboldImage> brumboldImage_;
};

}  // namespace Brumbold::Ui
