#include "engine/display/sun_shadows.h"

namespace engine {

void SunShadows::Begin(const glm::vec3& sunDirection, const glm::vec3& centre, float radius) {
  if (map_.Cover(sunDirection, centre, radius)) {
    drawnVersion_ = -1;
  }
  static_.Clear();
  moving_.Clear();
}

bool SunShadows::Shows(const MeshCopy& copy) const {
  // The minimum radius of things that cast a shadow, in pixels of the shadow map. For example, only
  // the body and the head of a distant spectator cast one.
  constexpr float minPixels = 5;
  return copy.castsShadow && copy.radius >= minPixels * map_.GetPixelSize() &&
         map_.CanBeShadedBy(copy.centre, copy.radius);
}

void SunShadows::Add(MeshCopy copy, bool isStatic) {
  // Shadows need no details or materials. Without them, more things can be drawn in one call.
  copy.detail = MeshDetail::Coarse;
  copy.material = nullptr;
  copy.canCullBackFaces = false;
  (isStatic ? static_ : moving_).Add(copy);
}

void SunShadows::Draw(MeshStore& meshes, int staticVersion) {
  if (drawnVersion_ != staticVersion) {
    drawnVersion_ = staticVersion;
    map_.BeginStaticLayer();
    DrawLayer(meshes, static_);
  }
  map_.BeginMovingLayer();
  DrawLayer(meshes, moving_);
  map_.End();
}

void SunShadows::DrawLayer(MeshStore& meshes, MeshBatches& casters) {
  if (casters.IsEmpty()) {
    return;
  }
  casters.Join();
  meshes.SetInstances(casters.GetInstances());
  for (const MeshBatch& batch : casters.GetBatches()) {
    meshes.Draw(batch.look->mesh, batch.look->detail, batch.firstInstance, batch.instanceCount);
  }
}

}  // namespace engine
