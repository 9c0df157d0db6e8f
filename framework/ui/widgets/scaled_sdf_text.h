#pragma once

#include "framework/ui/widgets/brumbold_sdf_text.h"
#include "framework/ui/widgets/reference_scale.h"

namespace Brumbold::Ui {

// A mesh text whose size, or range of automatic sizes, grows with a reference rectangle. It follows
// when the text is drawn anew.
class ScaledSdfText : public BrumboldSdfText {
 public:
  using Mode = ReferenceMode;

  static void Describe(engine::TypeBuilder<ScaledSdfText>& type);

  // The font's size at scale 1.
  float GetTargetFontSize() const { return targetFontSize_; }
  void SetTargetFontSize(float size) { Change(targetFontSize_, size); }

  void OnCreated() override;

 protected:
  void GenerateTextMesh(engine::UiMesh& mesh) override;

 private:
  engine::Ref<engine::RectTransform> referenceTransform_;
  Mode mode_ = Mode::Unscaled;
  float targetSize_ = 0;
  // Those that are 0 take the text's own sizes.
  float targetFontSize_ = 0;
  float targetFontMinimumSize_ = 0;
  float targetFontMaximumSize_ = 0;
};

}  // namespace Brumbold::Ui
