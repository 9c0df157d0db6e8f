#pragma once

#include <vector>

#include "engine/display/camera_view.h"
#include "engine/display/mesh_store.h"
#include "engine/display/see_through_triangles.h"
#include "engine/display/shader_program.h"
#include "engine/display/shadow_map.h"
#include "engine/display/texture_store.h"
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

  TextureStore& textures_;
  MeshStore meshes_;
  ShadowMap shadows_;
  Program plain_;
  Program text_;

  // Kept, so that a frame needs no new memory.
  std::vector<Solid> solids_;
  std::vector<MeshInstance> instances_;
  std::vector<SeeThrough> seeThrough_;
  SeeThroughTriangles triangles_;
};

}  // namespace engine
