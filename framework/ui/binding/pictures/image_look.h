#pragma once

#include <vector>

#include "framework/ui/binding/pictures/image_target.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/data/element_value.h"

namespace Brumbold::Ui {

// What an image shows in one state. Used as the base of the State structs of several UI components.
struct ImageLook {
  // If empty, the image keeps its original look.
  engine::Ref<UiDataStorageNodeImage> imageData;
  ElementValue<engine::Ref<engine::Sprite>> spriteValue;
  ElementValue<engine::Colour> colourValue;
};

// An image that switches between several looks. If the current look doesn't set a sprite or a
// colour, the image shows its original sprite or colour.
class SwitchableImage {
 public:
  explicit operator bool() const { return static_cast<bool>(target_); }

  void SetTarget(const ImageTarget& target) { target_ = target; }

  // Remembers the image's current sprite and colour. States that don't set their own sprite or
  // colour show these.
  template <typename State>
  void Bind(std::vector<State>& states) {
    sprite_ = target_.GetSprite();
    colour_ = target_->GetColour();
    for (ImageLook& look : states) {
      if (look.imageData) {
        look.spriteValue = ElementValue<engine::Ref<engine::Sprite>>(
            look.imageData, look.imageData->sprite, sprite_);
        look.colourValue =
            ElementValue<engine::Colour>(look.imageData, look.imageData->colour, colour_);
      }
    }
  }

  // If `look` is null, shows the original sprite and colour.
  void Show(const ImageLook* look) const {
    const bool hasImage = look != nullptr && look->imageData;
    target_.SetSprite(hasImage ? look->spriteValue.GetValue() : sprite_);
    target_->SetColour(hasImage ? look->colourValue.GetValue() : colour_);
  }

 private:
  ImageTarget target_;
  engine::Ref<engine::Sprite> sprite_;
  engine::Colour colour_;
};

}  // namespace Brumbold::Ui
