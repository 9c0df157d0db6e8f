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

// The triangles of an object in the world. In data files, a mesh consists of simple shapes
// ("parts"), of triangles ("positions" and "indices"), or of both:
//
//   { "type": "Mesh",
//     "parts": [ { "shape": "Cylinder", "scale": [0.2, 3, 0.2], "colour": "#F0503C" } ],
//     "positions": [[0, 0, 0], [0, 1, 0], [1, 0, 0]], "indices": [0, 1, 2] }
//
// There may also be "normals", "uvs" and "colours", with one entry for each position. Without
// normals, the triangles look flat. They are visible from both sides unless the mesh is "oneSided",
// which is faster to draw.
class Mesh final : public DataAsset {
 public:
  static void Describe(TypeBuilder<Mesh>& type);

  // Returns the shared mesh of a simple shape. Returns an empty reference for None and Lathe, which
  // have no fixed shape.
  static Ref<Mesh> GetShape(MeshShape shape);

  const std::vector<MeshVertex>& GetVertices() const { return full_.vertices; }
  // Three for each triangle.
  const std::vector<std::uint32_t>& GetIndices() const { return full_.indices; }
  const Bounds& GetBounds() const { return bounds_; }
  // Whether the backs of the triangles can be skipped when the mesh is drawn (back-face culling).
  bool CanCullBackFaces() const { return canCullBackFaces_; }
  // Returns the triangles in full or coarse detail. The coarse version has fewer triangles, because
  // its parts are less round. Triangles from the data file's "positions" are the same in both.
  const MeshTriangles& GetTriangles(MeshDetail detail) const {
    return detail == MeshDetail::Coarse && !coarse_.indices.empty() ? coarse_ : full_;
  }
  // Increases with every change, so that code that keeps a copy knows when it is out of date.
  int GetVersion() const { return version_; }

  // Throws ArgumentError if an index is out of range, or if the number of indices is not a multiple
  // of 3.
  void SetTriangles(std::vector<MeshVertex> vertices, std::vector<std::uint32_t> indices);

  void OnAfterLoad() override;

 private:
  // Throws FormatError if the triangles in the data file are invalid.
  void CheckAuthoredTriangles() const;
  void AddAuthoredTriangles(MeshTriangles& mesh) const;

  // The members from the data file. "Authored" triangles are those from "positions" and "indices".
  std::vector<MeshPart> parts_;
  std::vector<glm::vec3> positions_;
  std::vector<glm::vec3> normals_;
  std::vector<glm::vec2> uvs_;
  std::vector<Colour> colours_;
  std::vector<std::uint32_t> authoredIndices_;

  MeshTriangles full_;
  // The mesh with fewer triangles, for objects that look small. If it is empty, `full_` is used
  // instead.
  MeshTriangles coarse_;
  Bounds bounds_;
  bool oneSided_ = false;
  bool canCullBackFaces_ = false;
  int version_ = 0;
};

}  // namespace engine
