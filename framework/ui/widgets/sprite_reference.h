#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Holds a sprite in a prefab, so that the sprite can be loaded by the prefab's name.
class SpriteReference final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SpriteReference>& type);

  engine::Ref<engine::Sprite> sprite;
};

}  // namespace Brumbold::Ui
