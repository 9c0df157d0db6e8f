#pragma once

#include <glm/vec3.hpp>
#include <vector>

namespace engine {

// A path over walkable ground, with straight lines between its corners.
struct NavigationPath {
  // A partial path ends as close to its destination as possible.
  enum class Status { Complete, Partial, Invalid };

  Status status = Status::Invalid;
  std::vector<glm::vec3> corners;
};

}  // namespace engine
