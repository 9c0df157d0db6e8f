/*
 * Lays out a text at a whole-number font size, adds it to a mesh and measures the space it needs.
 * Drawing and measuring both start from GetGenerationSettings, which fills the stored settings up
 * with values from the base class. PopulateMesh first searches for a font size if best fit is on,
 * while the preferred sizes go through Measure and its separate generator.
 */
#include "engine/ui/bitmap_text.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "engine/ui/pixel_size.h"

namespace engine {

void BitmapText::Describe(TypeBuilder<BitmapText>& type) {
  type.Base<TextGraphic>();
  type.Property("fontSize", &BitmapText::GetFontSize, &BitmapText::SetFontSize);
  type.Property("fontStyle", &BitmapText::GetFontStyle, &BitmapText::SetFontStyle);
  type.Property("horizontalOverflow", &BitmapText::GetHorizontalOverflow,
                &BitmapText::SetHorizontalOverflow);
  type.Property("verticalOverflow", &BitmapText::GetVerticalOverflow,
                &BitmapText::SetVerticalOverflow);
  type.Property("bestFit", &BitmapText::UsesBestFit, &BitmapText::SetBestFit);
  type.Property("bestFitMinimum", &BitmapText::GetBestFitMinimum, &BitmapText::SetBestFitMinimum);
  type.Property("bestFitMaximum", &BitmapText::GetBestFitMaximum, &BitmapText::SetBestFitMaximum);
}
ENGINE_REGISTER_TYPE(BitmapText);

TextGenerationSettings BitmapText::GetGenerationSettings(const glm::vec2& extents) const {
  TextGenerationSettings settings = settings_;
  settings.font = GetFont();
  settings.markup = GetMarkup();
  settings.lineSpacing = GetLineSpacing();
  settings.extents = extents;
  return settings;
}

glm::vec2 BitmapText::Measure(TextGenerationSettings settings, float width) const {
  settings.extents = {width, TextBox::unlimited};
  return measure_.Populate(GetText(), settings) ? measure_.GetSize() : glm::vec2(0);
}

float BitmapText::GetPreferredWidth() const {
  // Measure replaces the empty extents. The stored font size counts here even with best fit on,
  // because only PopulateMesh runs the search.
  return Measure(GetGenerationSettings({}), TextBox::unlimited).x;
}

float BitmapText::GetPreferredHeight() const {
  return Measure(GetGenerationSettings({}), GetPixelAdjustedRectangle().width).y;
}

int BitmapText::FindBestFontSize(TextGenerationSettings settings) {
  const int length = CountCharacters(GetText());
  // Search by halving the range. The result is between `smallest` and `largest`, both included.
  int smallest = bestFitMinimum_;
  // A maximum below the minimum leaves a single size, and the loop is skipped.
  int largest = std::max(bestFitMinimum_, bestFitMaximum_);
  while (smallest < largest) {
    // Round the middle up, so that the range always shrinks.
    settings.fontSize = smallest + (largest - smallest + 1) / 2;
    const bool fits =
        generator_.Populate(GetText(), settings) && generator_.GetVisibleCharacterCount() >= length;
    // From 10 to 40, the first size tried is 25, which leaves 25 to 40 if it fits and 10 to 24 if
    // not.
    if (fits) {
      smallest = settings.fontSize;
    } else {
      largest = settings.fontSize - 1;
    }
  }
  return smallest;
}

void BitmapText::PopulateMesh(UiMesh& mesh) {
  TextPaint paint;
  paint.area = GetPixelAdjustedRectangle();
  paint.anchor = GetAlignment();
  paint.colour = GetColour();
  paint.minLineThickness = GetPixelSize(*this);
  TextGenerationSettings settings = GetGenerationSettings(paint.area.Size());
  if (bestFit_) {
    settings.fontSize = FindBestFontSize(settings);
  }
  // Needed after the search too, because the last size tried there may not be the one chosen.
  if (generator_.Populate(GetText(), settings)) {
    generator_.GetLayout().AddTo(mesh, paint);
  }
}

}  // namespace engine
