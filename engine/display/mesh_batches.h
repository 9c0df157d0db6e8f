#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/display/mesh_store.h"
#include "engine/pictures/material.h"

namespace engine {

// One thing to be drawn.
struct MeshCopy {
  Ref<Mesh> mesh;
  MeshDetail detail = MeshDetail::Full;
  Ref<Material> material;
  // Whether its back sides need not be drawn.
  bool closed = false;
  bool castsShadow = true;
  // Of the mesh, the material and its picture.
  std::array<int, 3> versions{};
  // The ball around it in the world.
  glm::vec3 centre{0};
  float radius = 0;
  MeshInstance instance;

  bool operator==(const MeshCopy&) const = default;
};

// Copies of one mesh with the same material, which take one call.
struct MeshBatch {
  const MeshCopy* look = nullptr;
  // The largest of them.
  float radius = 0;
  std::size_t firstInstance = 0;
  std::size_t instanceCount = 0;
};

// Joins what looks alike. Kept from frame to frame, so that none needs new memory.
class MeshBatches {
 public:
  void Clear() { copies_.clear(); }
  void Add(const MeshCopy& copy) { copies_.push_back(copy); }
  bool IsEmpty() const { return copies_.empty(); }
  std::span<const MeshCopy> GetCopies() const { return copies_; }

  // Once all are added. Small things come first: they tend to stand in front of large ones, which
  // then need not be drawn where nobody sees them.
  void Join();
  std::span<const MeshBatch> GetBatches() const { return batches_; }
  std::span<const MeshInstance> GetInstances() const { return instances_; }

 private:
  std::vector<MeshCopy> copies_;
  std::vector<const MeshCopy*> order_;
  std::vector<MeshBatch> batches_;
  std::vector<MeshInstance> instances_;
};

}  // namespace engine
