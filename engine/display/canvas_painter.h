#pragma once

#include <glm/mat4x4.hpp>
#include <memory>
#include <vector>

#include "engine/display/shader_program.h"
#include "engine/display/texture_store.h"
#include "engine/fonts/text_layout.h"
#include "engine/fonts/ui_mesh.h"
#include "engine/pictures/material.h"
#include "engine/ui/canvas.h"

namespace engine {

// Draws canvases. Neighbours in the order of drawing that look alike are joined into one call.
class CanvasPainter {
 public:
  explicit CanvasPainter(TextureStore& textures);

  // The matrix leads from the world of the canvas to the view.
  void Draw(const Canvas& canvas, const glm::mat4& worldToView);
  // Triangles that belong to no canvas.
  void Draw(const UiMesh& mesh, const Ref<Material>& material, const Ref<Texture>& texture,
            const glm::mat4& meshToView);
  void Draw(const TextLayout& text, const TextPaint& paint, const glm::mat4& textToView);
  // Over the whole area; without a texture in the plain colour.
  void Draw(const Rectangle& area, const Colour& colour, const Ref<Texture>& texture,
            const glm::mat4& areaToView);

 private:
  enum class Stencil {
    // Only where all masks around are.
    Inside,
    // The same, and the shape becomes the next mask.
    Open,
    // The same shape is no mask any more.
    Close
  };

  // What has to be alike for two graphics to share a call.
  struct Look {
    Ref<Material> material;
    Ref<Texture> texture;
    Ref<Texture> alphaTexture;
    bool isClipped = false;
    Rectangle clip;
    int maskDepth = 0;
    Stencil stencil = Stencil::Inside;
    bool isSeen = true;

    bool operator==(const Look&) const = default;
  };
  struct Call {
    Look look;
    std::size_t firstIndex = 0;
    std::size_t indexCount = 0;
  };
  struct Program {
    explicit Program(const char* shade);
    ShaderProgram shader;
    GLint matrix;
    GLint clip;
    GLint colour;
    GLint outlineWidth;
    GLint outlineColour;
  };

  void Collect(const Canvas& canvas, const Transform& root);
  void Append(const CanvasItem& item, const glm::mat4& toRoot, const Look& look);
  void CloseMasks(int depth);
  void Submit(const glm::mat4& matrix);
  const Program& GetProgram(const Ref<Material>& material) const;

  TextureStore& textures_;
  Program plain_;
  Program text_;
  Program greyscale_;
  GlHandle layout_;
  GlHandle vertexBuffer_;
  GlHandle indexBuffer_;

  // Kept, so that a frame needs no new memory.
  std::vector<UiVertex> vertices_;
  std::vector<std::uint32_t> indices_;
  std::vector<Call> calls_;
  std::vector<Call> openMasks_;
};

}  // namespace engine
