/*
 * Copies five values from an image node to an image. Setup chooses the target and binds each
 * value, passing in what the target shows at that time. RegisterObservers registers the same five
 * values, and Refresh writes all of them to the target, so a new value needs a line in each of the
 * three methods.
 */
#include "framework/ui/binding/pictures/ui_image_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiImagePopulator::Describe(engine::TypeBuilder<UiImagePopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeImage>>();
  ENGINE_MEMBERS(UiImagePopulator, image_, brumboldImage_);
  type.Member("imageData", &UiImagePopulator::node_);
}

ENGINE_REGISTER_TYPE(UiImagePopulator);

bool UiImagePopulator::Setup() {
  target_ = ImageTarget::Choose(brumboldImage_, image_);
  if (!node_ || !target_) {
    return false;
  }
  sprite_ = SpriteValue(node_, node_->sprite, target_.GetSprite());
  colour_ = ColourValue(node_, node_->colour, target_->GetColour());
  // The node stores whether the image is disabled, but the target whether it is enabled, so the
  // value is negated here and again in Refresh.
  disabled_ = BooleanValue(node_, node_->disabled, !target_->IsEnabled());
  material_ = MaterialValue(node_, node_->material, target_->GetMaterial());
  fillAmount_ = FloatValue(node_, node_->fillAmount, target_.GetFillAmount());
  return true;
}

void UiImagePopulator::Refresh() {
  if (target_) {
    target_.SetSprite(sprite_.GetValue());
    target_->SetColour(colour_.GetValue());
    target_->SetEnabled(!disabled_.GetValue());
    target_->SetMaterial(material_.GetValue());
    target_.SetFillAmount(fillAmount_.GetValue());
  }
}

void UiImagePopulator::RegisterObservers() {
  RegisterForObservation(sprite_);
  RegisterForObservation(colour_);
  RegisterForObservation(disabled_);
  RegisterForObservation(material_);
  RegisterForObservation(fillAmount_);
}

}  // namespace Brumbold::Ui
