#pragma once

#include "engine/ui/image.h"
#include "framework/ui/widgets/brumbold_image.h"

namespace Brumbold::Ui {

// The image that a UI component changes, which is either an engine::Image or a BrumboldImage.
class ImageTarget {
 public:
  ImageTarget() = default;
  explicit ImageTarget(const engine::Ref<engine::Image>& image) : graphic_(image), image_(image) {}
  explicit ImageTarget(const engine::Ref<BrumboldImage>& image)
      : graphic_(image), brumboldImage_(image) {}

  // Returns the BrumboldImage if it is set, otherwise the engine::Image. For UI components that
  // have a member for each of these two classes.
  static ImageTarget Choose(const engine::Ref<BrumboldImage>& brumboldImage,
                            const engine::Ref<engine::Image>& image) {
    return brumboldImage ? ImageTarget(brumboldImage) : ImageTarget(image);
  }

  explicit operator bool() const { return static_cast<bool>(graphic_); }

  // Gives access to the functions of engine::Graphic, the base class of engine::Image and
  // BrumboldImage.
  engine::Graphic* operator->() const { return &*graphic_; }

  const engine::Ref<engine::Sprite>& GetSprite() const {
    return image_ ? image_->GetSprite() : brumboldImage_->GetSprite();
  }
  void SetSprite(const engine::Ref<engine::Sprite>& sprite) const {
    if (image_) {
      image_->SetSprite(sprite);
    } else {
      brumboldImage_->SetSprite(sprite);
    }
  }
  float GetFillAmount() const {
    return image_ ? image_->GetFillAmount() : brumboldImage_->GetFillAmount();
  }
  void SetFillAmount(float amount) const {
    if (image_) {
      image_->SetFillAmount(amount);
    } else {
      brumboldImage_->SetFillAmount(amount);
    }
  }

 private:
  engine::Ref<engine::Graphic> graphic_;
  // Only one of these two is set.
  engine::Ref<engine::Image> image_;
  engine::Ref<BrumboldImage> brumboldImage_;
};

}  // namespace Brumbold::Ui
