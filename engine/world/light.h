#pragma once

#include "engine/maths/colour.h"
#include "engine/scene/component.h"

namespace engine {

class Light final : public Component {
 public:
  static void Describe(TypeBuilder<Light>& type);

  Colour colour = white;
};

}  // namespace engine
