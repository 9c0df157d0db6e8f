#include "engine/display/debug_line_mesh.h"

#include <glm/geometric.hpp>

#include "engine/maths/vectors.h"

namespace engine {

void AddDebugLine(const DebugLine& line, const CameraView& view, UiMesh& mesh) {
  constexpr float widthInPixels = 3;
  // Clip the line at the near plane, because its width on the screen can't be computed behind the
  // camera.
  // CameraView stores the planes in the order left, right, bottom, top, near, far.
  constexpr std::size_t nearPlane = 4;
  const glm::vec4& near = view.planes[nearPlane];
  const float startDepth = glm::dot(near, glm::vec4(line.start, 1));
  const float endDepth = glm::dot(near, glm::vec4(line.end, 1));
  if (startDepth < 0 && endDepth < 0) {
    return;
  }
  // Only used if the line crosses the plane. Otherwise, this may be a division by 0.
  const glm::vec3 crossing =
      line.start + (line.end - line.start) * (startDepth / (startDepth - endDepth));
  const glm::vec3 start = startDepth < 0 ? crossing : line.start;
  const glm::vec3 end = endDepth < 0 ? crossing : line.end;

  // The rectangle lies at a right angle to the line of sight, so that the camera sees all of it.
  const glm::vec3 away = view.orthographic ? view.forward : start - view.position;
  const glm::vec3 aside = Normalised(glm::cross(away, end - start));
  const ByteColour colour = ToBytes(line.colour);
  const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
  for (const glm::vec3& place : {start, end}) {
    const float pixelsPerUnit = view.GetPixels(place, 1);
    const glm::vec3 reach = aside * (widthInPixels / 2 / pixelsPerUnit);
    mesh.AddVertex(place - reach, colour, {0, 0});
    mesh.AddVertex(place + reach, colour, {0, 0});
  }
  mesh.AddTriangle(first, first + 1, first + 3);
  mesh.AddTriangle(first, first + 3, first + 2);
}

}  // namespace engine
