#pragma once

#include <span>

#include "engine/display/mesh_batches.h"
#include "engine/display/shadow_map.h"

namespace engine {

// The shadows that one camera sees. Buildings and trees cast theirs into a layer that is drawn
// again only when one of them changes; walking fans are drawn in every frame.
class SunShadows {
 public:
  explicit SunShadows(PictureQuality quality) : map_(quality) {}

  // Between Begin and Draw come all things whose shadows can be seen.
  void Begin(const glm::vec3& sunDirection, const glm::vec3& centre, float radius);
  bool Shows(const MeshCopy& copy) const;
  void Add(MeshCopy copy, bool isStill);
  // The version is that of the still things.
  void Draw(MeshStore& meshes, int stillVersion);

  const ShadowMap& GetMap() const { return map_; }
  // What casts its shadow anew in every frame.
  std::span<const MeshCopy> GetMoving() const { return moving_.GetCopies(); }

 private:
  static void DrawLayer(MeshStore& meshes, MeshBatches& casters);

  ShadowMap map_;
  MeshBatches still_;
  MeshBatches moving_;
  // Of the things in the layer; -1 while it does not hold.
  int drawnVersion_ = -1;
};

}  // namespace engine
