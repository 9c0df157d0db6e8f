#pragma once

#include "framework/ui/widgets/brumbold_sdf_text.h"
#include "framework/ui/widgets/reference_scale.h"

namespace Brumbold::Ui {

// A mesh text whose size, or range of automatic sizes, grows with a reference rectangle.
class ScaledSdfText : public BrumboldSdfText {
 public:
  using Mode = ReferenceMode;

  static void Describe(engine::TypeBuilder<ScaledSdfText>& type);

  // The font's size at scale 1.
  float GetTargetFontSize() const { return targetFontSize_; }
  void SetTargetFontSize(float size) { Change(targetFontSize_, size); }

  void OnCreated() override;
  void OnFrame() override;

 protected:
  void GenerateTextMesh(engine::UiMesh& mesh) override;

 private:
  float GetScale() const { return GetReferenceScale(referenceTransform_, mode_, targetSize_); }

  engine::Ref<engine::RectTransform> referenceTransform_;
  Mode mode_ = Mode::Unscaled;
  float targetSize_ = 0;
  // Those that are 0 take the text's own sizes.
  float targetFontSize_ = 0;
  float targetFontMinimumSize_ = 0;
  float targetFontMaximumSize_ = 0;
  // With which the text was drawn.
  float drawnScale_ = 1;
};

}  // namespace Brumbold::Ui
