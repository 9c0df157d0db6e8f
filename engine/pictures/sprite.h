#pragma once

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

#include "engine/assets/data_asset.h"
#include "engine/maths/geometry.h"
#include "engine/pictures/texture.h"

namespace engine {

// A part of a texture that is shown as one picture. If a data file refers to a texture where a
// sprite is needed, the engine creates a sprite that covers the whole texture.
//
// Borders are the edges that keep their width when the sprite is stretched. Borders and margins are
// given in the order left, bottom, right, top. UV areas are given as the minimum u and v, then the
// maximum u and v.
class Sprite final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Sprite>& type);

  const Ref<Texture>& GetTexture() const { return texture_; }
  // A separate texture for the alpha channel. Null for most sprites.
  const Ref<Texture>& GetAlphaTexture() const { return alphaTexture_; }

  // In pixels, including the transparent margins that were cut off when the texture was packed.
  glm::vec2 GetSize() const;
  const glm::vec4& GetBorder() const { return border_; }
  const glm::vec4& GetMargins() const { return margins_; }
  // The smallest size that has room for all borders.
  glm::vec2 GetMinimumSize() const { return {border_.x + border_.z, border_.y + border_.w}; }
  float GetPixelsPerUnit() const { return pixelsPerUnit_; }
  // Whether other sprites share the texture. A packed sprite can't be tiled by repeating its
  // texture.
  bool IsPacked() const { return packed_; }
  const glm::vec2& GetPivot() const { return pivot_; }

  glm::vec4 GetOuterUv() const;
  // The area inside the borders.
  glm::vec4 GetInnerUv() const;

  void SetTexture(const Ref<Texture>& texture) { texture_ = texture; }
  void SetPivot(const glm::vec2& pivot) { pivot_ = pivot; }

 private:
  // Returns the sprite's area in the texture, in pixels from the lower left corner. If area_ is
  // empty, that is the whole texture.
  Rectangle GetArea() const;

  Ref<Texture> texture_;
  Ref<Texture> alphaTexture_;
  Rectangle area_;
  glm::vec4 border_{0};
  glm::vec4 margins_{0};
  glm::vec2 pivot_{0.5f};
  float pixelsPerUnit_ = 100;
  bool packed_ = false;
};

}  // namespace engine
