#include "engine/world/text_mesh.h"

#include "engine/base/services.h"
#include "engine/fonts/glyph_atlas.h"

namespace engine {

namespace {

TextBox MakeBox(TextLayout& layout, const TextRenderer& text) {
  TextBox box;
  box.fontSize = text.fontSize;
  if (text.room == glm::vec2(0)) {
    return box;
  }
  const auto limit = [](float length) { return length > 0 ? length : TextBox::unlimited; };
  box.width = limit(text.room.x);
  // FindFontSize is accurate to an eighth of a pixel, which is too coarse for world units. So scale
  // up.
  constexpr float pixelsPerUnit = 100;
  TextBox scaledBox;
  scaledBox.width = box.width * pixelsPerUnit;
  scaledBox.height = limit(text.room.y) * pixelsPerUnit;
  constexpr float minFontSize = 1;
  const float maxFontSize = text.fontSize * pixelsPerUnit;
  box.fontSize = layout.FindFontSize(scaledBox, minFontSize, maxFontSize) / pixelsPerUnit;
  return box;
}

}  // namespace

bool TextMesh::Update(const TextRenderer& text) {
  GlyphAtlas& atlas = GetService<GlyphAtlas>();
  if (!glyphsMoved_.IsActive()) {
    glyphsMoved_ = atlas.Rearranged().Subscribe([this] { source_.reset(); });
  }
  // Don't build a new Source for this comparison, because copying the text in every frame is slow.
  if (source_ && source_->text == text.text && source_->colour == text.colour &&
      source_->font == text.font && source_->fontSize == text.fontSize &&
      source_->room == text.room && source_->anchor == text.anchor &&
      source_->richText == text.richText) {
    return false;
  }
  // Set this before building the mesh. If building it rearranges the glyph atlas, an event handler
  // clears `source_` again, so that the next update rebuilds the mesh.
  source_ = Source{text.text,   text.font,     text.fontSize, text.room,
                   text.anchor, text.richText, text.colour};
  const TextMarkup markup = text.richText ? TextMarkup::Rich : TextMarkup::Plain;
  layout_.SetText(text.text, {text.font, TextStyles::Normal, markup, nullptr});
  layout_.Arrange(MakeBox(layout_, text));
  TextPaint paint;
  // Leave `paint.area` empty, so that the text is placed around the object's own position.
  paint.anchor = text.anchor;
  paint.colour = text.colour;
  mesh_.Clear();
  layout_.AddTo(mesh_, paint);
  return true;
}

}  // namespace engine
