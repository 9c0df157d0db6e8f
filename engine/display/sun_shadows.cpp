#include "engine/display/sun_shadows.h"

namespace engine {

void SunShadows::Begin(const glm::vec3& sunDirection, const glm::vec3& centre, float radius) {
  ++frame_;
  casterCount_ = 0;
  stillLayerIsOld_ |= map_.Cover(sunDirection, centre, radius);
}

void SunShadows::Add(const MeshRenderer& owner, const MeshCopy& copy) {
  // A small fan's body and head are shadow enough.
  constexpr float smallestPixels = 5;
  if (copy.radius < smallestPixels * map_.GetPixelSize() ||
      !map_.IsReachedFrom(copy.centre, copy.radius)) {
    return;
  }
  const auto [entry, isNew] = casters_.try_emplace(&owner);
  Caster& caster = entry->second;
  ++casterCount_;
  caster.lastFrame = frame_;
  if (!isNew && caster.copy.instance.toWorld == copy.instance.toWorld &&
      caster.copy.mesh == copy.mesh && caster.meshVersion == copy.mesh->GetVersion()) {
    ++caster.stillFrames;
    return;
  }
  stillLayerIsOld_ |= caster.isInStillLayer;
  caster.isInStillLayer = false;
  caster.hasMoved = !isNew;
  caster.stillFrames = 0;
  caster.meshVersion = copy.mesh->GetVersion();
  caster.copy = copy;
  // All shadows look alike.
  caster.copy.detail = MeshDetail::Coarse;
  caster.copy.material = nullptr;
  caster.copy.closed = false;
}

bool SunShadows::IsStill(const Caster& caster) {
  // What has moved before will probably do so again.
  return caster.stillFrames >= (caster.hasMoved ? 600 : 2);
}

void SunShadows::Draw(MeshStore& meshes) {
  if (casterCount_ < casters_.size()) {
    std::erase_if(casters_, [this](const auto& entry) {
      const bool isGone = entry.second.lastFrame != frame_;
      stillLayerIsOld_ |= isGone && entry.second.isInStillLayer;
      return isGone;
    });
  }
  for (const auto& [owner, caster] : casters_) {
    stillLayerIsOld_ |= IsStill(caster) && !caster.isInStillLayer;
  }
  if (stillLayerIsOld_) {
    stillLayerIsOld_ = false;
    batches_.Clear();
    for (auto& [owner, caster] : casters_) {
      caster.isInStillLayer = IsStill(caster);
      if (caster.isInStillLayer) {
        batches_.Add(caster.copy);
      }
    }
    map_.BeginStillLayer();
    DrawLayer(meshes);
  }
  batches_.Clear();
  for (const auto& [owner, caster] : casters_) {
    if (!caster.isInStillLayer) {
      batches_.Add(caster.copy);
    }
  }
  map_.BeginMovingLayer();
  DrawLayer(meshes);
  map_.End();
}

void SunShadows::DrawLayer(MeshStore& meshes) {
  if (batches_.IsEmpty()) {
    return;
  }
  batches_.Join();
  meshes.SetInstances(batches_.GetInstances());
  for (const MeshBatch& batch : batches_.GetBatches()) {
    meshes.Draw(batch.look->mesh, batch.look->detail, batch.firstInstance, batch.instanceCount);
  }
}

}  // namespace engine
