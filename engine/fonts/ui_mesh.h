#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/maths/colour.h"

namespace engine {

struct UiVertex {
  glm::vec3 position{0};
  ByteColour colour;
  glm::vec2 uv{0};
};

// The triangles of one graphic, in the local space of its element. The mesh is cleared and filled
// again for each rebuild, so that it seldom has to allocate memory.
class UiMesh {
 public:
  void Clear();
  void AddVertex(const glm::vec3& position, const ByteColour& colour, const glm::vec2& uv);
  void AddTriangle(std::uint32_t first, std::uint32_t second, std::uint32_t third);
  // Adds a rectangle: four vertices in the order (min, min), (min, max), (max, max), (max, min),
  // and two triangles.
  void AddQuad(const glm::vec2& min, const glm::vec2& max, const ByteColour& colour,
               const glm::vec2& uvMin, const glm::vec2& uvMax);

  std::vector<UiVertex> vertices;
  std::vector<std::uint32_t> indices;
};

}  // namespace engine
