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

// One texture with the pictures of all glyphs that were ever shown. A service.
//
// Its alpha is the distance from the glyph's edge: 0.5 on the edge, 1 and 0 a sixth of the font's
// size or more inside and outside. The colours are white, but for inline sprites.
class GlyphAtlas {
 public:
  struct Entry {
    // Where the picture goes, from the glyph's origin, in parts of the font's size.
    glm::vec2 min{0};
    glm::vec2 max{0};
    // In the texture, in pixels from the lower left.
    glm::vec2 pixelMin{0};
    glm::vec2 pixelMax{0};

    bool IsEmpty() const { return pixelMin == pixelMax; }
  };

  GlyphAtlas();

  const Ref<Texture>& GetTexture() const { return texture_; }
  glm::vec2 GetTextureSize() const;
  // With the shader "text", for all texts that have no material of their own.
  const Ref<Material>& GetMaterial() const { return material_; }

  // Entries are good until the pictures are rearranged.
  Entry GetGlyph(const FontFace& face, std::uint32_t glyph, FontWeight weight);
  // One unit high, with its lower edge on the origin.
  Entry GetSprite(const Ref<Sprite>& sprite);
  // Full everywhere, for lines.
  Entry GetBlock();

  // Pictures have moved, or the texture has grown: every mesh has to be made anew.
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

  // Copies the picture (from its bottom row up) to a free place.
  void Place(int width, int height, const std::vector<ByteColour>& pixels, Entry& entry);
  void Clear();

  Ref<Texture> texture_;
  Ref<Material> material_;
  std::unordered_map<Key, Entry, KeyHash> entries_;
  std::unordered_map<Ref<Sprite>, Entry> sprites_;
  // Rows of pictures, filled from the left.
  int rowX_ = 0;
  int rowY_ = 0;
  int rowHeight_ = 0;
  EventSource<> rearranged_;
};

}  // namespace engine
