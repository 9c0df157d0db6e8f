#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/display/mesh_store.h"
#include "engine/pictures/material.h"

namespace engine {

// A mesh to be drawn: its place in the world, and everything that affects how it looks.
struct MeshCopy {
  Ref<Mesh> mesh;
  MeshDetail detail = MeshDetail::Full;
  Ref<Material> material;
  bool canCullBackFaces = false;
  bool castsShadow = true;
  // The version numbers of the mesh, the material and the material's texture. They tell whether any
  // of these has changed.
  std::array<int, 3> versions{};
  // The bounding sphere in the world.
  glm::vec3 centre{0};
  float radius = 0;
  MeshInstance instance;

  bool operator==(const MeshCopy&) const = default;
};

// Copies of one mesh with the same material, which are drawn in a single call.
struct MeshBatch {
  const MeshCopy* look = nullptr;
  // The bounding radius of the largest copy.
  float radius = 0;
  std::size_t firstInstance = 0;
  std::size_t instanceCount = 0;
};

// Groups meshes with the same look into batches, each of which is drawn in a single call. Use the
// same MeshBatches in every frame to avoid allocations.
class MeshBatches {
 public:
  void Clear() { copies_.clear(); }
  void Add(const MeshCopy& copy) { copies_.push_back(copy); }
  bool IsEmpty() const { return copies_.empty(); }
  std::span<const MeshCopy> GetCopies() const { return copies_; }

  // Sorts the copies into batches. Call this after adding all copies. Batches of small meshes come
  // first, because the parts of large meshes that they hide then needn't be shaded.
  void Join();
  std::span<const MeshBatch> GetBatches() const { return batches_; }
  std::span<const MeshInstance> GetInstances() const { return instances_; }

 private:
  std::vector<MeshCopy> copies_;
  // The copies, sorted by their look.
  std::vector<const MeshCopy*> order_;
  std::vector<MeshBatch> batches_;
  std::vector<MeshInstance> instances_;
};

}  // namespace engine
