#pragma once

#include <cstdint>
#include <functional>
#include <glm/vec2.hpp>
#include <unordered_map>
#include <vector>

#include "engine/base/event.h"
#include "engine/fonts/font_face.h"
#include "engine/pictures/material.h"
#include "engine/pictures/sprite.h"
#include "engine/pictures/texture.h"

namespace engine {

// One texture with all glyphs and inline sprites that were shown so far. Get it with
// GetService<GlyphAtlas>().
//
// A pixel's alpha tells how far it is from the edge of its glyph: 0.5 on the edge, more inside,
// less outside. It reaches 0 and 1 at a distance of a sixth of the font size. Glyphs are white.
class GlyphAtlas {
 public:
  struct Entry {
    // The area that the glyph or sprite covers in a text, measured from the glyph's origin and
    // relative to the font size.
    glm::vec2 min{0};
    glm::vec2 max{0};
    // The area of the glyph or sprite in the texture, in pixels from the lower left.
    glm::vec2 pixelMin{0};
    glm::vec2 pixelMax{0};

    bool IsEmpty() const { return pixelMin == pixelMax; }
  };

  GlyphAtlas();

  const Ref<Texture>& GetTexture() const { return texture_; }
  glm::vec2 GetTextureSize() const;
  // The material with the shader "text", for all texts without a material of their own.
  const Ref<Material>& GetMaterial() const { return material_; }

  // The returned entries are valid until Rearranged is raised.
  Entry GetGlyph(const FontFace& face, std::uint32_t glyph, FontWeight weight);
  // The sprite is as high as the font size, with its lower edge at the origin.
  Entry GetSprite(const Ref<Sprite>& sprite);
  // A solid area, for underlines and other lines.
  Entry GetBlock();

  // Raised when glyphs have moved to other places in the texture, or the texture has grown. All
  // text meshes must then be rebuilt.
  Event<>& Rearranged() { return rearranged_; }

 private:
  struct Key {
    const FontFace* face;
    std::uint32_t glyph;
    FontWeight weight;

    bool operator==(const Key&) const = default;
  };
  struct KeyHash {
    std::size_t operator()(const Key& key) const {
      return std::hash<const FontFace*>()(key.face) ^
             (std::size_t{key.glyph} * 2 + static_cast<std::size_t>(key.weight)) *
                 0x9e3779b97f4a7c15;
    }
  };

  // Copies `pixels`, which start with the bottom row, to a free area of the texture. Stores that
  // area in `entry`.
  void Place(int width, int height, const std::vector<ByteColour>& pixels, Entry& entry);
  void Clear();

  Ref<Texture> texture_;
  Ref<Material> material_;
  std::unordered_map<Key, Entry, KeyHash> entries_;
  std::unordered_map<Ref<Sprite>, Entry> sprites_;
  // Where the next glyph goes. The texture is filled in rows, from left to right.
  int rowX_ = 0;
  int rowY_ = 0;
  int rowHeight_ = 0;
  EventSource<> rearranged_;
};

}  // namespace engine
