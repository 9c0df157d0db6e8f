#pragma once

#include <unordered_map>
#include <vector>

#include "engine/display/camera_view.h"
#include "engine/display/mesh_store.h"
#include "engine/display/shader_program.h"
#include "engine/display/shadow_map.h"
#include "engine/display/texture_store.h"
#include "engine/ui/text_layout.h"
#include "engine/ui/ui_mesh.h"
#include "engine/world/particle_system.h"
#include "engine/world/renderer.h"

namespace engine {

// Draws the things in the world that one camera sees: first the solid ones, all copies of a mesh
// with the same material in one call, then the see-through ones from the back to the front.
class WorldPainter {
 public:
  explicit WorldPainter(TextureStore& textures);

  // Collects what the camera sees, and draws its shadows. Before the camera's own picture begins,
  // since shadows are a picture of their own.
  void Prepare(const Camera& camera, const CameraView& view);
  void Draw(const CameraView& view);

  // Once a frame.
  void ForgetDestroyed();

 private:
  struct Solid {
    Ref<Mesh> mesh;
    Ref<Material> material;
    MeshInstance instance;
  };
  struct SeeThrough {
    // Of the sorting group, or else its own.
    int groupOrder = 0;
    float groupDistance = 0;
    int sortingOrder = 0;
    float distance = 0;
    const Renderer* renderer = nullptr;
  };
  // See-through triangles that look alike.
  struct Run {
    Ref<Material> material;
    Ref<Texture> texture;
    Ref<Texture> alphaTexture;
    std::size_t firstIndex = 0;
    std::size_t indexCount = 0;
  };
  struct Program {
    explicit Program(const char* shade);
    ShaderProgram shader;
    GLint worldToClip;
    GLint worldToMap;
    GLint eye;
    GLint towardsSun;
    GLint sunColour;
    GLint ambient;
    GLint materialColour;
    GLint lit;
    GLint cutOff;
  };

  void Collect(const Camera& camera, const CameraView& view);
  void DrawShadows(const CameraView& view);
  // Calls the function for the first of the solids of each look, with their number.
  template <typename Function>
  void ForEachBatch(const Function& draw) const;
  void BeginProgram(const Program& program, const CameraView& view) const;
  void SetLook(const Program& program, const Ref<Material>& material, const Ref<Texture>& texture,
               const Ref<Texture>& alphaTexture);

  // Adds triangles that follow in this look, and returns the vertices' first index.
  std::uint32_t BeginRun(const Ref<Material>& material, const Ref<Texture>& texture,
                         const Ref<Texture>& alphaTexture);
  void Add(const MeshRenderer& renderer);
  void Add(const SpriteRenderer& renderer);
  void Add(const TextRenderer& renderer);
  void Add(const ParticleSystem& system, const CameraView& view);
  // The corner and the sides of a rectangle, with minimum and maximum u and v.
  void AddRectangle(const glm::vec3& corner, const glm::vec3& across, const glm::vec3& up,
                    const glm::vec4& uv, const Colour& colour);
  const Ref<Texture>& GetSoftDot();

  TextureStore& textures_;
  MeshStore meshes_;
  ShadowMap shadows_;
  Program plain_;
  Program text_;
  Ref<Texture> softDot_;

  // Shaped once; the texts themselves hardly change.
  std::unordered_map<Ref<const TextRenderer>, TextLayout> texts_;
  UiMesh textMesh_;

  // Kept, so that a frame needs no new memory.
  std::vector<Solid> solids_;
  std::vector<MeshInstance> instances_;
  std::vector<SeeThrough> seeThrough_;
  std::vector<MeshVertex> vertices_;
  std::vector<std::uint32_t> indices_;
  std::vector<Run> runs_;
};

}  // namespace engine
