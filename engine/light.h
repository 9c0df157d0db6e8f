/*
 * A component whose only data of its own is a colour, initially white.
 */
#pragma once

#include "engine/colour.h"
#include "engine/component.h"

namespace engine {

class Light final : public Component {
 public:
  static void Describe(TypeBuilder<Light>& type);

  Colour colour = white;
};

}  // namespace engine
