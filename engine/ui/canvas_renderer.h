#pragma once

#include "engine/fonts/ui_mesh.h"
#include "engine/pictures/material.h"
#include "engine/pictures/texture.h"
#include "engine/scene/component.h"

namespace engine {

// The base of every graphic. Holds the mesh, the material and the textures to draw.
class CanvasRenderer : public Component {
 public:
  static void Describe(TypeBuilder<CanvasRenderer>& type);

  // The graphic's own alpha. It is multiplied with the alpha of the mesh's colours and of the
  // canvas groups above. Values outside of 0..1 are not clamped.
  float GetAlpha() const { return alpha_; }
  void SetAlpha(float alpha) { alpha_ = alpha; }

  const UiMesh& GetMesh() const { return mesh_; }
  // Increases whenever the mesh is rebuilt.
  int GetMeshVersion() const { return meshVersion_; }
  // If there is no material, the graphic is drawn with its texture and vertex colours only.
  const Ref<Material>& GetRenderedMaterial() const { return renderedMaterial_; }
  const Ref<Texture>& GetRenderedTexture() const { return renderedTexture_; }
  const Ref<Texture>& GetAlphaTexture() const { return alphaTexture_; }
  void SetAlphaTexture(const Ref<Texture>& texture) { alphaTexture_ = texture; }

 protected:
  UiMesh mesh_;
  int meshVersion_ = 0;
  Ref<Material> renderedMaterial_;
  Ref<Texture> renderedTexture_;

 private:
  Ref<Texture> alphaTexture_;
  float alpha_ = 1;
};

}  // namespace engine
