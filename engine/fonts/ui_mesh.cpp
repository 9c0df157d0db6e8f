/*
 * Collects the vertices and triangle indices of a mesh, with a quad built from the two simpler
 * steps.
 */
#include "engine/fonts/ui_mesh.h"

namespace engine {

void UiMesh::Clear() {
  vertices.clear();
  indices.clear();
}

void UiMesh::AddVertex(const glm::vec3& position, const ByteColour& colour, const glm::vec2& uv) {
  vertices.push_back({position, colour, uv});
}

void UiMesh::AddTriangle(std::uint32_t first, std::uint32_t second, std::uint32_t third) {
  indices.insert(indices.end(), {first, second, third});
}

void UiMesh::AddQuad(const glm::vec2& min, const glm::vec2& max, const ByteColour& colour,
                     const glm::vec2& uvMin, const glm::vec2& uvMax) {
  // Take the count before adding vertices, because the indices refer to the whole mesh. If it
  // already has 4 vertices, the triangles are 4, 5, 6 and 6, 7, 4.
  const std::uint32_t start = static_cast<std::uint32_t>(vertices.size());
  AddVertex({min.x, min.y, 0}, colour, {uvMin.x, uvMin.y});
  AddVertex({min.x, max.y, 0}, colour, {uvMin.x, uvMax.y});
  AddVertex({max.x, max.y, 0}, colour, {uvMax.x, uvMax.y});
  AddVertex({max.x, min.y, 0}, colour, {uvMax.x, uvMin.y});
  AddTriangle(start, start + 1, start + 2);
  AddTriangle(start + 2, start + 3, start);
}

}  // namespace engine
