#pragma once

#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/pictures/sprite.h"

namespace engine {

// The sprites that can be inserted into a text. The text's markup refers to them by number: <sprite
// index=3>. Texts without sprites of their own use the resource "fonts/sprites".
class TextSprites final : public DataAsset {
 public:
  static void Describe(TypeBuilder<TextSprites>& type);

  // Returns the resource "fonts/sprites"; empty if it does not exist.
  static Ref<TextSprites> GetDefault();

  // Empty if there is no sprite with this number.
  Ref<Sprite> Find(int index) const;

  std::vector<Ref<Sprite>> sprites;
};

}  // namespace engine
