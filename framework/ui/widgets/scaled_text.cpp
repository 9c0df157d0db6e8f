#include "framework/ui/widgets/scaled_text.h"

#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void ScaledText::Describe(engine::TypeBuilder<ScaledText>& type) {
  type.Base<engine::BitmapText>();
  ENGINE_MEMBERS(ScaledText, referenceTransform_, mode_, targetSize_, targetFontSize_);
}
ENGINE_REGISTER_TYPE(ScaledText);

void ScaledText::OnCreated() {
  BitmapText::OnCreated();
  if (targetFontSize_ == 0) {
    targetFontSize_ = GetFontSize();
  }
}

void ScaledText::CalculateLayoutInputHorizontal() {
  BitmapText::CalculateLayoutInputHorizontal();
  ScaleFontSize();
}

void ScaledText::CalculateLayoutInputVertical() {
  BitmapText::CalculateLayoutInputVertical();
  ScaleFontSize();
}

void ScaledText::ScaleFontSize() {
  const float scale = GetReferenceScale(referenceTransform_, mode_, targetSize_);
  SetFontSize(engine::SaturatingCast<int>(static_cast<float>(targetFontSize_) * scale));
}

}  // namespace Brumbold::Ui
