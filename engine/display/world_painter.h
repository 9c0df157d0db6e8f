#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/display/camera_view.h"
#include "engine/display/light_uniforms.h"
#include "engine/display/mesh_batches.h"
#include "engine/display/mesh_store.h"
#include "engine/display/shader_program.h"
#include "engine/display/static_layer.h"
#include "engine/display/static_objects.h"
#include "engine/display/sun_shadows.h"
#include "engine/display/texture_store.h"
#include "engine/display/transparent_triangles.h"
#include "engine/world/renderer.h"

namespace engine {

// Draws what one camera sees of the world. Solid things come first, with a single call for all
// copies of a mesh that have the same material. Transparent things follow, from back to front.
class WorldPainter {
 public:
  WorldPainter(TextureStore& textures, PictureQuality quality);

  // Collects what the camera sees and draws the shadow map. Call RenderTarget::Begin after this,
  // because this function changes the current target.
  //
  // If the camera's view fills the whole render target, pass the target's size as `staticLayerSize`
  // to cache everything that stands still (see StaticLayer).
  void Prepare(const Camera& camera, const CameraView& view,
               const std::optional<glm::ivec2>& staticLayerSize = std::nullopt);
  // Fills `picture` with the StaticLayer of the camera. Returns false and does nothing if the
  // camera has no such layer.
  bool ShowStaticLayer(RenderTarget& picture);
  void Draw(const CameraView& view);

  // Frees everything that was kept for destroyed meshes, cameras and texts. Call this once a frame.
  void FreeDestroyed();

 private:
  struct TransparentItem {
    // The order and distance of the sorting group, or of the renderer itself if it has no group.
    int groupOrder = 0;
    float groupDistance = 0;
    int sortingOrder = 0;
    float distance = 0;
    const Renderer* renderer = nullptr;
  };
  struct Program {
    // `shade` is the source of the fragment shader's function Shade. It is null for closed meshes,
    // which have a simpler fragment shader.
    Program(const std::string& defines, const char* shade);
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

  // A sphere around the visible part of the ground, which the shadow map must cover.
  struct VisibleGround {
    glm::vec3 centre{0};
    float radius = 0;
  };

  // Everything that is kept for a camera from one frame to the next.
  struct CameraCache {
    StaticObjects staticObjects;
    std::optional<SunShadows> shadows;
    std::optional<StaticLayer> layer;
  };

  // Returns null if the camera has moved since the last frame. The layer would then have to be
  // redrawn in every frame, which is slower than drawing without it.
  static StaticLayer* FindStaticLayer(CameraCache& cache, const CameraView& view,
                                      const glm::ivec2& size);
  SunShadows* BeginShadows(CameraCache& cache, const Camera& camera, const CameraView& view) const;
  void Collect(const Camera& camera, const CameraView& view);
  void AddSolid(const MeshRenderer& renderer, const CameraView& view);
  // Redraws `cameraLayer_` if anything in it has changed.
  void UpdateStaticLayer(const Camera& camera, const CameraView& view, const glm::ivec2& size);
  void DrawSolids(const MeshBatches& solids, const CameraView& view);
  void DrawTransparentItems(const CameraView& view);
  static VisibleGround GetVisibleGround(const Camera& camera, const CameraView& view);
  const Program& GetProgram(const MeshCopy& look) const;
  const Program& GetProgram(const TransparentTriangles::Run& run) const;
  void BeginProgram(const Program& program, const CameraView& view) const;
  void SetLook(const Program& program, const Ref<Material>& material, const Ref<Texture>& texture,
               const Ref<Texture>& alphaTexture);

  TextureStore& textures_;
  PictureQuality quality_;
  MeshStore meshes_;
  std::unordered_map<Ref<const Camera>, CameraCache> cameraCaches_;
  // `cameraObjects_`, `cameraShadows_` and `cameraLayer_` belong to the camera that is being drawn.
  StaticObjects* cameraObjects_ = nullptr;
  // Null if there are no shadows.
  SunShadows* cameraShadows_ = nullptr;
  // The cached image of everything that stands still; null if there is none.
  StaticLayer* cameraLayer_ = nullptr;
  // The shader programs. Most things have plain colours and use `closed_`, which draws only the
  // front faces, or `open_`, which draws both sides. `textured_` and `text_` read textures.
  Program closed_;
  Program open_;
  Program textured_;
  Program text_;

  // Kept between frames to avoid allocations.
  MeshBatches solids_;
  MeshBatches layerSolids_;
  std::vector<TransparentItem> transparentItems_;
  TransparentTriangles triangles_;
};

}  // namespace engine
