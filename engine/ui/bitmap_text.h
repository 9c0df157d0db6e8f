#pragma once

#include "engine/fonts/text_generator.h"
#include "engine/ui/text_graphic.h"

namespace engine {

// A text with whole font sizes, which can choose the largest one that fits.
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

  // Whether the largest size between the two is taken, in place of the font size.
  bool UsesBestFit() const { return bestFit_; }
  void SetBestFit(bool fits) { Change(bestFit_, fits); }
  int GetBestFitMinimum() const { return bestFitMinimum_; }
  void SetBestFitMinimum(int size) { Change(bestFitMinimum_, size); }
  int GetBestFitMaximum() const { return bestFitMaximum_; }
  void SetBestFitMaximum(int size) { Change(bestFitMaximum_, size); }

  TextGenerationSettings GetGenerationSettings(const glm::vec2& extents) const;

  // On one line.
  float GetPreferredWidth() const override;
  // At the element's width.
  float GetPreferredHeight() const override;

 protected:
  void PopulateMesh(UiMesh& mesh) override;

  // The space that the text takes by itself.
  glm::vec2 Measure(TextGenerationSettings settings, float width) const;

 private:
  // Its font, markup and line spacing are those of the graphic, filled in where it is used.
  TextGenerationSettings settings_;
  bool bestFit_ = false;
  int bestFitMinimum_ = 10;
  int bestFitMaximum_ = 40;
  TextGenerator generator_;
  // Apart, so that a layout does not undo what the mesh is made from.
  mutable TextGenerator measure_;
};

}  // namespace engine
