#pragma once

#include <glm/vec3.hpp>
#include <vector>

namespace engine {

// A way over walkable ground, straight from corner to corner.
struct NavigationPath {
  // A partial path ends as near to its destination as one can get.
  enum class Status { Complete, Partial, Invalid };

  Status status = Status::Invalid;
  std::vector<glm::vec3> corners;
};

}  // namespace engine
