#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/type/enumeration.h"
#include "engine/type/type.h"

namespace engine {

// Each is one unit wide, with its middle on the origin. The plane lies flat and is
// seen from above only, the quad stands upright and faces whoever looks forward. A lathe turns its
// part's profile about the upright axis.
enum class MeshShape {
  None = 0,
  Cube = 1,
  Sphere = 2,
  Cylinder = 3,
  Plane = 4,
  Quad = 5,
  Lathe = 6
};
ENGINE_ENUMERATION(MeshShape, None, Cube, Sphere, Cylinder, Plane, Quad, Lathe);

struct MeshVertex {
  glm::vec3 position{0};
  // Zero for what no light changes.
  glm::vec3 normal{0};
  glm::vec2 uv{0};
  ByteColour colour{255, 255, 255, 255};
};

struct MeshTriangles {
  std::vector<MeshVertex> vertices;
  // Three for each triangle.
  std::vector<std::uint32_t> indices;
};

// Coarse is for what looks small: about a third of the triangles.
enum class MeshDetail { Full, Coarse };

// A simple shape in its place within a larger mesh.
struct MeshPart {
  static void Describe(TypeBuilder<MeshPart>& type);

  // Raises a format error when the members give no shape.
  void AddTo(MeshTriangles& mesh, MeshDetail detail = MeshDetail::Full) const;
  // Whether no back side can be seen from outside.
  bool IsClosed() const;

  MeshShape shape = MeshShape::Cube;
  glm::vec3 position{0};
  // Degrees about the three axes.
  glm::vec3 rotation{0};
  glm::vec3 scale{1};
  // At the top of the part.
  Colour colour = white;
  // At its foot, before it is turned. Left out, a slightly darker `colour`, which grounds things.
  Colour footColour = transparent;

  // How far the edges of a cube or the rims of a cylinder are rounded off, in units.
  float rounding = 0;
  // How wide the top is beside the foot: 0 makes a cylinder a cone and a cube a pyramid.
  float top = 1;
  // How much of a sphere's height is missing from below: 0.5 leaves a dome.
  float cut = 0;
  // Of round shapes; 0 for as many as the part's size asks for.
  int sides = 0;
  // Of a lathe: pairs of radius and height, from the foot to the top. Sharp corners stay sharp.
  std::vector<glm::vec2> profile;
};

}  // namespace engine
