#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"
#include "engine/world/mesh_part.h"

namespace engine {

// The triangles of a thing in the world. As a resource it is put together from simple shapes, from
// points, or both:
//
//   { "type": "Mesh",
//     "parts": [ { "shape": "Cylinder", "scale": [0.2, 3, 0.2], "colour": "#F0503C" } ],
//     "positions": [[0, 0, 0], [0, 1, 0], [1, 0, 0]], "indices": [0, 1, 2] }
//
// Normals, uvs and colours may be given for each position. Without normals every triangle is flat.
// Free triangles show both sides unless the mesh is "oneSided", which is quicker to draw.
class Mesh final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Mesh>& type);

  // Shared by all who ask; empty for None and for a lathe, which has no shape without a profile.
  static Ref<Mesh> GetShape(MeshShape shape);

  const std::vector<MeshVertex>& GetVertices() const { return full_.vertices; }
  // Three for each triangle.
  const std::vector<std::uint32_t>& GetIndices() const { return full_.indices; }
  const Bounds& GetBounds() const { return bounds_; }
  // Whether no back side of a triangle can be seen from outside.
  bool IsClosed() const { return closed_; }
  // Only parts can be simpler from afar; free triangles are the same in both.
  const MeshTriangles& GetTriangles(MeshDetail detail) const {
    return detail == MeshDetail::Coarse && !coarse_.indices.empty() ? coarse_ : full_;
  }
  // Counts the changes, so that whoever keeps a copy knows when it is old.
  int GetVersion() const { return version_; }

  // An index without a vertex, or a triangle that is not whole, is an argument error.
  void SetTriangles(std::vector<MeshVertex> vertices, std::vector<std::uint32_t> indices);

  void OnAfterLoad() override;

 private:
  void AddAuthoredTriangles(MeshTriangles& mesh) const;

  // As authored.
  std::vector<MeshPart> parts_;
  std::vector<glm::vec3> positions_;
  std::vector<glm::vec3> normals_;
  std::vector<glm::vec2> uvs_;
  std::vector<Colour> colours_;
  std::vector<std::uint32_t> authoredIndices_;

  MeshTriangles full_;
  // Empty where it would be no simpler.
  MeshTriangles coarse_;
  Bounds bounds_;
  bool oneSided_ = false;
  bool closed_ = false;
  int version_ = 0;
};

}  // namespace engine
