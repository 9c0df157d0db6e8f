#include "engine/world/text_mesh.h"

#include "engine/base/services.h"
#include "engine/fonts/glyph_atlas.h"

namespace engine {

bool TextMesh::Update(const TextRenderer& text) {
  GlyphAtlas& atlas = GetService<GlyphAtlas>();
  if (!glyphsMoved_.IsActive()) {
    glyphsMoved_ = atlas.Rearranged().Subscribe([this] { source_.reset(); });
  }
  if (source_ && source_->text == text.text && source_->colour == text.colour &&
      source_->font == text.font && source_->fontSize == text.fontSize &&
      source_->anchor == text.anchor && source_->richText == text.richText) {
    return false;
  }
  // Set first: glyphs that move while the mesh is built ask for another one.
  source_ = Source{text.text, text.font, text.fontSize, text.anchor, text.richText, text.colour};
  const TextMarkup markup = text.richText ? TextMarkup::Rich : TextMarkup::Plain;
  layout_.SetText(text.text, {text.font, TextStyles::Normal, markup, nullptr});
  TextBox box;
  box.fontSize = text.fontSize;
  layout_.Arrange(box);
  TextPaint paint;
  // Around the object's own place.
  paint.anchor = text.anchor;
  paint.colour = text.colour;
  mesh_.Clear();
  layout_.AddTo(mesh_, paint);
  return true;
}

}  // namespace engine
