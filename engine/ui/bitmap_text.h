#pragma once

#include "engine/fonts/text_generator.h"
#include "engine/ui/text_graphic.h"

namespace engine {

// A text whose font size is a whole number. With best fit, it uses the largest font size at which
// the text fits into its rectangle.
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

  // Whether the font size is chosen automatically: the largest one, between the minimum and the
  // maximum, at which the text fits into its rectangle.
  bool UsesBestFit() const { return bestFit_; }
  void SetBestFit(bool fits) { Change(bestFit_, fits); }
  int GetBestFitMinimum() const { return bestFitMinimum_; }
  void SetBestFitMinimum(int size) { Change(bestFitMinimum_, size); }
  int GetBestFitMaximum() const { return bestFitMaximum_; }
  void SetBestFitMaximum(int size) { Change(bestFitMaximum_, size); }

  TextGenerationSettings GetGenerationSettings(const glm::vec2& extents) const;

  // The width without line wrapping.
  float GetPreferredWidth() const override;
  // The height of the text when its lines are wrapped at the element's present width.
  float GetPreferredHeight() const override;

 protected:
  void PopulateMesh(UiMesh& mesh) override;

  // Returns the size of the text if its lines are at most `width` long.
  glm::vec2 Measure(TextGenerationSettings settings, float width) const;

 private:
  // Returns the largest font size at which the whole text is visible, or the minimum if none is
  // small enough.
  int FindBestFontSize(TextGenerationSettings settings);

  // The font, markup and line spacing in these settings are unused. GetGenerationSettings replaces
  // them with the values from TextGraphic.
  TextGenerationSettings settings_;
  bool bestFit_ = false;
  int bestFitMinimum_ = 10;
  int bestFitMaximum_ = 40;
  TextGenerator generator_;
  // Only for measuring. `generator_` can't be used for this, because it holds the text as it is
  // drawn.
  mutable TextGenerator measure_;
};

}  // namespace engine
