#pragma once

#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

namespace engine {

// A method that a data file binds to an event, such as the click on a button. It is called on all
// components of the target that have it.
struct AuthoredCall {
  static void Describe(TypeBuilder<AuthoredCall>& type);

  Ref<SceneObject> target;
  std::string method;
  // The argument, for methods that take one.
  std::string text;
};

// Makes the calls in order. Skips targets that were destroyed, and reports exceptions.
void Run(const std::vector<AuthoredCall>& calls);

}  // namespace engine
