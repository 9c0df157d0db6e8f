/*
 * Keeps a text's mesh and layout in step with its string and with the glyph atlas. Changes only
 * mark the text as dirty, and the rebuild happens later. The default material and the texture both
 * come from the atlas, whatever font is set.
 */
#include "engine/ui/text_graphic.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/fonts/glyph_atlas.h"
#include "engine/type/type_builder.h"

namespace engine {

void TextGraphic::Describe(TypeBuilder<TextGraphic>& type) {
  type.Base<Graphic>();
  type.Base<ILayoutElement>();
  type.Property("text", &TextGraphic::GetText, &TextGraphic::SetText);
  type.Property("font", &TextGraphic::GetFont, &TextGraphic::SetFont);
  type.Property("alignment", &TextGraphic::GetAlignment, &TextGraphic::SetAlignment);
  type.Property("richText", &TextGraphic::IsRichText, &TextGraphic::SetRichText);
  type.Property("lineSpacing", &TextGraphic::GetLineSpacing, &TextGraphic::SetLineSpacing);
}

void TextGraphic::SetText(std::string text) {
  if (text_ != text) {
    // Moves the string in, where Change would copy it.
    text_ = std::move(text);
    SetLayoutDirty();
    SetVerticesDirty();
  }
}

Ref<Material> TextGraphic::GetDefaultMaterial() const {
  return GetService<GlyphAtlas>().GetMaterial();
}

Ref<Texture> TextGraphic::GetMainTexture() const {
  return GetService<GlyphAtlas>().GetTexture();
}

void TextGraphic::OnEnabled() {
  Graphic::OnEnabled();
  // When the atlas has moved its glyphs, the mesh's texture coordinates are wrong.
  glyphsMoved_ = GetService<GlyphAtlas>().Rearranged().Subscribe([this] { SetVerticesDirty(); });
}

void TextGraphic::OnDisabled() {
  // The callback captures this, so it must not go on marking a disabled text as dirty.
  glyphsMoved_.End();
  Graphic::OnDisabled();
}

}  // namespace engine
