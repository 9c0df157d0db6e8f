/*
 * Turns parts and authored lists into one set of triangles, in full and coarse detail. Loading and
 * GetShape both build the full triangles first and hand them to SetTriangles, which also clears
 * the coarse triangles and the culling flag. Both callers therefore set those two afterwards.
 * Meshes from GetShape are built once and then shared, so a change to one shows wherever it is
 * used.
 */
#include "engine/world/mesh.h"

#include <algorithm>
#include <array>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/maths/vectors.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

struct ShapeMeshes {
  // The index is the MeshShape. A mesh is created when it is first needed.
  std::array<Ref<Mesh>, 6> meshes;
};

}  // namespace

void Mesh::Describe(TypeBuilder<Mesh>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(Mesh, parts_, positions_, normals_, uvs_, colours_);
  type.Member("indices", &Mesh::authoredIndices_);
  ENGINE_MEMBERS(Mesh, oneSided_);
}
ENGINE_REGISTER_TYPE(Mesh);

Ref<Mesh> Mesh::GetShape(MeshShape shape) {
  if (shape == MeshShape::None || shape == MeshShape::Lathe) {
    // A lathe has no shape without a profile.
    return {};
  }
  // This is a reference into the service's array, so the assignment below fills the shared slot.
  Ref<Mesh>& mesh = GetService<ShapeMeshes>().meshes[static_cast<std::size_t>(shape)];
  if (!mesh) {
    MeshPart part;
    part.shape = shape;
    // Don't shade the foot, because the renderer chooses the colour.
    part.footColour = white;
    MeshTriangles triangles;
    part.AddTo(triangles);
    mesh = CreateDataAsset<Mesh>();
    mesh->SetTriangles(std::move(triangles.vertices), std::move(triangles.indices));
    part.AddTo(mesh->coarse_, MeshDetail::Coarse);
    mesh->canCullBackFaces_ = part.CanCullBackFaces();
  }
  return mesh;
}

void Mesh::SetTriangles(std::vector<MeshVertex> vertices, std::vector<std::uint32_t> indices) {
  // Both checks come before the first assignment, so a mesh keeps its old triangles if one of them
  // throws. With 3 vertices, the largest valid index is 2.
  if (indices.size() % 3 != 0) {
    throw ArgumentError("The number of indices must be a multiple of 3.");
  }
  for (const std::uint32_t index : indices) {
    if (index >= vertices.size()) {
      throw ArgumentError("There is no vertex for index " + std::to_string(index) + ".");
    }
  }
  full_ = {std::move(vertices), std::move(indices)};
  // Without coarse triangles, distant meshes are drawn in full detail.
  coarse_ = {};
  canCullBackFaces_ = false;
  bounds_ = {};
  if (!full_.vertices.empty()) {
    bounds_.centre = full_.vertices.front().position;
    for (const MeshVertex& vertex : full_.vertices) {
      bounds_.Enclose(vertex.position);
    }
  }
  ++version_;
}

void Mesh::OnAfterLoad() {
  // Check first, because the code that adds these triangles uses the indices without testing them.
  CheckAuthoredTriangles();
  MeshTriangles mesh;
  for (const MeshPart& part : parts_) {
    part.AddTo(mesh);
  }
  AddAuthoredTriangles(mesh);
  SetTriangles(std::move(mesh.vertices), std::move(mesh.indices));
  // Add the coarse triangles last, because SetTriangles removes them.
  if (!parts_.empty()) {
    // A mesh without parts would get the same triangles again, so its coarse version stays empty.
    for (const MeshPart& part : parts_) {
      part.AddTo(coarse_, MeshDetail::Coarse);
    }
    AddAuthoredTriangles(coarse_);
  }
  // The flag covers the whole mesh, so a single part with a visible inside or back turns culling
  // off, and so do authored triangles that are not one-sided.
  canCullBackFaces_ = (authoredIndices_.empty() || oneSided_) &&
                      std::ranges::all_of(parts_, &MeshPart::CanCullBackFaces);
}

void Mesh::CheckAuthoredTriangles() const {
  const auto checkLength = [this](const char* name, const auto& list) {
    if (!list.empty() && list.size() != positions_.size()) {
      throw FormatError(std::string(name) + ": there must be one for each position, or none.");
    }
  };
  checkLength("normals", normals_);
  checkLength("uvs", uvs_);
  checkLength("colours", colours_);
  for (std::size_t place = 0; place < authoredIndices_.size(); ++place) {
    if (authoredIndices_[place] >= positions_.size()) {
      throw FormatError("indices[" + std::to_string(place) + "]: the mesh has no position " +
                        std::to_string(authoredIndices_[place]) + ".");
    }
  }
  if (authoredIndices_.size() % 3 != 0) {
    throw FormatError("indices: their number must be a multiple of 3.");
  }
}

void Mesh::AddAuthoredTriangles(MeshTriangles& mesh) const {
  const auto getVertex = [this](std::uint32_t index) {
    MeshVertex vertex{positions_[index]};
    if (!normals_.empty()) {
      vertex.normal = normals_[index];
    }
    if (!uvs_.empty()) {
      vertex.uv = uvs_[index];
    }
    if (!colours_.empty()) {
      vertex.colour = ToBytes(colours_[index]);
    }
    return vertex;
  };
  // With normals, triangles can share vertices, so each position is added once. The indices are
  // shifted past the vertices of the parts: after a cube without rounding, which has 24 vertices,
  // index 2 becomes 26.
  if (!normals_.empty()) {
    const auto first = static_cast<std::uint32_t>(mesh.vertices.size());
    for (std::uint32_t index = 0; index < positions_.size(); ++index) {
      mesh.vertices.push_back(getVertex(index));
    }
    for (const std::uint32_t index : authoredIndices_) {
      mesh.indices.push_back(first + index);
    }
    return;
  }
  // Each triangle gets its own three vertices, so that it can have a normal of its own and look
  // flat. Seen from the front, its indices are in clockwise order.
  for (std::size_t place = 0; place < authoredIndices_.size(); place += 3) {
    const std::array<MeshVertex, 3> corners{getVertex(authoredIndices_[place]),
                                            getVertex(authoredIndices_[place + 1]),
                                            getVertex(authoredIndices_[place + 2])};
    // The clockwise order makes this point towards the viewer. For the corners (0, 0, 0), (0, 1,
    // 0) and (1, 0, 0), it is (0, 0, -1).
    const glm::vec3 normal = Normalised(glm::cross(corners[1].position - corners[0].position,
                                                   corners[2].position - corners[0].position));
    for (MeshVertex corner : corners) {
      corner.normal = normal;
      // Take the index before adding the vertex, while the size is still the new vertex's place.
      mesh.indices.push_back(static_cast<std::uint32_t>(mesh.vertices.size()));
      mesh.vertices.push_back(corner);
    }
  }
}

}  // namespace engine
