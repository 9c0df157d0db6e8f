#pragma once

#include <unordered_map>

#include "engine/display/mesh_batches.h"
#include "engine/display/shadow_map.h"
#include "engine/world/renderer.h"

namespace engine {

// The shadows that one camera sees. Buildings and trees cast theirs into a layer that is drawn
// again only when one of them changes; walking fans are drawn in every frame.
class SunShadows {
 public:
  explicit SunShadows(PictureQuality quality) : map_(quality) {}

  // Between Begin and Draw come all things that may cast a shadow.
  void Begin(const glm::vec3& sunDirection, const glm::vec3& centre, float radius);
  void Add(const MeshRenderer& owner, const MeshCopy& copy);
  void Draw(MeshStore& meshes);

  const ShadowMap& GetMap() const { return map_; }

 private:
  struct Caster {
    MeshCopy copy;
    int meshVersion = 0;
    // Since it last moved.
    int stillFrames = 0;
    bool hasMoved = false;
    bool isInStillLayer = false;
    int lastFrame = 0;
  };

  static bool IsStill(const Caster& caster);
  void DrawLayer(MeshStore& meshes);

  ShadowMap map_;
  // By their owners, which are only compared.
  std::unordered_map<const MeshRenderer*, Caster> casters_;
  std::size_t casterCount_ = 0;
  int frame_ = 0;
  bool stillLayerIsOld_ = true;
  MeshBatches batches_;
};

}  // namespace engine
