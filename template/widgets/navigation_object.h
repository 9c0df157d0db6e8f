#pragma once

#include "engine/scene/component.h"

namespace Template::Navigation {

// Tells a tool that works out the ground in advance whether the object takes part. While the game
// runs nothing reads it: the ground is found anew wherever it changes.
class NavigationObject final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<NavigationObject>& type);

  bool isObjectActiveByDefault = false;
  bool isObjectActiveDuringNavBake = false;
};

}  // namespace Template::Navigation
