#pragma once

#include "engine/scene/component.h"

namespace Template::Navigation {

// Tells a tool that bakes navigation data whether to include this object. The running game ignores
// it, because it recomputes the walkable ground whenever something changes.
class NavigationObject final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<NavigationObject>& type);

  bool isObjectActiveByDefault = false;
  bool isObjectActiveDuringNavBake = false;
};

}  // namespace Template::Navigation
