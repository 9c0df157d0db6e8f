#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/fonts/font.h"
#include "engine/fonts/font_face.h"
#include "engine/fonts/text_markup.h"
#include "engine/fonts/text_sprites.h"

namespace engine {

// What a text is shaped by, besides its characters.
struct TextFormat {
  Ref<Font> font;
  TextStyles styles = TextStyles::Normal;
  TextMarkup markup = TextMarkup::Rich;
  // Empty for the sheet of all texts.
  Ref<TextSprites> sprites;

  bool operator==(const TextFormat&) const = default;
};

// Measures are in parts of the font's size.
struct ShapedGlyph {
  // Without one the glyph is the sprite of its cluster.
  const FontFace* face = nullptr;
  FontWeight weight = FontWeight::Regular;
  std::uint32_t glyph = 0;
  float x = 0;
  float y = 0;
  float advance = 0;
};

enum class LineBreak { None, Allowed, Required };

// The smallest piece of a text that has a place of its own: mostly one character, or several that
// are drawn together.
struct TextCluster {
  std::uint32_t look = 0;
  std::uint32_t firstGlyph = 0;
  std::uint32_t glyphCount = 0;
  // Counted without markup.
  std::uint32_t character = 0;
  std::uint32_t characterCount = 1;
  std::uint32_t word = 0;
  float advance = 0;
  // Odd when it is written from right to left.
  std::uint8_t level = 0;
  std::uint8_t paragraphLevel = 0;
  bool isSpace = false;
  LineBreak breakAfter = LineBreak::None;
};

// A text as glyphs, in the order of reading and for all sizes: fonts chosen, ligatures made,
// directions and possible line ends found.
struct ShapedText {
  std::vector<TextLook> looks;
  std::vector<ShapedGlyph> glyphs;
  std::vector<TextCluster> clusters;
  std::vector<Ref<Sprite>> sprites;
  std::uint32_t characterCount = 0;
};

ShapedText ShapeText(std::string_view text, const TextFormat& format);

// Characters as the clusters count them, in a text without markup.
int CountCharacters(std::string_view text);

}  // namespace engine
