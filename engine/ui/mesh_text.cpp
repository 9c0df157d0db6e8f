/*
 * Turns a text and its style into layout measurements and into mesh quads. Measuring and drawing
 * both start from Prepare, which loads the text into the shared layout_ and returns a box that the
 * caller then narrows with a width, a height or a smaller font size. GetPaint supplies the area
 * inside the margins, which both paths use.
 */
#include "engine/ui/mesh_text.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "engine/ui/pixel_size.h"

namespace engine {

void MeshText::Describe(TypeBuilder<MeshText>& type) {
  type.Base<TextGraphic>();
  type.Property("fontSize", &MeshText::GetFontSize, &MeshText::SetFontSize);
  type.Property("fontStyle", &MeshText::GetFontStyle, &MeshText::SetFontStyle);
  type.Property("sprites", &MeshText::GetSprites, &MeshText::SetSprites);
  type.Property("autoSizing", &MeshText::IsAutoSizing, &MeshText::SetAutoSizing);
  type.Property("fontSizeMinimum", &MeshText::GetFontSizeMinimum, &MeshText::SetFontSizeMinimum);
  type.Property("fontSizeMaximum", &MeshText::GetFontSizeMaximum, &MeshText::SetFontSizeMaximum);
  type.Property("margins", &MeshText::GetMargins, &MeshText::SetMargins);
  type.Property("wrapping", &MeshText::IsWrapping, &MeshText::SetWrapping);
  type.Property("overflow", &MeshText::GetOverflow, &MeshText::SetOverflow);
  type.Property("characterSpacing", &MeshText::GetCharacterSpacing, &MeshText::SetCharacterSpacing);
  type.Property("maxVisibleCharacters", &MeshText::GetMaxVisibleCharacters,
                &MeshText::SetMaxVisibleCharacters);
  type.Property("maxVisibleWords", &MeshText::GetMaxVisibleWords, &MeshText::SetMaxVisibleWords);
}
ENGINE_REGISTER_TYPE(MeshText);

// Only the vertices are marked dirty, because hidden characters keep their place and so no size
// changes.
void MeshText::SetMaxVisibleCharacters(int count) {
  if (maxVisibleCharacters_ != count) {
    maxVisibleCharacters_ = count;
    SetVerticesDirty();
  }
}

void MeshText::SetMaxVisibleWords(int count) {
  if (maxVisibleWords_ != count) {
    maxVisibleWords_ = count;
    SetVerticesDirty();
  }
}

// Although const, this replaces the text held in the mutable layout_, so it has to run before any
// Measure, FindFontSize or Arrange call.
TextBox MeshText::Prepare() const {
  layout_.SetText(GetText(), {GetFont(), fontStyle_, GetMarkup(), sprites_});
  TextBox box;
  // With auto-sizing, begin with the maximum. If the text has to fit into a certain size, the
  // caller looks for a smaller font size.
  box.fontSize = autoSizing_ ? fontSizeMaximum_ : fontSize_;
  box.wraps = wrapping_;
  box.characterSpacing = characterSpacing_;
  box.lineSpacing = GetLineSpacing();
  return box;
}

// The box has no width limit here, and with auto-sizing the text is measured at the maximum font
// size.
float MeshText::GetPreferredWidth() const {
  return layout_.Measure(Prepare()).x + margins_.x + margins_.z;
}

float MeshText::GetPreferredHeight() const {
  TextBox box = Prepare();
  // The width has to be set before the font size is searched, because wrapping depends on it. The
  // height stays unlimited, as it is the result being sought.
  box.width = layoutWidth_ ? *layoutWidth_ : GetPaint().area.width;
  if (autoSizing_) {
    box.fontSize = layout_.FindFontSize(box, fontSizeMinimum_, fontSizeMaximum_);
  }
  const float topAndBottomMargins = margins_.y + margins_.w;
  return layout_.Measure(box).y + topAndBottomMargins;
}

// The vertical axis points up, so the bottom margin raises the lower edge. For a 200 by 100
// rectangle at (0, 0) with margins 10, 5, 20, 15, the edges are 10, 15, 180 and 95, which leaves
// 170 by 80.
TextPaint MeshText::GetPaint() const {
  const Rectangle whole = GetPixelAdjustedRectangle();
  TextPaint paint;
  // The margins are in the order left, top, right, bottom.
  paint.area = Rectangle::FromEdges(whole.x + margins_.x, whole.y + margins_.w,
                                    whole.MaxX() - margins_.z, whole.MaxY() - margins_.y);
  paint.anchor = GetAlignment();
  paint.colour = GetColour();
  if (maxVisibleCharacters_ < noLimit) {
    paint.maxCharacters = maxVisibleCharacters_;
  }
  if (maxVisibleWords_ < noLimit) {
    paint.maxWords = maxVisibleWords_;
  }
  return paint;
}

const TextLayout& MeshText::Arrange() const {
  const Rectangle area = GetPaint().area;
  TextBox box = Prepare();
  box.width = area.width;
  box.height = area.height;
  box.overflow = overflow_;
  if (autoSizing_) {
    // The search needs the width, height and overflow set above, since they decide what fits.
    box.fontSize = layout_.FindFontSize(box, fontSizeMinimum_, fontSizeMaximum_);
  }
  layout_.Arrange(box);
  return layout_;
}

void MeshText::PopulateMesh(UiMesh& mesh) {
  GenerateTextMesh(mesh);
}

void MeshText::GenerateTextMesh(UiMesh& mesh) {
  TextPaint paint = GetPaint();
  paint.minLineThickness = GetPixelSize(*this);
  Arrange().AddTo(mesh, paint);
}

}  // namespace engine
