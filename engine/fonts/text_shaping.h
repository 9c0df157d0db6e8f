#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/fonts/font.h"
#include "engine/fonts/font_face.h"
#include "engine/fonts/text_markup.h"
#include "engine/fonts/text_sprites.h"

namespace engine {

// Everything that affects how a text is shaped, besides its characters and the current language.
struct TextFormat {
  Ref<Font> font;
  TextStyles styles = TextStyles::Normal;
  TextMarkup markup = TextMarkup::Rich;
  // Empty for the default sprites.
  Ref<TextSprites> sprites;

  bool operator==(const TextFormat&) const = default;
};

// All measures are relative to the font size.
struct ShapedGlyph {
  // The font of the glyph. If it is nullptr, this is an inline sprite, and `glyph` is the sprite's
  // index.
  const FontFace* face = nullptr;
  FontWeight weight = FontWeight::Regular;
  std::uint32_t glyph = 0;
  float x = 0;
  float y = 0;
  float advance = 0;
};

enum class LineBreak { None, Allowed, Required };

// The smallest piece of a text that is placed on its own: usually one character, or several that
// are drawn together, like a ligature.
struct TextCluster {
  std::uint32_t look = 0;
  std::uint32_t firstGlyph = 0;
  std::uint32_t glyphCount = 0;
  // The index of the first character, not counting markup.
  std::uint32_t character = 0;
  std::uint32_t characterCount = 1;
  std::uint32_t word = 0;
  float advance = 0;
  // The levels of the Unicode bidirectional algorithm: odd if the text runs from right to left.
  std::uint8_t level = 0;
  std::uint8_t paragraphLevel = 0;
  bool isSpace = false;
  LineBreak breakAfter = LineBreak::None;
};

// A text as glyphs, in reading order and for all font sizes. Fonts, ligatures, directions and
// possible line breaks are already decided.
struct ShapedText {
  std::vector<TextLook> looks;
  std::vector<ShapedGlyph> glyphs;
  std::vector<TextCluster> clusters;
  std::vector<Ref<Sprite>> sprites;
  std::uint32_t characterCount = 0;
};

ShapedText ShapeText(std::string_view text, const TextFormat& format);

// Counts characters in the same way as ShapedText::characterCount, but does not interpret markup.
int CountCharacters(std::string_view text);

}  // namespace engine
