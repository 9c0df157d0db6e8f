#pragma once

#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

namespace engine {

// A method that an author has a component call when something happens. All components of the target
// that have it are called.
struct AuthoredCall {
  static void Describe(TypeBuilder<AuthoredCall>& type);

  Ref<SceneObject> target;
  std::string method;
  // For methods that take one.
  std::string text;
};

// In order. A target that is gone is passed over, and what one call throws is reported.
void Run(const std::vector<AuthoredCall>& calls);

}  // namespace engine
