/*
 * Holds the sprites that a text inserts by number, and loads the default set as a resource.
 */
#include "engine/fonts/text_sprites.h"

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace engine {

void TextSprites::Describe(TypeBuilder<TextSprites>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(TextSprites, sprites);
}
ENGINE_REGISTER_TYPE(TextSprites);

Ref<TextSprites> TextSprites::GetDefault() {
  return GetService<ResourceLibrary>().Load<TextSprites>("fonts/sprites");
}

// With three sprites, the numbers 0 to 2 are valid, while -1 and 3 give an empty reference.
Ref<Sprite> TextSprites::Find(int index) const {
  return index >= 0 && static_cast<std::size_t>(index) < sprites.size()
             ? sprites[static_cast<std::size_t>(index)]
             : Ref<Sprite>();
}

}  // namespace engine
