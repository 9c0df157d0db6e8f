#pragma once

#include "engine/scene/scene_object.h"
#include "engine/ui/rect_transform.h"

namespace engine {

// How large an object wants to be along one axis.
struct LayoutSizes {
  float minimum = 0;
  // The size if there is enough room. Never below the minimum.
  float preferred = 0;
  // The object's share of any room that is left over, relative to the shares of the other objects.
  float flexible = 0;
};

// Combines the sizes that the layout elements on the object ask for. A size is 0 if none of them
// has a preference.
LayoutSizes GetLayoutSizes(const SceneObject& object, LayoutAxis axis);

}  // namespace engine
