#pragma once

#include <cstddef>
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/display/camera_view.h"
#include "engine/display/mesh_store.h"
#include "engine/world/particle_system.h"
#include "engine/world/renderer.h"
#include "engine/world/text_mesh.h"
#include "engine/world/trail_renderer.h"

namespace engine {

// The triangles of all transparent things that a camera sees, in world space and in drawing order.
// Successive things with the same look form a run, which is drawn in a single call.
class TransparentTriangles {
 public:
  struct Run {
    Ref<Material> material;
    Ref<Texture> texture;
    Ref<Texture> alphaTexture;
    std::size_t firstIndex = 0;
    std::size_t indexCount = 0;
  };

  void Clear();
  // Adds everything that the renderer draws. Particles and trails are turned towards the camera.
  void Add(const Renderer& renderer, const CameraView& view);

  const std::vector<MeshVertex>& GetVertices() const { return vertices_; }
  const std::vector<std::uint32_t>& GetIndices() const { return indices_; }
  const std::vector<Run>& GetRuns() const { return runs_; }

  // Frees the cached meshes of destroyed texts. Call this once a frame.
  void FreeDestroyed();

 private:
  // Starts a new run (draw call) unless the last one has the same material and textures. Returns
  // the index that the next vertex will have.
  std::uint32_t BeginRun(const Ref<Material>& material, const Ref<Texture>& texture,
                         const Ref<Texture>& alphaTexture);
  void Add(const MeshRenderer& renderer);
  void Add(const SpriteRenderer& renderer);
  void Add(const TextRenderer& renderer);
  void Add(const ParticleSystem& system, const CameraView& view);
  void Add(const TrailRenderer& trail, const CameraView& view);
  // Adds a rectangle, given by one corner and the two sides that start there. `uv` holds the
  // minimum u and v, then the maximum u and v.
  void AddRectangle(const glm::vec3& corner, const glm::vec3& across, const glm::vec3& up,
                    const glm::vec4& uv, const Colour& colour);
  // Returns a white dot that fades out towards its edge, for particles without a sprite.
  const Ref<Texture>& GetSoftDot();

  // Kept between frames to avoid allocations.
  std::vector<MeshVertex> vertices_;
  std::vector<std::uint32_t> indices_;
  std::vector<Run> runs_;

  // Cached, because texts rarely change.
  std::unordered_map<Ref<const TextRenderer>, TextMesh> texts_;
  Ref<Texture> softDot_;
};

}  // namespace engine
