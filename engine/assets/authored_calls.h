#pragma once

#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

namespace engine {

// A method that a data file connects to an event, such as the click on a button. It is called on
// every component of the target that has a method of this name.
struct AuthoredCall {
  static void Describe(TypeBuilder<AuthoredCall>& type);

  Ref<SceneObject> target;
  std::string method;
  // The argument of the method, if it takes one.
  std::string text;
};

// Makes the calls in order. Skips targets that were destroyed, and reports exceptions.
void Run(const std::vector<AuthoredCall>& calls);

}  // namespace engine
