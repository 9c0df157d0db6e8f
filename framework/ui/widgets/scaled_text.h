#pragma once

#include "engine/ui/bitmap_text.h"
#include "framework/ui/widgets/reference_scale.h"

namespace Brumbold::Ui {

// A text whose font size scales with a reference rectangle.
class ScaledText : public engine::BitmapText {
 public:
  using Mode = ReferenceMode;

  static void Describe(engine::TypeBuilder<ScaledText>& type);

  // The font size at scale 1.
  int GetTargetFontSize() const { return targetFontSize_; }
  void SetTargetFontSize(int size) { Change(targetFontSize_, size); }

  void OnCreated() override;
  void OnFrame() override { ScaleFontSize(); }

  void CalculateLayoutInputHorizontal() override;
  void CalculateLayoutInputVertical() override;

 private:
  void ScaleFontSize();

  engine::Ref<engine::RectTransform> referenceTransform_;
  Mode mode_ = Mode::Unscaled;
  float targetSize_ = 0;
  // If 0, the text's own size from the data file is used.
  int targetFontSize_ = 0;
};

}  // namespace Brumbold::Ui
