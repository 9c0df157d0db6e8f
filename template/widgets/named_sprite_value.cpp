/*
 * Registers the sprite node with the type system, adding spriteName to the members that its base
 * class describes for sprite values.
 */
#include "template/widgets/named_sprite_value.h"

#include "engine/pictures/sprite.h"
#include "engine/type/type_builder.h"

namespace Template {

void UiDataStorageNodeNamedSpriteValue::Describe(
    engine::TypeBuilder<UiDataStorageNodeNamedSpriteValue>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodeSpriteValue>();
  ENGINE_MEMBERS(UiDataStorageNodeNamedSpriteValue, spriteName);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeNamedSpriteValue);

}  // namespace Template
