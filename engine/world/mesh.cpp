#include "engine/world/mesh.h"

#include <array>
#include <cmath>
#include <glm/geometric.hpp>
#include <numbers>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

constexpr int roundSides = 20;

struct Triangles {
  std::vector<MeshVertex> vertices;
  std::vector<std::uint32_t> indices;

  std::uint32_t Count() const { return static_cast<std::uint32_t>(vertices.size()); }
};

// A square of one unit; `across` and `up` are its sides.
void AddSquare(Triangles& mesh, const glm::vec3& centre, const glm::vec3& across,
               const glm::vec3& up, const glm::vec3& normal) {
  const std::uint32_t first = mesh.Count();
  for (const glm::vec2 uv : {glm::vec2(0, 0), glm::vec2(0, 1), glm::vec2(1, 1), glm::vec2(1, 0)}) {
    mesh.vertices.push_back(
        {centre + across * (uv.x - 0.5f) + up * (uv.y - 0.5f), normal, uv, {255, 255, 255, 255}});
  }
  for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) {
    mesh.indices.push_back(first + corner);
  }
}

void AddCube(Triangles& mesh) {
  for (int axis = 0; axis < 3; ++axis) {
    for (const float side : {-1.0f, 1.0f}) {
      glm::vec3 normal(0);
      glm::vec3 across(0);
      glm::vec3 up(0);
      normal[axis] = side;
      across[(axis + 1) % 3] = side;
      up[(axis + 2) % 3] = 1;
      AddSquare(mesh, normal * 0.5f, across, up, normal);
    }
  }
}

// Rings of points around the upright axis, joined from one to the next.
void AddRings(Triangles& mesh, int ringCount, const auto& getVertex) {
  const std::uint32_t first = mesh.Count();
  for (int ring = 0; ring < ringCount; ++ring) {
    for (int side = 0; side <= roundSides; ++side) {
      const float part = static_cast<float>(side) / roundSides;
      const float angle = part * 2 * std::numbers::pi_v<float>;
      const float height = static_cast<float>(ring) / static_cast<float>(ringCount - 1);
      MeshVertex vertex = getVertex(glm::vec3(std::cos(angle), 0, std::sin(angle)), height);
      vertex.uv = {part, height};
      mesh.vertices.push_back(vertex);
      if (ring > 0 && side > 0) {
        const std::uint32_t above =
            first + static_cast<std::uint32_t>(ring * (roundSides + 1) + side);
        const std::uint32_t below = above - roundSides - 1;
        mesh.indices.insert(mesh.indices.end(),
                            {below - 1, above - 1, above, below - 1, above, below});
      }
    }
  }
}

void AddSphere(Triangles& mesh) {
  AddRings(mesh, roundSides / 2 + 1, [](const glm::vec3& outward, float height) {
    const float angle = (height - 0.5f) * std::numbers::pi_v<float>;
    const glm::vec3 normal = outward * std::cos(angle) + upAxis * std::sin(angle);
    return MeshVertex{normal * 0.5f, normal};
  });
}

void AddCylinder(Triangles& mesh) {
  AddRings(mesh, 2, [](const glm::vec3& outward, float height) {
    return MeshVertex{outward * 0.5f + upAxis * (height - 0.5f), outward};
  });
  for (const float end : {-0.5f, 0.5f}) {
    AddRings(mesh, 2, [end](const glm::vec3& outward, float height) {
      return MeshVertex{outward * (0.5f * height) + upAxis * end, upAxis * (end * 2)};
    });
  }
}

void AddShape(Triangles& mesh, MeshShape shape) {
  switch (shape) {
    case MeshShape::None:
      break;
    case MeshShape::Cube:
      AddCube(mesh);
      break;
    case MeshShape::Sphere:
      AddSphere(mesh);
      break;
    case MeshShape::Cylinder:
      AddCylinder(mesh);
      break;
    case MeshShape::Plane:
      AddSquare(mesh, glm::vec3(0), rightAxis, forwardAxis, upAxis);
      break;
    case MeshShape::Quad:
      AddSquare(mesh, glm::vec3(0), rightAxis, upAxis, -forwardAxis);
      break;
  }
}

void AddPart(Triangles& mesh, const MeshPart& part) {
  const std::size_t first = mesh.vertices.size();
  AddShape(mesh, part.shape);
  const glm::quat rotation = RotationFromEuler(part.rotation);
  for (std::size_t index = first; index < mesh.vertices.size(); ++index) {
    MeshVertex& vertex = mesh.vertices[index];
    vertex.position = part.position + rotation * (vertex.position * part.scale);
    // Where a shape is squeezed to nothing, its normal along that axis wins.
    const glm::vec3 squeeze = glm::max(glm::abs(part.scale), glm::vec3(1e-6f));
    vertex.normal = rotation * Normalised(vertex.normal / squeeze *
                                          std::min({squeeze.x, squeeze.y, squeeze.z}));
    vertex.colour = ToBytes(part.colour);
  }
}

struct ShapeMeshes {
  std::array<Ref<Mesh>, 6> meshes;
};

}  // namespace

void MeshPart::Describe(TypeBuilder<MeshPart>& type) {
  type.Member("shape", &MeshPart::shape);
  type.Member("position", &MeshPart::position);
  type.Member("rotation", &MeshPart::rotation);
  type.Member("scale", &MeshPart::scale);
  type.Member("colour", &MeshPart::colour);
}

void Mesh::Describe(TypeBuilder<Mesh>& type) {
  type.Base<DataAsset>();
  type.Member("parts", &Mesh::parts_);
  type.Member("positions", &Mesh::positions_);
  type.Member("normals", &Mesh::normals_);
  type.Member("uvs", &Mesh::uvs_);
  type.Member("colours", &Mesh::colours_);
  type.Member("indices", &Mesh::authoredIndices_);
}
ENGINE_REGISTER_TYPE(Mesh);

Ref<Mesh> Mesh::GetShape(MeshShape shape) {
  if (shape == MeshShape::None) {
    return {};
  }
  Ref<Mesh>& mesh = GetService<ShapeMeshes>().meshes[static_cast<std::size_t>(shape)];
  if (!mesh) {
    Triangles triangles;
    AddShape(triangles, shape);
    mesh = CreateDataAsset<Mesh>();
    mesh->SetTriangles(std::move(triangles.vertices), std::move(triangles.indices));
  }
  return mesh;
}

void Mesh::SetTriangles(std::vector<MeshVertex> vertices, std::vector<std::uint32_t> indices) {
  if (indices.size() % 3 != 0) {
    throw ArgumentError("A mesh has three indices for each triangle.");
  }
  for (const std::uint32_t index : indices) {
    if (index >= vertices.size()) {
      throw ArgumentError("A mesh has no vertex " + std::to_string(index) + ".");
    }
  }
  vertices_ = std::move(vertices);
  indices_ = std::move(indices);
  bounds_ = {};
  if (!vertices_.empty()) {
    bounds_.centre = vertices_.front().position;
    for (const MeshVertex& vertex : vertices_) {
      bounds_.Enclose(vertex.position);
    }
  }
  ++version_;
}

void Mesh::OnAfterLoad() {
  const auto fits = [this](const auto& list) {
    return list.empty() || list.size() == positions_.size();
  };
  if (!fits(normals_) || !fits(uvs_) || !fits(colours_)) {
    throw FormatError("A mesh has one normal, uv and colour for each position, or none.");
  }
  Triangles mesh;
  for (const MeshPart& part : parts_) {
    AddPart(mesh, part);
  }
  const std::uint32_t first = mesh.Count();
  for (std::size_t place = 0; place < authoredIndices_.size(); ++place) {
    const std::uint32_t index = authoredIndices_[place];
    if (index >= positions_.size()) {
      throw FormatError("A mesh has no position " + std::to_string(index) + ".");
    }
    MeshVertex vertex{positions_[index]};
    if (!normals_.empty()) {
      vertex.normal = normals_[index];
    } else if (place - place % 3 + 2 < authoredIndices_.size()) {
      // Each triangle has vertices of its own, so that it can be flat. Its indices go round
      // clockwise as seen from the front. Wrong ones are refused in their turn.
      std::array<glm::vec3, 3> corners{};
      for (std::size_t corner = 0; corner < 3; ++corner) {
        const std::uint32_t other = authoredIndices_[place - place % 3 + corner];
        corners[corner] = other < positions_.size() ? positions_[other] : glm::vec3(0);
      }
      vertex.normal = Normalised(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    }
    if (!uvs_.empty()) {
      vertex.uv = uvs_[index];
    }
    if (!colours_.empty()) {
      vertex.colour = ToBytes(colours_[index]);
    }
    mesh.vertices.push_back(vertex);
    mesh.indices.push_back(first + static_cast<std::uint32_t>(place));
  }
  SetTriangles(std::move(mesh.vertices), std::move(mesh.indices));
}

}  // namespace engine
