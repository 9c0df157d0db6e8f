#pragma once

#include "framework/ui/widgets/brumbold_sdf_text.h"
#include "framework/ui/widgets/reference_scale.h"

namespace Brumbold::Ui {

// A mesh text whose font size scales with a reference rectangle. With automatic sizing, its minimum
// and maximum size scale instead.
class ScaledSdfText : public BrumboldSdfText {
 public:
  using Mode = ReferenceMode;

  static void Describe(engine::TypeBuilder<ScaledSdfText>& type);

  // The font size at scale 1.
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
  // If 0, the text's own size from the data file is used.
  float targetFontSize_ = 0;
  float targetFontMinimumSize_ = 0;
  float targetFontMaximumSize_ = 0;
  // The scale at which the text was last drawn.
  float drawnScale_ = 1;
};

}  // namespace Brumbold::Ui
