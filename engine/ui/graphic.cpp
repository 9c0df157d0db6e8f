#include "engine/ui/graphic.h"

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(ImageGraphic);
ENGINE_REGISTER_TYPE(BitmapText);
ENGINE_REGISTER_TYPE(MeshText);

void Graphic::Describe(TypeBuilder<Graphic>& type) {
  type.Base<Component>();
  type.Member("colour", &Graphic::colour_);
}

void ImageGraphic::Describe(TypeBuilder<ImageGraphic>& type) {
  type.Base<Graphic>();
  type.Property("fillAmount", &ImageGraphic::GetFillAmount, &ImageGraphic::SetFillAmount);
}

void ImageGraphic::SetFillAmount(float amount) {
  fillAmount_ = Clamp01(amount);
}

void TextGraphic::Describe(TypeBuilder<TextGraphic>& type) {
  type.Base<Graphic>();
  type.Member("text", &TextGraphic::text_);
}

}  // namespace engine
