/*
 * Keeps a text's font size in step with a reference rectangle. OnFrame compares the current scale
 * with the last drawn one and marks the vertices dirty if they differ. GenerateTextMesh then
 * stores the new scale and applies it before the base class builds the mesh.
 */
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
  const auto setIfMissing = [](float& targetSize, float ownSize) {
    if (targetSize == 0) {
      targetSize = ownSize;
    }
  };
  // Must happen before the first GenerateTextMesh, which overwrites the text's own sizes.
  setIfMissing(targetFontSize_, GetFontSize());
  setIfMissing(targetFontMinimumSize_, GetFontSizeMinimum());
  setIfMissing(targetFontMaximumSize_, GetFontSizeMaximum());
  BrumboldSdfText::OnCreated();
}

void ScaledSdfText::OnFrame() {
  if (GetScale() != drawnScale_) {
    SetVerticesDirty();
  }
}

void ScaledSdfText::GenerateTextMesh(engine::UiMesh& mesh) {
  drawnScale_ = GetScale();
  if (IsAutoSizing()) {
    // At scale 1.5, a target minimum of 15 gives 22.5, which rounds to 22.
    SetFontSizeMinimum(engine::RoundHalfToEven(targetFontMinimumSize_ * drawnScale_));
    SetFontSizeMaximum(engine::RoundHalfToEven(targetFontMaximumSize_ * drawnScale_));
  } else {
    SetFontSize(targetFontSize_ * drawnScale_);
  }
  BrumboldSdfText::GenerateTextMesh(mesh);
}

}  // namespace Brumbold::Ui
