#pragma once

#include "engine/scene/scene_object.h"
#include "engine/ui/rect_transform.h"

namespace engine {

// How large an object wants to be along one axis.
struct LayoutSizes {
  float minimum = 0;
  // Never below the minimum.
  float preferred = 0;
  // The object's share of the room that is left over, by the shares of the others.
  float flexible = 0;
};

// What the layout elements on the object say together; 0 where none says anything.
LayoutSizes GetLayoutSizes(const SceneObject& object, LayoutAxis axis);

}  // namespace engine
