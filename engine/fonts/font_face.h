#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct hb_font_t;

namespace engine {

enum class FontWeight { Regular, Bold };

// A distance field: each pixel holds its distance from the glyph's edge, with 128 on the edge and
// higher values inside.
struct GlyphPicture {
  int width = 0;
  int height = 0;
  // From the glyph's origin to the picture's left and upper edge, in pixels.
  int left = 0;
  int top = 0;
  // Each pixel's distance from the glyph's edge, row by row from the top.
  std::vector<std::uint8_t> distances;
};

// One font file. All measures are relative to the font size, so that a text is shaped only once for
// all sizes. FontFaces keeps all opened faces, so pointers to them stay valid.
class FontFace {
 public:
  // The font size at which Draw draws glyphs, in pixels.
  static constexpr int pictureSize = 48;
  // How far a distance field reaches beyond the edge of its glyph, in pixels.
  static constexpr int pictureSpread = 8;

  // Throws FormatError if the bytes are not a font.
  FontFace(std::string name, std::string bytes);
  ~FontFace();
  FontFace(const FontFace&) = delete;
  FontFace& operator=(const FontFace&) = delete;

  // The file's name, if FontFaces::Open has opened the font.
  const std::string& GetName() const { return name_; }
  bool HasCharacter(char32_t character) const;

  // The font's height above the baseline, and the distance from one baseline to the next.
  float GetAscent() const { return ascent_; }
  float GetLineHeight() const { return lineHeight_; }

  // The font for HarfBuzz, the library that shapes texts. HarfBuzz returns lengths as integers:
  // `shaperScale` stands for the font size.
  hb_font_t* GetShaper() const;
  static constexpr int shaperScale = 1 << 16;

  // Draws a glyph as a distance field. FontWeight::Bold makes its strokes wider.
  GlyphPicture Draw(std::uint32_t glyph, FontWeight weight) const;

 private:
  struct Handles;

  std::string name_;
  std::unique_ptr<Handles> handles_;
  float ascent_ = 0;
  float lineHeight_ = 0;
};

}  // namespace engine
