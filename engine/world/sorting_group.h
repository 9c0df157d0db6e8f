#pragma once

#include "engine/scene/component.h"

namespace engine {

// Keeps the transparent renderers on its scene object and below it together in the drawing order.
// Other transparent renderers are drawn before or after the whole group, depending on the group's
// own position and sorting order. The positions and sorting orders of the members only decide the
// order within the group.
class SortingGroup final : public Component {
 public:
  static void Describe(TypeBuilder<SortingGroup>& type);

  // Returns the nearest active group on the object or above it. Costs nothing if there is no group
  // at all.
  static const SortingGroup* Find(const SceneObject& object);

  void OnEnabled() override;
  void OnDisabled() override;

  int sortingOrder = 0;
};

}  // namespace engine
