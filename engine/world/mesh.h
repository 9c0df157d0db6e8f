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
class Mesh final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Mesh>& type);

  // Shared by all who ask; empty for None and for a lathe, which has no shape without a profile.
  static Ref<Mesh> GetShape(MeshShape shape);

  const std::vector<MeshVertex>& GetVertices() const { return vertices_; }
  // Three for each triangle.
  const std::vector<std::uint32_t>& GetIndices() const { return indices_; }
  const Bounds& GetBounds() const { return bounds_; }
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

  std::vector<MeshVertex> vertices_;
  std::vector<std::uint32_t> indices_;
  Bounds bounds_;
  int version_ = 0;
};

}  // namespace engine
