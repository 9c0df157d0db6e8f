#include "engine/display/mesh_batches.h"

#include <algorithm>
#include <tuple>

namespace engine {

namespace {

auto GetLook(const MeshCopy& copy) {
  return std::tuple(copy.material.Get(), copy.mesh.Get(), copy.detail, copy.canCullBackFaces);
}

}  // namespace

void MeshBatches::Join() {
  order_.clear();
  for (const MeshCopy& copy : copies_) {
    order_.push_back(&copy);
  }
  std::ranges::sort(order_, {}, [](const MeshCopy* copy) { return GetLook(*copy); });
  batches_.clear();
  instances_.clear();
  for (const MeshCopy* const copy : order_) {
    if (batches_.empty() || GetLook(*batches_.back().look) != GetLook(*copy)) {
      MeshBatch& newBatch = batches_.emplace_back();
      // All copies in a batch have the same look, so store any of them.
      newBatch.look = copy;
      newBatch.firstInstance = instances_.size();
    }
    MeshBatch& batch = batches_.back();
    batch.radius = std::max(batch.radius, copy->radius);
    ++batch.instanceCount;
    instances_.push_back(copy->instance);
  }
  // Draw small meshes first, because the parts of large ones that they hide needn't be shaded then.
  std::ranges::stable_sort(batches_, {}, &MeshBatch::radius);
}

}  // namespace engine
