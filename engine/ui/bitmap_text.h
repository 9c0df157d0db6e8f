#pragma once

#include "engine/fonts/text_generator.h"
#include "engine/ui/text_graphic.h"

namespace engine {

// A text with whole-number font sizes. With best fit, it uses the largest size that fits.
class BitmapText : public TextGraphic {
 public:
  static void Describe(TypeBuilder<BitmapText>& type);

  int GetFontSize() const { return settings_.fontSize; }
  void SetFontSize(int size) { Change(settings_.fontSize, size); }
  FontStyle GetFontStyle() const { return settings_.fontStyle; }
  void SetFontStyle(FontStyle style) { Change(settings_.fontStyle, style); }
  HorizontalOverflow GetHorizontalOverflow() const { return settings_.horizontalOverflow; }
  void SetHorizontalOverflow(HorizontalOverflow mode) {
    Change(settings_.horizontalOverflow, mode);
  }
  VerticalOverflow GetVerticalOverflow() const { return settings_.verticalOverflow; }
  void SetVerticalOverflow(VerticalOverflow mode) { Change(settings_.verticalOverflow, mode); }

  // Whether the font size is chosen automatically: the largest one that fits into the element,
  // between the minimum and the maximum.
  bool UsesBestFit() const { return bestFit_; }
  void SetBestFit(bool fits) { Change(bestFit_, fits); }
  int GetBestFitMinimum() const { return bestFitMinimum_; }
  void SetBestFitMinimum(int size) { Change(bestFitMinimum_, size); }
  int GetBestFitMaximum() const { return bestFitMaximum_; }
  void SetBestFitMaximum(int size) { Change(bestFitMaximum_, size); }

  TextGenerationSettings GetGenerationSettings(const glm::vec2& extents) const;

  // The width without line wrapping.
  float GetPreferredWidth() const override;
  // The height at the element's present width.
  float GetPreferredHeight() const override;

 protected:
  void PopulateMesh(UiMesh& mesh) override;

  // Returns the size of the text if its lines are at most `width` long.
  glm::vec2 Measure(TextGenerationSettings settings, float width) const;

 private:
  // The font, markup and line spacing in here are not used: GetGenerationSettings replaces them
  // with those of the graphic.
  TextGenerationSettings settings_;
  bool bestFit_ = false;
  int bestFitMinimum_ = 10;
  int bestFitMaximum_ = 40;
  TextGenerator generator_;
  // A separate generator, so that measuring for the layout does not change what the mesh is made
  // from.
  mutable TextGenerator measure_;
};

}  // namespace engine
