#pragma once

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>

#include "engine/assets/data_asset.h"
#include "engine/maths/geometry.h"
#include "engine/pictures/texture.h"

namespace engine {

// A rectangle of a texture, shown as one picture. A texture that is named where a sprite is wanted
// gives one over its whole area.
//
// Edges come in the order left, bottom, right, top; areas of the texture as minimum u and v,
// maximum u and v.
class Sprite final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Sprite>& type);

  const Ref<Texture>& GetTexture() const { return texture_; }
  // With the alpha channel apart; empty for most.
  const Ref<Texture>& GetAlphaTexture() const { return alphaTexture_; }

  // In pixels, transparent margins that the packing cut off included.
  glm::vec2 GetSize() const;
  const glm::vec4& GetBorder() const { return border_; }
  const glm::vec4& GetMargins() const { return margins_; }
  // The sum of the borders on each axis.
  glm::vec2 GetMinimumSize() const { return {border_.x + border_.z, border_.y + border_.w}; }
  float GetPixelsPerUnit() const { return pixelsPerUnit_; }
  // Shares its texture with others, so that it cannot repeat by itself.
  bool IsPacked() const { return packed_; }
  const glm::vec2& GetPivot() const { return pivot_; }

  glm::vec4 GetOuterUv() const;
  // Within the borders.
  glm::vec4 GetInnerUv() const;

  void SetTexture(const Ref<Texture>& texture) { texture_ = texture; }
  void SetPivot(const glm::vec2& pivot) { pivot_ = pivot; }

 private:
  // Where the picture is in the texture, in pixels from the lower left; the whole texture when
  // empty.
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
