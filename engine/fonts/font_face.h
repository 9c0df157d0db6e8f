#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct hb_font_t;

namespace engine {

enum class FontWeight { Regular, Bold };

// How far each pixel is from the edge of a glyph: 128 on it, more inside.
struct GlyphPicture {
  int width = 0;
  int height = 0;
  // From the glyph's origin to the picture's left and upper edge, in pixels.
  int left = 0;
  int top = 0;
  // Row by row from the top.
  std::vector<std::uint8_t> distances;
};

// One font file. Its measures are in parts of the font's size, so that a text is shaped once for
// all sizes. FontFaces keeps every face that was opened, and pointers to them stay good.
class FontFace {
 public:
  // The size in pixels at which Draw works, and how far beyond the edge its distances go.
  static constexpr int pictureSize = 48;
  static constexpr int pictureSpread = 8;

  // A format error when the bytes are no font.
  FontFace(std::string name, std::string bytes);
  ~FontFace();
  FontFace(const FontFace&) = delete;
  FontFace& operator=(const FontFace&) = delete;

  // The file's name.
  const std::string& GetName() const { return name_; }
  bool HasCharacter(char32_t character) const;

  // From the baseline up and down; both positive.
  float GetAscent() const { return ascent_; }
  float GetLineHeight() const { return lineHeight_; }

  // Its scale is `shaperScale` units for the font's size.
  hb_font_t* GetShaper() const;
  static constexpr int shaperScale = 1 << 16;

  // A bold picture is made by widening the strokes.
  GlyphPicture Draw(std::uint32_t glyph, FontWeight weight) const;

 private:
  struct Handles;

  std::string name_;
  std::unique_ptr<Handles> handles_;
  float ascent_ = 0;
  float lineHeight_ = 0;
};

}  // namespace engine
