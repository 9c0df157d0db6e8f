#pragma once

#include "engine/scene/component.h"
#include "engine/type/type.h"

namespace Brumbold {

// Marks an object that was put into a scene as a copy of an object template (prefab).
class SceneNestedObject final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SceneNestedObject>& type) {
    type.Base<engine::Component>();
  }
};

}  // namespace Brumbold
