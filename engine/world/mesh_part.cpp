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

// Adds triangles, with three indices each. Seen from the front, the corners of each triangle must
// be in clockwise order.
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

// A corner of a box. For each axis, 0 is the negative end of the box and 1 the positive one.
using BoxCorner = glm::ivec3;

// `side` is the corner's end along `axis`, `across` and `up` are its ends along the other two axes.
BoxCorner MakeBoxCorner(int axis, int side, int across, int up) {
  BoxCorner corner;
  corner[axis] = side;
  corner[(axis + 1) % 3] = across;
  corner[(axis + 2) % 3] = up;
  return corner;
}

// Each corner of a box has three vertices, one for each face that meets there. Returns the index of
// the vertex for the face that is perpendicular to `axis`, counted from the box's first vertex.
std::uint32_t GetBoxVertex(int axis, const BoxCorner& corner) {
  const int across = corner[(axis + 1) % 3];
  const int up = corner[(axis + 2) % 3];
  return static_cast<std::uint32_t>(axis * 8 + corner[axis] * 4 + across * 2 + up);
}

// Adds the vertices in the order that GetBoxVertex expects.
void AddBoxVertices(MeshTriangles& mesh, const glm::vec3& size, float radius) {
  for (int axis = 0; axis < 3; ++axis) {
    for (const int side : {0, 1}) {
      for (const int across : {0, 1}) {
        for (const int up : {0, 1}) {
          const glm::vec3 direction =
              glm::vec3(MakeBoxCorner(axis, side, across, up)) * 2.0f - 1.0f;
          glm::vec3 normal(0);
          normal[axis] = direction[axis];
          // Choose the UVs so that the texture is not mirrored on any face.
          const glm::vec2 uv(across == side ? 1 : 0, up);
          mesh.vertices.push_back(
              {direction * (size * 0.5f - radius) + normal * radius, normal, uv});
        }
      }
    }
  }
}

// Fills the gaps that the rounding leaves between the faces of a box: a strip along each edge, and
// a triangle at each corner. They look round, because their shading blends from one face to the
// next.
void AddBoxRounding(MeshTriangles& mesh, std::uint32_t first) {
  for (int axis = 0; axis < 3; ++axis) {
    // The four edges along this axis. Each is between two faces.
    const int face = (axis + 1) % 3;
    const int otherFace = (axis + 2) % 3;
    for (const int across : {0, 1}) {
      for (const int up : {0, 1}) {
        const BoxCorner start = MakeBoxCorner(axis, 0, across, up);
        const BoxCorner end = MakeBoxCorner(axis, 1, across, up);
        const std::uint32_t a = first + GetBoxVertex(face, start);
        const std::uint32_t b = first + GetBoxVertex(face, end);
        const std::uint32_t c = first + GetBoxVertex(otherFace, end);
        const std::uint32_t d = first + GetBoxVertex(otherFace, start);
        const bool isClockwise = across != up;
        if (isClockwise) {
          AddIndices(mesh, {a, b, c, a, c, d});
        } else {
          AddIndices(mesh, {a, c, b, a, d, c});
        }
      }
    }
  }
  for (const int right : {0, 1}) {
    for (const int top : {0, 1}) {
      for (const int back : {0, 1}) {
        const BoxCorner corner(right, top, back);
        const std::uint32_t x = first + GetBoxVertex(0, corner);
        const std::uint32_t y = first + GetBoxVertex(1, corner);
        const std::uint32_t z = first + GetBoxVertex(2, corner);
        const bool isClockwise = (right + top + back) % 2 == 1;
        if (isClockwise) {
          AddIndices(mesh, {x, y, z});
        } else {
          AddIndices(mesh, {x, z, y});
        }
      }
    }
  }
}

void AddBox(MeshTriangles& mesh, const glm::vec3& size, float rounding) {
  const std::uint32_t first = CountVertices(mesh);
  const float radius = std::clamp(rounding, 0.0f, std::min({size.x, size.y, size.z}) * 0.5f);
  AddBoxVertices(mesh, size, radius);
  for (int axis = 0; axis < 3; ++axis) {
    for (const int side : {0, 1}) {
      const auto getVertex = [&](int across, int up) {
        return first + GetBoxVertex(axis, MakeBoxCorner(axis, side, across, up));
      };
      const std::uint32_t a = getVertex(0, 0);
      const std::uint32_t b = getVertex(0, 1);
      const std::uint32_t c = getVertex(1, 1);
      const std::uint32_t d = getVertex(1, 0);
      const bool isClockwise = side == 0;
      if (isClockwise) {
        AddIndices(mesh, {a, b, c, a, c, d});
      } else {
        AddIndices(mesh, {a, d, c, a, c, b});
      }
    }
  }
  if (radius > 0) {
    AddBoxRounding(mesh, first);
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
  // The last vertex of a ring is at the same place as the first one, but at the other side of the
  // texture.
  const auto verticesPerRing = static_cast<std::uint32_t>(sides + 1);
  // Avoid a division by 0 for a shape that is flattened to 0 along one axis. Its normals then point
  // along that axis.
  const glm::vec3 nonZeroSize = glm::max(size, glm::vec3(1e-6f));
  // To stay perpendicular to a surface that is stretched, normals must be scaled by the inverse of
  // the size.
  const glm::vec3 normalScale =
      std::min({nonZeroSize.x, nonZeroSize.y, nonZeroSize.z}) / nonZeroSize;
  for (std::size_t level = 0; level < rings.size(); ++level) {
    const Ring& ring = rings[level];
    for (int side = 0; side <= sides; ++side) {
      const float u = static_cast<float>(side) / static_cast<float>(sides);
      const float angle = u * 2 * std::numbers::pi_v<float>;
      const glm::vec3 outward(std::cos(angle), 0, std::sin(angle));
      mesh.vertices.push_back(
          {(outward * ring.radius + upAxis * ring.height) * size,
           Normalised((outward * ring.normal.x + upAxis * ring.normal.y) * normalScale),
           {u, ring.v}});
    }
    if (level == 0) {
      continue;
    }
    const Ring& previous = rings[level - 1];
    const bool isSharpEdge = previous.radius == ring.radius && previous.height == ring.height;
    if (isSharpEdge) {
      continue;
    }
    for (std::uint32_t side = 1; side < verticesPerRing; ++side) {
      const std::uint32_t above =
          first + static_cast<std::uint32_t>(level) * verticesPerRing + side;
      const std::uint32_t below = above - verticesPerRing;
      // Where a ring has shrunk to a point, leave out the triangles that would have no area.
      if (ring.radius > 0) {
        AddIndices(mesh, {below - 1, above - 1, above});
      }
      if (previous.radius > 0) {
        AddIndices(mesh, {below - 1, above, below});
      }
    }
  }
}

void AddSphere(MeshTriangles& mesh, const glm::vec3& size, int sides, float cut) {
  // The angles of the lowest and the highest ring, as seen from the centre: -90 degrees is straight
  // down, 90 degrees is straight up.
  const float bottomAngle = std::asin(Clamp01(cut) * 2 - 1);
  const float topAngle = std::numbers::pi_v<float> / 2;
  // A whole sphere has half as many steps from pole to pole as it has sides, so that its triangles
  // are about as high as they are wide.
  const int steps = std::max(
      3, static_cast<int>(std::lround((topAngle - bottomAngle) / std::numbers::pi_v<float> *
                                      static_cast<float>(sides) / 2)));
  std::vector<Ring> rings;
  for (int step = 0; step <= steps; ++step) {
    const float v = static_cast<float>(step) / static_cast<float>(steps);
    const float angle = LerpUnclamped(bottomAngle, topAngle, v);
    // At the poles, the radius must be exactly 0. The cosine has a rounding error there.
    const bool isPole = step == steps || (step == 0 && cut <= 0);
    const glm::vec2 normal(isPole ? 0 : std::cos(angle), std::sin(angle));
    rings.push_back({normal.x * 0.5f, normal.y * 0.5f, normal, v});
  }
  if (cut > 0) {
    // Close the bottom, so that the inside is not visible.
    const Ring edge{rings.front().radius, rings.front().height, {0, -1}, 0};
    const Ring centre{0, edge.height, {0, -1}, 0};
    rings.insert(rings.begin(), {centre, edge});
  }
  AddRings(mesh, rings, sides, size);
}

void AddCylinder(MeshTriangles& mesh, const glm::vec3& size, int sides, float rounding) {
  const float width = std::max({size.x, size.z, 1e-6f});
  const float roundingRadius = std::clamp(rounding, 0.0f, std::min(width, size.y) * 0.5f);
  // The radius of the flat top and bottom, and the height at which the upright wall ends. A ring's
  // coordinates are fractions of the size, so divide by it.
  const float flatRadius = 0.5f - roundingRadius / width;
  const float wallTop = size.y > 0 ? 0.5f - roundingRadius / size.y : 0.5f;
  const glm::vec2 down(0, -1);
  const glm::vec2 outward(1, 0);
  const glm::vec2 up(0, 1);
  AddRings(mesh,
           std::array<Ring, 6>{{{0, -0.5f, down, 0},
                                {flatRadius, -0.5f, down, 0},
                                {0.5f, -wallTop, outward, 0},
                                {0.5f, wallTop, outward, 1},
                                {flatRadius, 0.5f, up, 1},
                                {0, 0.5f, up, 1}}},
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
  // The normals of the profile's pieces below and above the current point. The first and the last
  // point belong to one piece only, so both normals are the same there.
  glm::vec2 normalBelow(0);
  for (std::size_t index = 0; index < profile.size(); ++index) {
    const glm::vec2& point = profile[index];
    glm::vec2 normalAbove = normalBelow;
    if (index + 1 < profile.size()) {
      const glm::vec2 piece = profile[index + 1] - point;
      normalAbove = Normalised(glm::vec2(piece.y, -piece.x));
    }
    if (index == 0) {
      normalBelow = normalAbove;
    }
    const float v = static_cast<float>(index) / static_cast<float>(profile.size() - 1);
    if (glm::dot(normalBelow, normalAbove) < minSmoothCosine) {
      rings.push_back({point.x, point.y, normalBelow, v});
      rings.push_back({point.x, point.y, normalAbove, v});
    } else {
      rings.push_back({point.x, point.y, Normalised(normalBelow + normalAbove), v});
    }
    normalBelow = normalAbove;
  }
  AddRings(mesh, rings, sides, size);
}

// Returns the smallest number of sides that looks round at the game's usual camera distance. It is
// even, so that opposite sides of the shape look the same.
int GetDefaultSides(float width) {
  return std::clamp(2 * static_cast<int>(std::lround(6 * std::sqrt(width))), 6, 32);
}

// Returns the width of a round part at its widest place.
float GetRoundWidth(const MeshPart& part) {
  const float width = std::max(std::abs(part.scale.x), std::abs(part.scale.z));
  if (part.shape != MeshShape::Lathe) {
    return width;
  }
  float radius = 0;
  for (const glm::vec2& point : part.profile) {
    radius = std::max(radius, point.x);
  }
  return width * (radius * 2);
}

int GetSideCount(const MeshPart& part, MeshDetail detail) {
  const int sides = part.sides != 0 ? part.sides : GetDefaultSides(GetRoundWidth(part));
  if (detail == MeshDetail::Full) {
    return sides;
  }
  return std::max(sides / 2, std::min(sides, minCoarseSides));
}

// Adds the part's shape in its size, but still unrotated and at the origin.
void AddShape(MeshTriangles& mesh, const MeshPart& part, MeshDetail detail) {
  const glm::vec3 size = glm::abs(part.scale);
  const int sides = GetSideCount(part, detail);
  const float rounding = detail == MeshDetail::Coarse ? 0 : part.rounding;
  switch (part.shape) {
    case MeshShape::None:
      break;
    case MeshShape::Cube:
      AddBox(mesh, size, rounding);
      break;
    case MeshShape::Sphere:
      AddSphere(mesh, size, sides, part.cut);
      break;
    case MeshShape::Cylinder:
      AddCylinder(mesh, size, sides, rounding);
      break;
    case MeshShape::Plane:
      AddRectangle(mesh, glm::vec3(0), rightAxis * size, forwardAxis * size, upAxis);
      break;
    case MeshShape::Quad:
      AddRectangle(mesh, glm::vec3(0), rightAxis * size, upAxis * size, -forwardAxis);
      break;
    case MeshShape::Lathe:
      AddLathe(mesh, size, sides, part.profile);
      break;
  }
}

Colour GetFootColour(const MeshPart& part) {
  if (part.footColour != transparent) {
    return part.footColour;
  }
  // By default, the part gets slightly darker towards its foot.
  constexpr float shade = 0.88f;
  const Colour& colour = part.colour;
  return {colour.red * shade, colour.green * shade, colour.blue * shade, colour.alpha};
}

// Colours the vertices by their height, and makes the part wider or narrower towards its top.
void ColourAndTaper(std::span<MeshVertex> vertices, const MeshPart& part) {
  float bottom = 0;
  float top = 0;
  for (const MeshVertex& vertex : vertices) {
    bottom = std::min(bottom, vertex.position.y);
    top = std::max(top, vertex.position.y);
  }
  const float height = top - bottom;
  const Colour footColour = GetFootColour(part);
  for (MeshVertex& vertex : vertices) {
    glm::vec3& position = vertex.position;
    const float level = height > 0 ? (position.y - bottom) / height : 1;
    vertex.colour = ToBytes(Lerp(footColour, part.colour, level));
    if (part.top == 1 || height <= 0) {
      continue;
    }
    const float width = LerpUnclamped(1.0f, part.top, level);
    // Tilt the normal, because the sides of a tapered part lean. Mathematically, this multiplies it
    // by the inverse transpose of the taper's derivative.
    const float slope = (part.top - 1) / height;
    const glm::vec3 normal = vertex.normal;
    vertex.normal = Normalised(glm::vec3(
        normal.x, width * normal.y - slope * (position.x * normal.x + position.z * normal.z),
        normal.z));
    position.x *= width;
    position.z *= width;
  }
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
  const std::size_t firstVertex = mesh.vertices.size();
  const std::size_t firstIndex = mesh.indices.size();
  AddShape(mesh, *this, detail);
  const std::span<MeshVertex> vertices = std::span(mesh.vertices).subspan(firstVertex);
  ColourAndTaper(vertices, *this);

  // A negative scale mirrors the part.
  const glm::vec3 mirror =
      glm::mix(glm::vec3(1), glm::vec3(-1), glm::lessThan(scale, glm::vec3(0)));
  const glm::quat turn = RotationFromEuler(rotation);
  for (MeshVertex& vertex : vertices) {
    vertex.position = position + turn * (vertex.position * mirror);
    vertex.normal = turn * (vertex.normal * mirror);
  }
  const bool isInsideOut = mirror.x * mirror.y * mirror.z < 0;
  if (isInsideOut) {
    // Make the corners of each triangle clockwise again.
    for (std::size_t index = firstIndex; index < mesh.indices.size(); index += 3) {
      std::swap(mesh.indices[index], mesh.indices[index + 1]);
    }
  }
}

bool MeshPart::CanCullBackFaces() const {
  switch (shape) {
    case MeshShape::Quad:
      // A quad stands upright, so both of its sides may be visible. A plane lies on the ground.
      return false;
    case MeshShape::Lathe:
      // Unless the profile closes the top and the bottom, the inside is visible.
      return !profile.empty() && profile.front().x == 0 && profile.back().x == 0;
    default:
      return true;
  }
}

}  // namespace engine
