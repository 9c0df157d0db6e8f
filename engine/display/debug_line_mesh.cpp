#include "engine/display/debug_line_mesh.h"

#include <glm/geometric.hpp>

#include "engine/maths/vectors.h"

namespace engine {

void AddDebugLine(const DebugLine& line, const CameraView& view, UiMesh& mesh) {
  constexpr float pixels = 3;
  const glm::vec3 away = view.orthographic ? view.forward : line.start - view.position;
  const glm::vec3 aside = Normalised(glm::cross(away, line.end - line.start));
  const ByteColour colour = ToBytes(line.colour);
  const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
  for (const glm::vec3& place : {line.start, line.end}) {
    const glm::vec3 reach = aside * (pixels / 2 / view.GetPixels(place, 1));
    mesh.AddVertex(place - reach, colour, {0, 0});
    mesh.AddVertex(place + reach, colour, {0, 0});
  }
  mesh.AddTriangle(first, first + 1, first + 3);
  mesh.AddTriangle(first, first + 3, first + 2);
}

}  // namespace engine
