#include "engine/fonts/glyph_atlas.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr int atlasWidth = 2048;
constexpr int firstAtlasHeight = 256;
constexpr int maxAtlasHeight = 4096;
// The gap between neighbouring glyphs, in pixels, because texture filtering would mix them
// otherwise.
constexpr int atlasGap = 1;
constexpr ByteColour emptyAtlasPixel{255, 255, 255, 0};

constexpr int spriteSize = 64;
// How far the distance field reaches beyond a sprite's edge, in pixels. This is
// FontFace::pictureSpread, scaled up from the size of glyphs to that of sprites.
constexpr int spriteSpread =
    (spriteSize * FontFace::pictureSpread + FontFace::pictureSize - 1) / FontFace::pictureSize;

// A sprite with a margin, at the size that it has in the atlas.
struct SpritePixels {
  int width = 0;
  int height = 0;
  std::vector<Colour> colours;

  bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
  const Colour& Get(int x, int y) const { return colours[static_cast<std::size_t>(y * width + x)]; }
  bool IsInside(int x, int y) const { return Contains(x, y) && Get(x, y).alpha >= 0.5f; }
};

// Returns the colour of one pixel of a sprite that is scaled to `width` by spriteSize pixels.
Colour GetScaledPixel(const Sprite& sprite, int width, int x, int y) {
  // Average several samples for each pixel. Most sprites are larger than their copy in the atlas,
  // and would look jagged otherwise.
  constexpr int samples = 4;
  const glm::vec4 uv = sprite.GetOuterUv();
  Colour sum = transparent;
  for (int sample = 0; sample < samples * samples; ++sample) {
    const glm::vec2 part =
        (glm::vec2(x, y) +
         (glm::vec2(sample % samples, sample / samples) + 0.5f) / float{samples}) /
        glm::vec2(width, spriteSize);
    const Colour colour =
        sprite.GetTexture()->Sample({uv.x + (uv.z - uv.x) * part.x, uv.y + (uv.w - uv.y) * part.y});
    // Weight the colours by their alpha, because transparent pixels can have any colour.
    sum.red += colour.red * colour.alpha;
    sum.green += colour.green * colour.alpha;
    sum.blue += colour.blue * colour.alpha;
    sum.alpha += colour.alpha;
  }
  if (sum.alpha <= 0) {
    return transparent;
  }
  return {sum.red / sum.alpha, sum.green / sum.alpha, sum.blue / sum.alpha,
          sum.alpha / (samples * samples)};
}

SpritePixels ScaleSprite(const Sprite& sprite) {
  const glm::vec2 size = sprite.GetSize();
  const int width = std::clamp(static_cast<int>(std::ceil(spriteSize * size.x / size.y)), 1,
                               atlasWidth - 2 * (spriteSpread + atlasGap));
  SpritePixels pixels;
  pixels.width = width + 2 * spriteSpread;
  pixels.height = spriteSize + 2 * spriteSpread;
  pixels.colours.resize(static_cast<std::size_t>(pixels.width * pixels.height), transparent);
  for (int y = 0; y < spriteSize; ++y) {
    for (int x = 0; x < width; ++x) {
      const int place = (y + spriteSpread) * pixels.width + x + spriteSpread;
      pixels.colours[static_cast<std::size_t>(place)] = GetScaledPixel(sprite, width, x, y);
    }
  }
  return pixels;
}

// Turns the sprite's opacity into a distance field. Pixels outside get the colour of the nearest
// pixel inside, so that texture filtering does not darken the edge.
std::vector<ByteColour> DrawDistances(const SpritePixels& sprite) {
  std::vector<ByteColour> pixels;
  pixels.reserve(sprite.colours.size());
  for (int y = 0; y < sprite.height; ++y) {
    for (int x = 0; x < sprite.width; ++x) {
      const bool isInside = sprite.IsInside(x, y);
      // The square of the distance to the nearest pixel on the other side of the edge. Start with a
      // distance that is out of reach.
      int nearest = (spriteSpread + 1) * (spriteSpread + 1);
      Colour colour = sprite.Get(x, y);
      for (int down = -spriteSpread; down <= spriteSpread; ++down) {
        for (int across = -spriteSpread; across <= spriteSpread; ++across) {
          const int distance = down * down + across * across;
          if (distance < nearest && sprite.IsInside(x + across, y + down) != isInside) {
            nearest = distance;
            if (!isInside) {
              colour = sprite.Get(x + across, y + down);
            }
          }
        }
      }
      // The edge is half way between two pixels.
      const float distance = std::sqrt(static_cast<float>(nearest)) - 0.5f;
      colour.alpha = 0.5f + (isInside ? distance : -distance) / (2.0f * spriteSpread);
      pixels.push_back(ToBytes(colour));
    }
  }
  return pixels;
}

}  // namespace

GlyphAtlas::GlyphAtlas()
    : texture_(CreateDataAsset<Texture>()), material_(CreateDataAsset<Material>()) {
  material_->SetShader("text");
  Clear();
}

glm::vec2 GlyphAtlas::GetTextureSize() const {
  return {texture_->GetWidth(), texture_->GetHeight()};
}

GlyphAtlas::Entry GlyphAtlas::GetGlyph(const FontFace& face, std::uint32_t glyph,
                                       FontWeight weight) {
  const Key key{&face, glyph, weight};
  const auto known = entries_.find(key);
  if (known != entries_.end()) {
    return known->second;
  }
  const GlyphPicture picture = face.Draw(glyph, weight);
  Entry entry;
  if (picture.width > 0 && picture.height > 0) {
    std::vector<ByteColour> pixels;
    pixels.reserve(picture.distances.size());
    // The picture starts with its top row, but the texture needs the bottom row first.
    for (int row = picture.height - 1; row >= 0; --row) {
      for (int column = 0; column < picture.width; ++column) {
        const std::size_t place = static_cast<std::size_t>(row * picture.width + column);
        pixels.push_back({255, 255, 255, picture.distances[place]});
      }
    }
    Place(picture.width, picture.height, pixels, entry);
    constexpr float size = FontFace::pictureSize;
    entry.min = glm::vec2(picture.left, picture.top - picture.height) / size;
    entry.max = glm::vec2(picture.left + picture.width, picture.top) / size;
  }
  entries_.emplace(key, entry);
  return entry;
}

GlyphAtlas::Entry GlyphAtlas::GetSprite(const Ref<Sprite>& sprite) {
  if (!sprite || !sprite->GetTexture() || sprite->GetSize().y <= 0) {
    return {};
  }
  const auto known = sprites_.find(sprite);
  if (known != sprites_.end()) {
    return known->second;
  }
  const SpritePixels pixels = ScaleSprite(*sprite);
  Entry entry;
  Place(pixels.width, pixels.height, DrawDistances(pixels), entry);
  // The picture in the atlas has a margin around the sprite, for the distances outside its edge.
  constexpr float margin = static_cast<float>(spriteSpread) / spriteSize;
  entry.min = glm::vec2(-margin);
  entry.max = glm::vec2(sprite->GetSize().x / sprite->GetSize().y + margin, 1 + margin);
  sprites_.emplace(sprite, entry);
  return entry;
}

GlyphAtlas::Entry GlyphAtlas::GetBlock() {
  // The block belongs to no font.
  const Key key{nullptr, 0, FontWeight::Regular};
  const auto known = entries_.find(key);
  if (known != entries_.end()) {
    return known->second;
  }
  Entry entry;
  constexpr int side = 4;
  Place(side, side, std::vector<ByteColour>(side * side, {255, 255, 255, 255}), entry);
  // Use only the middle of the block, because texture filtering mixes its edge with the empty
  // pixels around it.
  entry.pixelMin += 1.5f;
  entry.pixelMax -= 1.5f;
  entries_.emplace(key, entry);
  return entry;
}

void GlyphAtlas::Place(int width, int height, const std::vector<ByteColour>& pixels, Entry& entry) {
  const bool isRowFull = rowX_ + width + atlasGap > atlasWidth;
  if (isRowFull) {
    rowY_ += rowHeight_;
    rowX_ = 0;
    rowHeight_ = 0;
  }
  const bool isTextureFull = rowY_ + height + atlasGap > texture_->GetHeight();
  if (isTextureFull) {
    if (texture_->GetHeight() < maxAtlasHeight) {
      const int newHeight = texture_->GetHeight() * 2;
      std::vector<ByteColour> grown = texture_->GetPixels();
      grown.resize(static_cast<std::size_t>(atlasWidth) * static_cast<std::size_t>(newHeight),
                   emptyAtlasPixel);
      texture_->SetPixels(atlasWidth, newHeight, std::move(grown));
    } else {
      // The atlas is full, so remove all glyphs. The texts on the screen then add theirs again, and
      // need only a small part of the space.
      Clear();
    }
    // The UVs of existing texts are wrong now, even if the texture has only grown.
    rearranged_.Raise();
  }
  texture_->SetArea(rowX_, rowY_, width, height, pixels);
  entry.pixelMin = {rowX_, rowY_};
  entry.pixelMax = {rowX_ + width, rowY_ + height};
  rowX_ += width + atlasGap;
  rowHeight_ = std::max(rowHeight_, height + atlasGap);
}

void GlyphAtlas::Clear() {
  entries_.clear();
  sprites_.clear();
  rowX_ = 0;
  rowY_ = 0;
  rowHeight_ = 0;
  const int height = std::max(firstAtlasHeight, texture_->GetHeight());
  const std::size_t pixelCount =
      static_cast<std::size_t>(atlasWidth) * static_cast<std::size_t>(height);
  texture_->SetPixels(atlasWidth, height, std::vector<ByteColour>(pixelCount, emptyAtlasPixel));
}

}  // namespace engine
