#pragma once

#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/pictures/sprite.h"

namespace engine {

// The pictures that texts name by their numbers: <sprite index=3>. The resource "fonts/sprites" is
// the sheet of all texts that have none of their own.
class TextSprites final : public DataAsset {
 public:
  static void Describe(TypeBuilder<TextSprites>& type);

  // Empty without such a resource.
  static Ref<TextSprites> GetDefault();

  // Empty for a number that the sheet does not have.
  Ref<Sprite> Find(int index) const;

  std::vector<Ref<Sprite>> sprites;
};

}  // namespace engine
