#include "engine/fonts/font_face.h"

#include <ft2build.h>

#include <hb.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/errors.h"
#include "engine/fonts/glyph_distances.h"

#include FT_FREETYPE_H
#include FT_SYNTHESIS_H

namespace engine {

namespace {

// Glyphs are drawn larger by this factor, so that the distances of the pixels from the glyph's edge
// can be measured more precisely.
constexpr int oversampling = 2;

// Returns the FreeType library object, which all font faces share. It is destroyed together with
// the last face.
std::shared_ptr<FT_LibraryRec_> GetFontLibrary() {
  static std::weak_ptr<FT_LibraryRec_> shared;
  std::shared_ptr<FT_LibraryRec_> library = shared.lock();
  if (library == nullptr) {
    FT_Library created = nullptr;
    if (FT_Init_FreeType(&created) != 0) {
      throw InvalidOperationError("FreeType cannot be initialised.");
    }
    library.reset(created, FT_Done_FreeType);
    shared = library;
  }
  return library;
}

// Turns the distances of an enlarged drawing into the pixels of a picture, which is smaller by the
// factor `oversampling`.
std::vector<std::uint8_t> ShrinkDistances(const std::vector<float>& distances, int width,
                                          int height) {
  std::vector<std::uint8_t> pixels;
  pixels.reserve(static_cast<std::size_t>(width * height));
  constexpr int partsPerPixel = oversampling * oversampling;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      float sum = 0;
      for (int part = 0; part < partsPerPixel; ++part) {
        const int row = y * oversampling + part / oversampling;
        const int column = x * oversampling + part % oversampling;
        sum += distances[static_cast<std::size_t>(row * width * oversampling + column)];
      }
      // The average distance, converted to the picture's larger pixels.
      const float distance = sum / (partsPerPixel * oversampling);
      const float share = std::clamp(0.5f - distance / (2 * FontFace::pictureSpread), 0.0f, 1.0f);
      pixels.push_back(static_cast<std::uint8_t>(std::lround(share * 255)));
    }
  }
  return pixels;
}

}  // namespace

struct FontFace::Handles {
  ~Handles() {
    hb_font_destroy(shaper);
    FT_Done_Face(face);
  }

  std::shared_ptr<FT_LibraryRec_> library = GetFontLibrary();
  // The content of the font file. FreeType and HarfBuzz read from it as long as the face exists.
  std::string bytes;
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
};

FontFace::FontFace(std::string name, std::string bytes)
    : name_(std::move(name)), handles_(std::make_unique<Handles>()) {
  handles_->bytes = std::move(bytes);
  const std::string& held = handles_->bytes;
  if (FT_New_Memory_Face(&*handles_->library, reinterpret_cast<const FT_Byte*>(held.data()),
                         static_cast<FT_Long>(held.size()), 0, &handles_->face) != 0 ||
      !FT_IS_SCALABLE(handles_->face)) {
    throw FormatError("\"" + name_ + "\" is not a font with outlines.");
  }
  const FT_Face face = handles_->face;
  FT_Set_Pixel_Sizes(face, 0, pictureSize * oversampling);

  hb_blob_t* const blob = hb_blob_create(held.data(), static_cast<unsigned>(held.size()),
                                         HB_MEMORY_MODE_READONLY, nullptr, nullptr);
  hb_face_t* const shaperFace = hb_face_create(blob, 0);
  handles_->shaper = hb_font_create(shaperFace);
  hb_font_set_scale(handles_->shaper, shaperScale, shaperScale);
  // The font keeps the face alive, and the face keeps the blob alive.
  hb_face_destroy(shaperFace);
  hb_blob_destroy(blob);

  const auto unitsPerSize = static_cast<float>(face->units_per_EM);
  ascent_ = static_cast<float>(face->ascender) / unitsPerSize;
  lineHeight_ = static_cast<float>(face->height) / unitsPerSize;
}

FontFace::~FontFace() = default;

bool FontFace::HasCharacter(char32_t character) const {
  return FT_Get_Char_Index(handles_->face, character) != 0;
}

hb_font_t* FontFace::GetShaper() const {
  return handles_->shaper;
}

GlyphPicture FontFace::Draw(std::uint32_t glyph, FontWeight weight) const {
  const FT_Face face = handles_->face;
  GlyphPicture picture;
  if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) {
    return picture;
  }
  if (weight == FontWeight::Bold) {
    FT_GlyphSlot_Embolden(face->glyph);
  }
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) {
    return picture;
  }
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  // Spaces have no pixels.
  if (bitmap.width == 0 || bitmap.rows == 0) {
    return picture;
  }
  const int width = static_cast<int>(bitmap.width);
  const int height = static_cast<int>(bitmap.rows);
  const int left = face->glyph->bitmap_left;
  const int top = face->glyph->bitmap_top;

  // Convert the glyph's size from the enlarged drawing to the pixels of `picture`, and add a margin
  // on all sides. To round up instead of down, change the sign before and after roundDown.
  const auto roundDown = [](int value) {
    return static_cast<int>(std::floor(static_cast<float>(value) / oversampling));
  };
  picture.left = roundDown(left) - pictureSpread;
  picture.top = -roundDown(-top) + pictureSpread;
  picture.width = -roundDown(-left - width) + pictureSpread - picture.left;
  picture.height = picture.top - roundDown(top - height) + pictureSpread;

  // Copy the drawing into the middle of a larger one that has this margin.
  Coverage coverage{picture.width * oversampling, picture.height * oversampling, {}};
  coverage.pixels.resize(static_cast<std::size_t>(coverage.width * coverage.height));
  const int startX = left - picture.left * oversampling;
  const int startY = picture.top * oversampling - top;
  for (int row = 0; row < height; ++row) {
    std::copy_n(bitmap.buffer + row * bitmap.pitch, width,
                coverage.pixels.begin() + (startY + row) * coverage.width + startX);
  }
  picture.distances = ShrinkDistances(MeasureDistances(coverage), picture.width, picture.height);
  return picture;
}

}  // namespace engine
