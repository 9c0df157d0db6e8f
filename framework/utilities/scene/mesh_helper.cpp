#include "framework/utilities/scene/mesh_helper.h"

#include <array>
#include <cmath>
#include <cstdint>
#include <utility>
#include <vector>

#include "engine/base/errors.h"
#include "engine/maths/rotation.h"

namespace Brumbold::Helper::MeshHelper {

using Maths::Angle;
using Maths::Normal;

namespace {

// Returns the angle of a vertex on a circle. After a full turn, returns 0 instead of 360 degrees,
// so that rounding errors don't separate the last vertices from the first.
Angle GetVertexAngle(int part, int vertexCount) {
  return Angle::degrees360 *
         (static_cast<float>(part % vertexCount) / static_cast<float>(vertexCount));
}

// Collects the vertices and triangles of a solid that stands upright at the origin. Afterwards,
// Fill() rotates the solid and moves it into place.
class Solid {
 public:
  void AddVertex(const glm::vec3& position, const glm::vec3& normal, const glm::vec2& uv) {
    triangles_.vertices.push_back({position, normal, uv});
  }
  // Keeps degenerate triangles, so that the number of triangles does not depend on the solid's
  // size.
  void AddTriangle(int first, int second, int third) {
    for (const int index : {first, second, third}) {
      triangles_.indices.push_back(static_cast<std::uint32_t>(index));
    }
  }
  // Appends degenerate triangles until there are two triangles for each vertex, so that the number
  // of triangles follows from the number of vertices.
  void PadTriangles() {
    constexpr std::size_t indicesPerVertex = 2 * 3;
    triangles_.indices.resize(indicesPerVertex * triangles_.vertices.size(), 0);
  }

  MeshReference Fill(const MeshReference& mesh, const glm::vec3& origin,
                     const Normal& generationAxis, const std::string& name) {
    const glm::quat turn = engine::FromToRotation(defaultGenerationAxis, generationAxis);
    for (engine::MeshVertex& vertex : triangles_.vertices) {
      vertex.position = origin + turn * vertex.position;
      vertex.normal = turn * vertex.normal;
    }
    const MeshReference filled = mesh ? mesh : engine::CreateDataAsset<engine::Mesh>();
    filled->SetName(name);
    filled->SetTriangles(std::move(triangles_.vertices), std::move(triangles_.indices));
    return filled;
  }

 private:
  engine::MeshTriangles triangles_;
};

// Connects the vertices that GenerateCone adds.
void AddConeTriangles(Solid& solid, int numSides) {
  // Each cap has a centre, followed by the vertices on its edge.
  const int nearCap = 0;
  for (int side = 1; side < numSides; ++side) {
    solid.AddTriangle(nearCap, side, side + 1);
  }
  solid.AddTriangle(nearCap, numSides, 1);

  const int farCap = numSides + 1;
  // The first of these triangles has no area, because it contains the centre twice. That does no
  // harm.
  for (int side = 0; side < numSides; ++side) {
    solid.AddTriangle(farCap + side + 1, farCap + side, farCap);
  }
  solid.AddTriangle(farCap + 1, farCap + numSides, farCap);

  // Between the caps, vertices of the far edge and the near edge alternate.
  const int firstFarVertex = farCap + numSides + 1;
  for (int side = 0; side < numSides; ++side) {
    const int farVertex = firstFarVertex + 2 * side;
    const int nearVertex = farVertex + 1;
    solid.AddTriangle(farVertex + 2, nearVertex, farVertex);
    solid.AddTriangle(farVertex + 2, nearVertex + 2, nearVertex);
  }
}

}  // namespace

MeshReference GenerateCuboid(const MeshReference& mesh, const glm::vec3& size,
                             const glm::vec3& origin, const Normal& generationAxis,
                             const std::string& name) {
  struct Face {
    Normal normal;
    std::array<glm::vec3, 4> corners;
  };
  static constexpr std::array<Face, 6> faces{{
      {Normal::down, {{{-1, -1, 1}, {1, -1, 1}, {1, -1, -1}, {-1, -1, -1}}}},
      {Normal::left, {{{-1, 1, -1}, {-1, 1, 1}, {-1, -1, 1}, {-1, -1, -1}}}},
      {Normal::forward, {{{-1, 1, 1}, {1, 1, 1}, {1, -1, 1}, {-1, -1, 1}}}},
      {Normal::back, {{{1, 1, -1}, {-1, 1, -1}, {-1, -1, -1}, {1, -1, -1}}}},
      {Normal::right, {{{1, 1, 1}, {1, 1, -1}, {1, -1, -1}, {1, -1, 1}}}},
      {Normal::up, {{{-1, 1, -1}, {1, 1, -1}, {1, 1, 1}, {-1, 1, 1}}}},
  }};
  static constexpr std::array<glm::vec2, 4> uvs{{{1, 1}, {0, 1}, {0, 0}, {1, 0}}};
  Solid solid;
  int first = 0;
  for (const Face& face : faces) {
    for (std::size_t corner = 0; corner < uvs.size(); ++corner) {
      solid.AddVertex(face.corners[corner] * size * 0.5f, face.normal, uvs[corner]);
    }
    solid.AddTriangle(first + 3, first + 1, first);
    solid.AddTriangle(first + 3, first + 2, first + 1);
    first += 4;
  }
  return solid.Fill(mesh, origin, generationAxis, name);
}

MeshReference GenerateCone(const MeshReference& mesh, float near, float nearRadius, float far,
                           float farRadius, int numSides, const glm::vec3& origin,
                           const Normal& generationAxis, const std::string& name) {
  if (numSides < 1) {
    throw engine::ArgumentOutOfRangeError("A cone needs at least one side.");
  }
  const auto getDirection = [numSides](int side) {
    const Angle angle =
        Angle::degrees360 * (static_cast<float>(side) / static_cast<float>(numSides));
    return glm::vec3(angle.Cos(), 0, angle.Sin());
  };
  const auto getCapUv = [&getDirection](int side) {
    const glm::vec3 direction = getDirection(side);
    return glm::vec2(direction.x, direction.z) * 0.5f + 0.5f;
  };
  const glm::vec3 nearCentre(0, near, 0);
  const glm::vec3 farCentre(0, far, 0);
  Solid solid;
  solid.AddVertex(nearCentre, Normal::down, glm::vec2(0.5f));
  for (int side = 1; side <= numSides; ++side) {
    solid.AddVertex(nearCentre + getDirection(side) * nearRadius, Normal::down, getCapUv(side));
  }
  solid.AddVertex(farCentre, Normal::up, glm::vec2(0.5f));
  for (int side = 1; side <= numSides; ++side) {
    // The texture on this cap is rotated by 360 / numSides degrees, compared to the near cap.
    solid.AddVertex(farCentre + getDirection(side) * farRadius, Normal::up,
                    getCapUv(side + numSides + 1));
  }
  // The last two vertices are in the same place as the first two, but at the texture's other edge.
  for (int side = 0; side <= numSides; ++side) {
    const glm::vec3 direction = getDirection(side % numSides);
    const float u = static_cast<float>(side) / static_cast<float>(numSides);
    solid.AddVertex(farCentre + direction * farRadius, direction, {u, 1});
    solid.AddVertex(nearCentre + direction * nearRadius, direction, {u, 0});
  }
  AddConeTriangles(solid, numSides);
  return solid.Fill(mesh, origin, generationAxis, name);
}

MeshReference GenerateCone(const MeshReference& mesh, float near, float far, Angle fov,
                           int numSides, const glm::vec3& origin, const Normal& generationAxis,
                           const std::string& name) {
  return GenerateCone(mesh, near, fov.Sin() * near, far, fov.Sin() * far, numSides, origin,
                      generationAxis, name);
}

MeshReference GenerateCylinder(const MeshReference& mesh, float height, float radius, int nbSides,
                               const glm::vec3& origin, const Normal& generationAxis,
                               const std::string& name) {
  return GenerateCone(mesh, 0, radius, height, radius, nbSides, origin, generationAxis, name);
}

MeshReference GenerateFrustum(const MeshReference& mesh, float near, float far, Angle fov,
                              const glm::vec3& origin, const Normal& generationAxis,
                              const std::string& name) {
  return GenerateCone(mesh, near, far, fov, 4, origin, generationAxis, name);
}

MeshReference GenerateTorus(const MeshReference& mesh, const glm::vec3& origin,
                            const Normal& generationAxis, const std::string& name) {
  constexpr float tubeRadius = 0.3f;
  constexpr int segments = 24;
  constexpr int sides = 18;
  constexpr int verticesPerRing = sides + 1;
  Solid solid;
  for (int segment = 0; segment <= segments; ++segment) {
    const Angle around = GetVertexAngle(segment, segments);
    const glm::vec3 centre(around.Cos(), 0, around.Sin());
    const glm::quat turn = engine::AngleAxis(-around.ToDegrees(), engine::upAxis);
    for (int side = 0; side <= sides; ++side) {
      const Angle across = GetVertexAngle(side, sides);
      const glm::vec3 offset = turn * glm::vec3(across.Sin(), across.Cos(), 0);
      solid.AddVertex(centre + offset * tubeRadius, Normal::FromNonNormalisedVector(offset),
                      {static_cast<float>(segment) / segments, static_cast<float>(side) / sides});
    }
  }
  for (int segment = 0; segment <= segments; ++segment) {
    for (int side = 0; side < sides; ++side) {
      const int current = side + segment * verticesPerRing;
      // The last ring is in the same place as the first. The triangles between them have no area,
      // which does no harm.
      const int next = segment < segments ? current + verticesPerRing : side;
      solid.AddTriangle(current, next, next + 1);
      solid.AddTriangle(current, next + 1, current + 1);
    }
  }
  // Add triangles without area, so that the number of triangles follows from that of vertices.
  solid.PadTriangles();
  return solid.Fill(mesh, origin, generationAxis, name);
}

MeshReference GenerateSphere(const MeshReference& mesh, float radius, const glm::vec3& origin,
                             const std::string& name) {
  constexpr int longitudes = 24;
  constexpr int rings = 16;
  constexpr int verticesPerRing = longitudes + 1;
  constexpr int topPole = 0;
  constexpr int bottomPole = verticesPerRing * rings + 1;
  Solid solid;
  const auto add = [&](const glm::vec3& direction, const glm::vec2& uv) {
    solid.AddVertex(direction * radius, Normal::FromNonNormalisedVector(direction * radius), uv);
  };
  add(Normal::up, {0, 1});
  for (int row = 1; row <= rings; ++row) {
    const float depth = static_cast<float>(row) / (rings + 1);
    const Angle fromTop = Angle::degrees180 * depth;
    for (int longitude = 0; longitude <= longitudes; ++longitude) {
      const Angle around = GetVertexAngle(longitude, longitudes);
      add({fromTop.Sin() * around.Cos(), fromTop.Cos(), fromTop.Sin() * around.Sin()},
          {static_cast<float>(longitude) / longitudes, 1 - depth});
    }
  }
  add(Normal::down, {0, 0});

  for (int longitude = 0; longitude < longitudes; ++longitude) {
    solid.AddTriangle(longitude + 2, longitude + 1, topPole);
  }
  for (int row = 0; row < rings - 1; ++row) {
    for (int longitude = 0; longitude < longitudes; ++longitude) {
      const int current = longitude + row * verticesPerRing + 1;
      const int next = current + verticesPerRing;
      solid.AddTriangle(current, current + 1, next + 1);
      solid.AddTriangle(current, next + 1, next);
    }
  }
  for (int longitude = 0; longitude < longitudes; ++longitude) {
    solid.AddTriangle(bottomPole, bottomPole - (longitude + 2), bottomPole - (longitude + 1));
  }
  // Add triangles without area, so that the number of triangles follows from that of vertices.
  solid.PadTriangles();
  return solid.Fill(mesh, origin, defaultGenerationAxis, name);
}

}  // namespace Brumbold::Helper::MeshHelper
