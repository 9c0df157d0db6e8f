#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/type/enumeration.h"

namespace engine {

enum class TextStyles {
  Normal = 0,
  Bold = 1,
  Italic = 2,
  Underline = 4,
  LowerCase = 8,
  UpperCase = 16,
  Strikethrough = 64
};
ENGINE_FLAGS(TextStyles, Normal, Bold, Italic, Underline, LowerCase, UpperCase, Strikethrough);

constexpr TextStyles operator|(TextStyles left, TextStyles right) {
  return static_cast<TextStyles>(static_cast<int>(left) | static_cast<int>(right));
}
constexpr bool HasStyle(TextStyles styles, TextStyles style) {
  return (static_cast<int>(styles) & static_cast<int>(style)) != 0;
}

// The look of a stretch of text.
struct TextLook {
  TextStyles styles = TextStyles::Normal;
  // In pixels. If empty, the size is the text's own font size times `scale`.
  std::optional<float> size;
  float scale = 1;
  // Replaces the text's own colour.
  std::optional<ByteColour> colour;
  std::uint8_t alpha = 255;
  // The index of an inline sprite in TextSprites. The sprite takes the place of one character.
  std::optional<int> sprite;
};

struct MarkedText {
  struct Stretch {
    std::size_t start = 0;
    TextLook look;
  };

  static constexpr char16_t spriteCharacter = 0xfffc;

  std::u16string text;
  // The parts of the text that have different looks; at least one. Each ends where the next one
  // starts.
  std::vector<Stretch> stretches;
};

enum class TextMarkup { Plain, Rich };

// Rich text can contain these tags, in any letter case:
//
// - <b>, <i>, <u>, <s>, <size=40>, <size=75%>, <color=#58ff00> and <alpha=#7f> apply to the text up
//   to their closing tags.
// - <br> starts a new line.
// - <sprite index=3 color=#58ff00> inserts a sprite (see TextSprites).
//
// Anything else in angle brackets is text.
MarkedText ReadMarkup(std::string_view text, TextStyles styles, TextMarkup markup);

}  // namespace engine
