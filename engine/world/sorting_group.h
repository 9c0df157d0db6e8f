#pragma once

#include "engine/scene/component.h"

namespace engine {

// Has all that is drawn below its object sorted as one, by this order.
class SortingGroup final : public Component {
 public:
  static void Describe(TypeBuilder<SortingGroup>& type);

  int sortingOrder = 0;
};

}  // namespace engine
