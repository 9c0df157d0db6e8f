#include "framework/ui/widgets/sprite_reference.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void SpriteReference::Describe(engine::TypeBuilder<SpriteReference>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(SpriteReference, sprite);
}
ENGINE_REGISTER_TYPE(SpriteReference);

}  // namespace Brumbold::Ui
