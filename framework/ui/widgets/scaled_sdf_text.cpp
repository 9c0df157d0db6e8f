#include "framework/ui/widgets/scaled_sdf_text.h"

#include "engine/text/numbers.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void ScaledSdfText::Describe(engine::TypeBuilder<ScaledSdfText>& type) {
  type.Base<BrumboldSdfText>();
  ENGINE_MEMBERS(ScaledSdfText, referenceTransform_, mode_, targetSize_, targetFontSize_,
                 targetFontMinimumSize_, targetFontMaximumSize_);
}
ENGINE_REGISTER_TYPE(ScaledSdfText);

void ScaledSdfText::OnCreated() {
  const auto complete = [](float& target, float own) { target = target == 0 ? own : target; };
  complete(targetFontSize_, GetFontSize());
  complete(targetFontMinimumSize_, GetFontSizeMinimum());
  complete(targetFontMaximumSize_, GetFontSizeMaximum());
  BrumboldSdfText::OnCreated();
}

void ScaledSdfText::OnFrame() {
  if (GetScale() != drawnScale_) {
    SetVerticesDirty();
  }
}

void ScaledSdfText::GenerateTextMesh(engine::UiMesh& mesh) {
  const float scale = drawnScale_ = GetScale();
  if (IsAutoSizing()) {
    SetFontSizeMinimum(engine::RoundHalfToEven(targetFontMinimumSize_ * scale));
    SetFontSizeMaximum(engine::RoundHalfToEven(targetFontMaximumSize_ * scale));
  } else {
    SetFontSize(targetFontSize_ * scale);
  }
  BrumboldSdfText::GenerateTextMesh(mesh);
}

}  // namespace Brumbold::Ui
