#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Lets a sprite be loaded by the name of the template that holds it.
class SpriteReference final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SpriteReference>& type);

  engine::Ref<engine::Sprite> sprite;
};

}  // namespace Brumbold::Ui
