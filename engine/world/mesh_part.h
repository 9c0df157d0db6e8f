#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/type/enumeration.h"
#include "engine/type/type.h"

namespace engine {

// Each shape except Lathe is one unit wide and has its centre at the origin.
enum class MeshShape {
  None = 0,
  Cube = 1,
  Sphere = 2,
  Cylinder = 3,
  // A horizontal square that faces up.
  Plane = 4,
  // An upright square that faces a viewer who looks along the forward axis.
  Quad = 5,
  // A round shape such as a vase: MeshPart::profile, rotated around the vertical axis.
  Lathe = 6
};
ENGINE_ENUMERATION(MeshShape, None, Cube, Sphere, Cylinder, Plane, Quad, Lathe);

struct MeshVertex {
  glm::vec3 position{0};
  // The direction that the surface faces. 0 if the vertex is not lit.
  glm::vec3 normal{0};
  glm::vec2 uv{0};
  ByteColour colour{255, 255, 255, 255};
};

struct MeshTriangles {
  std::vector<MeshVertex> vertices;
  // Three for each triangle.
  std::vector<std::uint32_t> indices;
};

// Coarse is for objects that look small. It has about a third of the triangles.
enum class MeshDetail { Full, Coarse };

// A simple shape as a part of a larger mesh.
struct MeshPart {
  static void Describe(TypeBuilder<MeshPart>& type);

  // Throws FormatError if the members don't describe a valid shape.
  void AddTo(MeshTriangles& mesh, MeshDetail detail = MeshDetail::Full) const;
  // Whether the backs of its triangles can be skipped when the part is drawn (back-face culling).
  bool CanCullBackFaces() const;

  MeshShape shape = MeshShape::Cube;
  glm::vec3 position{0};
  // In degrees around the three axes.
  glm::vec3 rotation{0};
  glm::vec3 scale{1};
  // The colour at the top of the part.
  Colour colour = white;
  // The colour at the bottom, before the part is rotated. By default it is slightly darker than
  // `colour`, so that objects seem to stand on the ground.
  Colour footColour = transparent;

  // How far the edges of a cube or the rims of a cylinder are rounded off, in units.
  float rounding = 0;
  // The width of the top relative to the bottom: 0 makes a cylinder a cone and a cube a pyramid.
  float top = 1;
  // The fraction of a sphere's height that is cut off at the bottom: 0.5 leaves a dome.
  float cut = 0;
  // The number of sides of a round shape. 0 chooses it by the size of the part.
  int sides = 0;
  // The outline of a Lathe, a round shape such as a vase: pairs of radius and height, from bottom
  // to top.
  std::vector<glm::vec2> profile;
};

}  // namespace engine
