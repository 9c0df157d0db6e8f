#pragma once

#include <span>

#include "engine/display/mesh_batches.h"
#include "engine/display/shadow_map.h"

namespace engine {

// The shadows that one camera sees. The shadows of moving things, such as spectators, are redrawn
// in every frame. Those of still things, such as buildings, are in a layer of their own. It is only
// redrawn when one of these things changes or the camera moves.
class SunShadows {
 public:
  explicit SunShadows(PictureQuality quality) : map_(quality) {}

  // For each frame, call Begin, then Add for everything whose shadow can be seen (see Shows), then
  // Draw.
  void Begin(const glm::vec3& sunDirection, const glm::vec3& centre, float radius);
  bool Shows(const MeshCopy& copy) const;
  void Add(MeshCopy copy, bool isStatic);
  // staticVersion comes from StaticObjects::GetVersion.
  void Draw(MeshStore& meshes, int staticVersion);

  const ShadowMap& GetMap() const { return map_; }
  // The things whose shadows are redrawn in every frame.
  std::span<const MeshCopy> GetMoving() const { return moving_.GetCopies(); }

 private:
  static void DrawLayer(MeshStore& meshes, MeshBatches& casters);

  ShadowMap map_;
  MeshBatches static_;
  MeshBatches moving_;
  // The result of StaticObjects::GetVersion when the static layer was last drawn, or -1 if the
  // layer must be redrawn.
  int drawnVersion_ = -1;
};

}  // namespace engine
