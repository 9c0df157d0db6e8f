#pragma once

#include "engine/scene/component.h"

namespace engine {

// Draws all see-through things on its object and below it together, as if they were one thing in
// the place of the object with this order. Among themselves they keep their own orders.
class SortingGroup final : public Component {
 public:
  static void Describe(TypeBuilder<SortingGroup>& type);

  // The nearest active one, from the object itself upwards. Costs nothing while there is none.
  static const SortingGroup* Find(const SceneObject& object);

  void OnEnabled() override;
  void OnDisabled() override;

  int sortingOrder = 0;
};

}  // namespace engine
