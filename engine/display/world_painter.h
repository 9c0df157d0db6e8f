#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/display/camera_view.h"
#include "engine/display/light_uniforms.h"
#include "engine/display/mesh_batches.h"
#include "engine/display/mesh_store.h"
#include "engine/display/see_through_triangles.h"
#include "engine/display/shader_program.h"
#include "engine/display/still_layer.h"
#include "engine/display/still_things.h"
#include "engine/display/sun_shadows.h"
#include "engine/display/texture_store.h"
#include "engine/world/renderer.h"

namespace engine {

// Draws the things in the world that one camera sees: first the solid ones, all copies of a mesh
// with the same material in one call, then the see-through ones from the back to the front.
class WorldPainter {
 public:
  WorldPainter(TextureStore& textures, PictureQuality quality);

  // Collects what the camera sees, and draws its shadows. Before the camera's own picture begins,
  // since shadows are a picture of their own. So is what stands still, which is kept where a size
  // is given: that of the picture, all of which the camera must fill.
  void Prepare(const Camera& camera, const CameraView& view,
               const std::optional<glm::ivec2>& keptSize = std::nullopt);
  // Fills the camera's picture with what stands still; false where nothing is kept.
  bool ShowStillLayer(RenderTarget& picture);
  void Draw(const CameraView& view);

  // Once a frame.
  void ForgetDestroyed();

 private:
  struct SeeThrough {
    // Of the sorting group, or else its own.
    int groupOrder = 0;
    float groupDistance = 0;
    int sortingOrder = 0;
    float distance = 0;
    const Renderer* renderer = nullptr;
  };
  struct Program {
    Program(const std::string& features, const char* shade);
    ShaderProgram shader;
    GLint worldToClip;
    GLint worldToMap;
    GLint shadowPixel;
    GLint eye;
    GLint towardsSun;
    LightUniforms light;
    GLint materialColour;
    GLint lit;
    GLint jumps;
    GLint cutOff;
  };

  // What of the ground is in the view, as the ball that the shadows must cover.
  struct SeenPlace {
    glm::vec3 centre{0};
    float radius = 0;
  };

  // What one camera's pictures have in common.
  struct Memory {
    StillThings things;
    std::optional<SunShadows> shadows;
    std::optional<StillLayer> layer;
  };

  void Collect(const Camera& camera, const CameraView& view);
  void AddSolid(const MeshRenderer& renderer, const CameraView& view);
  void DrawSolids(const MeshBatches& solids, const CameraView& view);
  static SeenPlace GetSeenPlace(const Camera& camera, const CameraView& view);
  const Program& GetProgram(const MeshCopy& look) const;
  void BeginProgram(const Program& program, const CameraView& view) const;
  void SetLook(const Program& program, const Ref<Material>& material, const Ref<Texture>& texture,
               const Ref<Texture>& alphaTexture);

  TextureStore& textures_;
  PictureQuality quality_;
  MeshStore meshes_;
  std::unordered_map<Ref<const Camera>, Memory> memories_;
  // Of the camera that is being drawn.
  StillThings* shownThings_ = nullptr;
  // Empty when nothing casts any.
  SunShadows* shownShadows_ = nullptr;
  // Empty where nothing is kept.
  StillLayer* shownLayer_ = nullptr;
  // Most things have plain colours: the first draws their fronts, the second both sides. The others
  // look at pictures.
  Program closed_;
  Program open_;
  Program pictured_;
  Program text_;

  // Kept, so that a frame needs no new memory.
  MeshBatches solids_;
  MeshBatches layerSolids_;
  std::vector<SeeThrough> seeThrough_;
  SeeThroughTriangles triangles_;
};

}  // namespace engine
