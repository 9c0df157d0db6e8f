#pragma once

#include "engine/scene/component.h"

namespace engine {

// Draws all transparent objects on its object and below it together: they share the group's
// position and sorting order. Their own positions and sorting orders only decide the order within
// the group.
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
