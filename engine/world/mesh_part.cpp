#include "engine/world/mesh_part.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>
#include <numbers>
#include <span>
#include <utility>

#include "engine/base/errors.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

constexpr int minSides = 3;
constexpr int maxSides = 256;
constexpr int minCoarseSides = 5;

std::uint32_t CountVertices(const MeshTriangles& mesh) {
  return static_cast<std::uint32_t>(mesh.vertices.size());
}

void AddIndices(MeshTriangles& mesh, std::initializer_list<std::uint32_t> indices) {
  mesh.indices.insert(mesh.indices.end(), indices);
}

// `across` and `up` are the sides of the rectangle.
void AddRectangle(MeshTriangles& mesh, const glm::vec3& centre, const glm::vec3& across,
                  const glm::vec3& up, const glm::vec3& normal) {
  const std::uint32_t first = CountVertices(mesh);
  for (const glm::vec2 uv : {glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1), glm::vec2(1, 0)}) {
    mesh.vertices.push_back(
        {centre + across * (uv.x - 0.5f) + up * (uv.y - 0.5f), normal, uv, {255, 255, 255, 255}});
  }
  AddIndices(mesh, {first, first + 1, first + 2, first, first + 2, first + 3});
}

// Each corner has three vertices, one for each face that meets there. A rounded edge is a flat
// strip between two faces. It looks round, because its shading blends from one face to the other.
void AddBox(MeshTriangles& mesh, const glm::vec3& size, float rounding) {
  const std::uint32_t first = CountVertices(mesh);
  const float radius = std::clamp(rounding, 0.0f, std::min({size.x, size.y, size.z}) * 0.5f);
  // Returns the index of one of a corner's three vertices: the one whose normal points along
  // `axis`. `signs` says which corner: {0, 0, 1} is at negative x, negative y and positive z.
  const auto getVertex = [first](int axis, const std::array<int, 3>& signs) {
    const int across = signs[std::size_t(axis + 1) % 3];
    const int up = signs[std::size_t(axis + 2) % 3];
    return first + std::uint32_t(axis * 8 + signs[std::size_t(axis)] * 4 + across * 2 + up);
  };
  for (int axis = 0; axis < 3; ++axis) {
    for (int corner = 0; corner < 8; ++corner) {
      std::array<int, 3> signs{};
      signs[std::size_t(axis)] = corner >> 2;
      signs[std::size_t(axis + 1) % 3] = corner >> 1 & 1;
      signs[std::size_t(axis + 2) % 3] = corner & 1;
      glm::vec3 direction;
      for (int other = 0; other < 3; ++other) {
        direction[other] = signs[std::size_t(other)] == 0 ? -1.0f : 1.0f;
      }
      glm::vec3 normal(0);
      normal[axis] = direction[axis];
      mesh.vertices.push_back({direction * (size * 0.5f - radius) + normal * radius, normal,
                               // Choose the UVs so that the texture is not mirrored on any face.
                               glm::vec2((corner >> 1 & 1) == (corner >> 2), corner & 1)});
    }
  }
  for (int axis = 0; axis < 3; ++axis) {
    for (const int side : {0, 1}) {
      const std::uint32_t face = first + std::uint32_t(axis * 8 + side * 4);
      const std::uint32_t second = face + (side == 1 ? 2 : 1);
      const std::uint32_t fourth = face + (side == 1 ? 1 : 2);
      AddIndices(mesh, {face, second, face + 3, face, face + 3, fourth});
    }
  }
  if (radius <= 0) {
    return;
  }
  for (int axis = 0; axis < 3; ++axis) {
    // The four edges along this axis, each between two faces.
    for (int edge = 0; edge < 4; ++edge) {
      std::array<int, 3> from{};
      from[std::size_t(axis + 1) % 3] = edge >> 1;
      from[std::size_t(axis + 2) % 3] = edge & 1;
      std::array<int, 3> to = from;
      to[std::size_t(axis)] = 1;
      const std::uint32_t a = getVertex((axis + 1) % 3, from);
      const std::uint32_t b = getVertex((axis + 1) % 3, to);
      const std::uint32_t c = getVertex((axis + 2) % 3, to);
      const std::uint32_t d = getVertex((axis + 2) % 3, from);
      if ((edge >> 1) == (edge & 1)) {
        AddIndices(mesh, {a, c, b, a, d, c});
      } else {
        AddIndices(mesh, {a, b, c, a, c, d});
      }
    }
  }
  for (int corner = 0; corner < 8; ++corner) {
    const std::array<int, 3> signs{corner >> 2, corner >> 1 & 1, corner & 1};
    const std::uint32_t x = getVertex(0, signs);
    const std::uint32_t y = getVertex(1, signs);
    const std::uint32_t z = getVertex(2, signs);
    if ((signs[0] + signs[1] + signs[2]) % 2 == 1) {
      AddIndices(mesh, {x, y, z});
    } else {
      AddIndices(mesh, {x, z, y});
    }
  }
}

// A circle of vertices in a round shape.
struct Ring {
  float radius = 0;
  float height = 0;
  // How far the normal points outwards and upwards.
  glm::vec2 normal{1, 0};
  float v = 0;
};

// Connects neighbouring rings with triangles. To get a sharp edge, pass two rings with the same
// radius and height, but different normals.
void AddRings(MeshTriangles& mesh, std::span<const Ring> rings, int sides, const glm::vec3& size) {
  const std::uint32_t first = CountVertices(mesh);
  const auto stride = static_cast<std::uint32_t>(sides + 1);
  // Avoid a division by 0 for a shape that is flattened to 0 along one axis. Its normals then point
  // along that axis.
  const glm::vec3 nonZeroSize = glm::max(size, glm::vec3(1e-6f));
  const glm::vec3 normalScale =
      std::min({nonZeroSize.x, nonZeroSize.y, nonZeroSize.z}) / nonZeroSize;
  for (std::size_t level = 0; level < rings.size(); ++level) {
    const Ring& ring = rings[level];
    for (int side = 0; side <= sides; ++side) {
      const float part = static_cast<float>(side) / static_cast<float>(sides);
      const float angle = part * 2 * std::numbers::pi_v<float>;
      const glm::vec3 outward(std::cos(angle), 0, std::sin(angle));
      mesh.vertices.push_back(
          {(outward * ring.radius + upAxis * ring.height) * size,
           Normalised((outward * ring.normal.x + upAxis * ring.normal.y) * normalScale),
           {part, ring.v}});
    }
    if (level == 0 ||
        (rings[level - 1].radius == ring.radius && rings[level - 1].height == ring.height)) {
      continue;
    }
    for (std::uint32_t side = 1; side < stride; ++side) {
      const std::uint32_t above = first + static_cast<std::uint32_t>(level) * stride + side;
      const std::uint32_t below = above - stride;
      if (ring.radius > 0) {
        AddIndices(mesh, {below - 1, above - 1, above});
      }
      if (rings[level - 1].radius > 0) {
        AddIndices(mesh, {below - 1, above, below});
      }
    }
  }
}

void AddSphere(MeshTriangles& mesh, const glm::vec3& size, int sides, float cut) {
  const float foot = std::asin(Clamp01(cut) * 2 - 1);
  const float top = std::numbers::pi_v<float> / 2;
  const int steps =
      std::max(3, static_cast<int>(std::lround((top - foot) / std::numbers::pi_v<float> *
                                               static_cast<float>(sides) / 2)));
  std::vector<Ring> rings;
  for (int step = 0; step <= steps; ++step) {
    const float part = static_cast<float>(step) / static_cast<float>(steps);
    const float angle = LerpUnclamped(foot, top, part);
    const bool isPole = step == steps || (step == 0 && cut <= 0);
    const glm::vec2 normal(isPole ? 0 : std::cos(angle), std::sin(angle));
    rings.push_back({normal.x * 0.5f, normal.y * 0.5f, normal, part});
  }
  if (cut > 0) {
    // Close the bottom, so that the inside is not visible.
    const Ring edge{rings.front().radius, rings.front().height, {0, -1}, 0};
    rings.insert(rings.begin(), {Ring{0, edge.height, {0, -1}, 0}, edge});
  }
  AddRings(mesh, rings, sides, size);
}

void AddCylinder(MeshTriangles& mesh, const glm::vec3& size, int sides, float rounding) {
  const float widest = std::max({size.x, size.z, 1e-6f});
  const float radius = std::clamp(rounding, 0.0f, std::min(widest, size.y) * 0.5f);
  const float across = 0.5f - radius / widest;
  const float up = size.y > 0 ? 0.5f - radius / size.y : 0.5f;
  AddRings(mesh,
           std::array<Ring, 6>{{{0, -0.5f, {0, -1}, 0},
                                {across, -0.5f, {0, -1}, 0},
                                {0.5f, -up, {1, 0}, 0},
                                {0.5f, up, {1, 0}, 1},
                                {across, 0.5f, {0, 1}, 1},
                                {0, 0.5f, {0, 1}, 1}}},
           sides, size);
}

void AddLathe(MeshTriangles& mesh, const glm::vec3& size, int sides,
              std::span<const glm::vec2> profile) {
  if (profile.size() < 2) {
    throw FormatError("A lathe needs a profile of at least two points.");
  }
  // The surface looks smooth where the profile bends by up to 53 degrees, and has a sharp edge at
  // larger bends. 0.6 is the cosine of 53 degrees.
  constexpr float minSmoothCosine = 0.6f;
  std::vector<Ring> rings;
  glm::vec2 before(0);
  for (std::size_t index = 0; index < profile.size(); ++index) {
    const glm::vec2& point = profile[index];
    glm::vec2 after = before;
    if (index + 1 < profile.size()) {
      const glm::vec2 way = profile[index + 1] - point;
      after = Normalised(glm::vec2(way.y, -way.x));
    }
    const float v = static_cast<float>(index) / static_cast<float>(profile.size() - 1);
    if (index == 0) {
      before = after;
    }
    if (glm::dot(before, after) < minSmoothCosine) {
      rings.push_back({point.x, point.y, before, v});
      rings.push_back({point.x, point.y, after, v});
    } else {
      rings.push_back({point.x, point.y, Normalised(before + after), v});
    }
    before = after;
  }
  AddRings(mesh, rings, sides, size);
}

// Returns the smallest number of sides that looks round at the game's usual camera distance.
int GetDefaultSides(float width) {
  return std::clamp(2 * static_cast<int>(std::lround(6 * std::sqrt(width))), 6, 32);
}

}  // namespace

void MeshPart::Describe(TypeBuilder<MeshPart>& type) {
  ENGINE_MEMBERS(MeshPart, shape, position, rotation, scale, colour, footColour, rounding, top, cut,
                 sides, profile);
}

void MeshPart::AddTo(MeshTriangles& mesh, MeshDetail detail) const {
  if (sides != 0 && (sides < minSides || sides > maxSides)) {
    throw FormatError("A round part has from 3 to 256 sides, not " + std::to_string(sides) + ".");
  }
  const std::size_t first = mesh.vertices.size();
  const std::size_t firstIndex = mesh.indices.size();
  const glm::vec3 size = glm::abs(scale);
  float width = std::max(size.x, size.z);
  if (shape == MeshShape::Lathe) {
    float radius = 0;
    for (const glm::vec2& point : profile) {
      radius = std::max(radius, point.x);
    }
    width *= radius * 2;
  }
  const bool coarse = detail == MeshDetail::Coarse;
  int roundSides = sides != 0 ? sides : GetDefaultSides(width);
  if (coarse) {
    roundSides = std::max(roundSides / 2, std::min(roundSides, minCoarseSides));
  }
  const float edge = coarse ? 0 : rounding;
  switch (shape) {
    case MeshShape::None:
      return;
    case MeshShape::Cube:
      AddBox(mesh, size, edge);
      break;
    case MeshShape::Sphere:
      AddSphere(mesh, size, roundSides, cut);
      break;
    case MeshShape::Cylinder:
      AddCylinder(mesh, size, roundSides, edge);
      break;
    case MeshShape::Plane:
      AddRectangle(mesh, glm::vec3(0), rightAxis * size, forwardAxis * size, upAxis);
      break;
    case MeshShape::Quad:
      AddRectangle(mesh, glm::vec3(0), rightAxis * size, upAxis * size, -forwardAxis);
      break;
    case MeshShape::Lathe:
      AddLathe(mesh, size, roundSides, profile);
      break;
  }

  float foot = 0;
  float height = 0;
  for (std::size_t index = first; index < mesh.vertices.size(); ++index) {
    foot = std::min(foot, mesh.vertices[index].position.y);
    height = std::max(height, mesh.vertices[index].position.y);
  }
  height -= foot;
  constexpr float defaultShade = 0.88f;
  const Colour bottomColour = footColour != transparent
                                  ? footColour
                                  : Colour{colour.red * defaultShade, colour.green * defaultShade,
                                           colour.blue * defaultShade, colour.alpha};
  const glm::quat turn = RotationFromEuler(rotation);
  const glm::vec3 mirror =
      glm::mix(glm::vec3(1), glm::vec3(-1), glm::lessThan(scale, glm::vec3(0)));
  for (std::size_t index = first; index < mesh.vertices.size(); ++index) {
    MeshVertex& vertex = mesh.vertices[index];
    const float level = height > 0 ? (vertex.position.y - foot) / height : 1;
    vertex.colour = ToBytes(Lerp(bottomColour, colour, level));
    if (top != 1 && height > 0) {
      const float width = LerpUnclamped(1.0f, top, level);
      const float slope = (top - 1) / height;
      const glm::vec3 normal = vertex.normal;
      vertex.normal = Normalised(glm::vec3(
          normal.x,
          width * normal.y - slope * (vertex.position.x * normal.x + vertex.position.z * normal.z),
          normal.z));
      vertex.position.x *= width;
      vertex.position.z *= width;
    }
    vertex.position = position + turn * (vertex.position * mirror);
    vertex.normal = turn * (vertex.normal * mirror);
  }
  if (mirror.x * mirror.y * mirror.z < 0) {
    for (std::size_t index = firstIndex; index < mesh.indices.size(); index += 3) {
      std::swap(mesh.indices[index], mesh.indices[index + 1]);
    }
  }
}

bool MeshPart::CanCullBackFaces() const {
  switch (shape) {
    case MeshShape::Quad:
      return false;
    case MeshShape::Lathe:
      return !profile.empty() && profile.front().x == 0 && profile.back().x == 0;
    default:
      return true;
  }
}

}  // namespace engine
