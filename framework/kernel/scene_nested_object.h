#pragma once

#include "engine/scene/component.h"
#include "engine/type/type.h"

namespace Brumbold {

// Marks a copy of an object template (prefab) that VirtualTemplateChild has created.
class SceneNestedObject final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<SceneNestedObject>& type) {
    type.Base<engine::Component>();
  }
};

}  // namespace Brumbold
