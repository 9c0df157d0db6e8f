#pragma once

#include <glm/mat4x4.hpp>
#include <vector>

#include "engine/display/canvas_draw_calls.h"
#include "engine/display/shader_program.h"
#include "engine/display/texture_store.h"
#include "engine/fonts/text_layout.h"
#include "engine/fonts/ui_mesh.h"
#include "engine/ui/canvas.h"

namespace engine {

// Whether drawing the item has any effect. A transparent mask also counts, because it hides
// everything outside it.
bool IsDrawn(const CanvasItem& item);

class CanvasPainter {
 public:
  explicit CanvasPainter(TextureStore& textures);

  // Draws a canvas. The matrix converts from world space to clip space.
  void Draw(const Canvas& canvas, const glm::mat4& worldToClip);
  // Draws triangles that belong to no canvas.
  void Draw(const UiMesh& mesh, const Ref<Material>& material, const Ref<Texture>& texture,
            const glm::mat4& meshToClip);
  void Draw(const TextLayout& text, const TextPaint& paint, const glm::mat4& textToClip);
  // Fills the area with the tinted texture, or with the plain colour if there is no texture.
  void Draw(const Rectangle& area, const Colour& colour, const Ref<Texture>& texture,
            const glm::mat4& areaToClip);

 private:
  using Look = CanvasDrawCalls::Look;
  using Stencil = CanvasDrawCalls::Stencil;
  using Call = CanvasDrawCalls::Call;

  struct Program {
    // `shade` is the source of the fragment shader's function Shade.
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
  // Draws everything that has been added to `calls_`. The matrix converts from the positions in
  // `vertices_` to clip space.
  void Submit(const glm::mat4& matrix);
  void DrawCall(const Call& call, const glm::mat4& matrix);
  const Program& GetProgram(const Look& look) const;

  TextureStore& textures_;
  Program plain_;
  // For textures whose alpha channel is a separate texture.
  Program withAlpha_;
  Program text_;
  Program greyscale_;
  GlHandle vertexArray_;
  GlHandle vertexBuffer_;
  GlHandle indexBuffer_;

  // Kept between frames to avoid allocations.
  std::vector<UiVertex> vertices_;
  CanvasDrawCalls calls_;
};

}  // namespace engine
