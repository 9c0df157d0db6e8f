#include "engine/display/canvas_painter.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <span>
#include <string>

#include "engine/base/services.h"
#include "engine/display/shading.h"
#include "engine/fonts/glyph_atlas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/rect_mask.h"

namespace engine {

namespace {

constexpr const char* vertexShader = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 vertexColour;
layout(location = 2) in vec2 vertexUv;
uniform mat4 matrix;
uniform vec4 clip;
out vec4 colour;
out vec2 uv;
void main() {
  colour = vertexColour;
  uv = vertexUv;
  gl_Position = matrix * vec4(position, 1);
  gl_ClipDistance[0] = position.x - clip.x;
  gl_ClipDistance[1] = position.y - clip.y;
  gl_ClipDistance[2] = clip.z - position.x;
  gl_ClipDistance[3] = clip.w - position.y;
}
)";

constexpr const char* fragmentShaderHead = R"(
in vec4 colour;
in vec2 uv;
uniform sampler2D picture;
uniform sampler2D alphaPicture;
uniform vec4 materialColour;
uniform float outlineWidth;
uniform vec4 outlineColour;
out vec4 result;
vec4 GetPixel() {
  return ReadPicture(picture, alphaPicture, uv) * colour * materialColour;
}
)";

// Discards transparent pixels, so that they don't become part of a mask.
constexpr const char* fragmentShaderEnd = R"(
void main() {
  result = Shade();
  if (result.a <= 0.001) {
    discard;
  }
}
)";

constexpr const char* shadePlain = R"(
vec4 Shade() {
  vec4 pixel = texture(picture, uv);
  return vec4(pixel.rgb / max(pixel.a, 0.002), pixel.a) * colour * materialColour;
}
)";

constexpr const char* shadeWithAlpha = "vec4 Shade() { return GetPixel(); }";

constexpr const char* shadeGreyscale = R"(
vec4 Shade() {
  vec4 pixel = GetPixel();
  return vec4(vec3(dot(pixel.rgb, vec3(0.299, 0.587, 0.114))), pixel.a);
}
)";

constexpr const char* shadeText = R"(
vec4 Shade() {
  return ShadeText(picture, uv, colour * materialColour, outlineWidth, outlineColour);
}
)";

// The texture units that the shaders' samplers read.
constexpr int canvasPictureUnit = 0;
constexpr int canvasAlphaUnit = 1;

constexpr Rectangle unlimitedArea{-1e9f, -1e9f, 2e9f, 2e9f};

// Tints the vertices with a vertical gradient. This needs no shader of its own, because the
// graphics card interpolates colours between vertices anyway.
void ColourByGradient(const Material& material, const glm::vec2& elementPosition,
                      const UiMesh& mesh, std::span<UiVertex> vertices) {
  // The x, y, width and height of the gradient.
  const glm::vec4 rectangle = material.GetVector("_Rectangle");
  const float gradientBottom = rectangle.y;
  const float gradientHeight = rectangle.w;
  const Colour top = material.GetColour();
  const Colour bottom = material.GetColour("_SecondaryColor");
  for (std::size_t index = 0; index < mesh.vertices.size(); ++index) {
    const float y = mesh.vertices[index].position.y + elementPosition.y;
    // 0 at the bottom of the gradient, 1 at its top.
    const float level = gradientHeight > 0 ? (y - gradientBottom) / gradientHeight : 1;
    const Colour tint = Lerp(bottom, top, level);
    const Colour own = FromBytes(vertices[index].colour);
    vertices[index].colour = ToBytes(
        {own.red * tint.red, own.green * tint.green, own.blue * tint.blue, own.alpha * tint.alpha});
  }
}

// Returns the area that the triangles cover on the canvas. If they are tilted out of the canvas's
// plane, returns an unlimited area, because the real one depends on the perspective.
Rectangle GetBounds(std::span<const UiVertex> vertices) {
  constexpr float flatTolerance = 0.01f;
  glm::vec2 min = unlimitedArea.Max();
  glm::vec2 max = unlimitedArea.Min();
  for (const UiVertex& vertex : vertices) {
    if (std::abs(vertex.position.z) > flatTolerance) {
      return unlimitedArea;
    }
    min = glm::min(min, glm::vec2(vertex.position));
    max = glm::max(max, glm::vec2(vertex.position));
  }
  return Rectangle::FromCorners(min, max);
}

// Whether a graphic's triangles show anything. Hidden buttons are often scaled to zero, and many
// areas that only react to touches are transparent.
bool IsVisible(std::span<const UiVertex> vertices, const Rectangle& bounds) {
  return bounds.width > 0 && bounds.height > 0 &&
         std::ranges::any_of(vertices,
                             [](const UiVertex& vertex) { return vertex.colour.alpha > 0; });
}

bool HasGradient(const Ref<Material>& material) {
  return material && material->GetShader() == "gradient";
}

// Returns what drawing does to the stencil buffer, which holds the number of masks around each
// pixel.
GLenum GetStencilOperation(CanvasDrawCalls::Stencil stencil) {
  switch (stencil) {
    case CanvasDrawCalls::Stencil::Open:
      return GL_INCR;
    case CanvasDrawCalls::Stencil::Close:
      return GL_DECR;
    case CanvasDrawCalls::Stencil::Inside:
      break;
  }
  return GL_KEEP;
}

}  // namespace

bool IsDrawn(const CanvasItem& item) {
  const Graphic& graphic = *item.graphic;
  return !graphic.GetMesh().indices.empty() &&
         (item.opensMask || graphic.GetAlpha() * item.groupAlpha > 0);
}

CanvasPainter::Program::Program(const char* shade)
    : shader(vertexShader, std::string(pictureShading) + fragmentShaderHead + textShading + shade +
                               fragmentShaderEnd),
      matrix(shader.Find("matrix")),
      clip(shader.Find("clip")),
      colour(shader.Find("materialColour")),
      outlineWidth(shader.Find("outlineWidth")),
      outlineColour(shader.Find("outlineColour")) {
  shader.Use();
  SetUniform(shader.Find("picture"), canvasPictureUnit);
  SetUniform(shader.Find("alphaPicture"), canvasAlphaUnit);
}

CanvasPainter::CanvasPainter(TextureStore& textures)
    : textures_(textures),
      plain_(shadePlain),
      withAlpha_(shadeWithAlpha),
      text_(shadeText),
      greyscale_(shadeGreyscale),
      vertexArray_(GlHandle::MakeVertexArray()),
      vertexBuffer_(GlHandle::MakeBuffer()),
      indexBuffer_(GlHandle::MakeBuffer()) {
  glBindVertexArray(vertexArray_.Get());
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Get());
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_.Get());
  // `location` is the attribute's number in the vertex shader. `normalises` tells whether to turn
  // bytes into numbers from 0 to 1.
  const auto addAttribute = [](GLuint location, GLint count, GLenum type, GLboolean normalises,
                               std::size_t offset) {
    glEnableVertexAttribArray(location);
    glVertexAttribPointer(location, count, type, normalises, sizeof(UiVertex),
                          reinterpret_cast<const void*>(offset));
  };
  addAttribute(0, 3, GL_FLOAT, GL_FALSE, offsetof(UiVertex, position));
  addAttribute(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(UiVertex, colour));
  addAttribute(2, 2, GL_FLOAT, GL_FALSE, offsetof(UiVertex, uv));
}

void CanvasPainter::Draw(const Canvas& canvas, const glm::mat4& worldToClip) {
  const Ref<Transform> root = canvas.GetRootCanvas()->GetTransform();
  Collect(canvas, *root);
  if (!calls_.GetCalls().empty()) {
    Submit(worldToClip * root->GetLocalToWorld());
  }
}

void CanvasPainter::Draw(const UiMesh& mesh, const Ref<Material>& material,
                         const Ref<Texture>& texture, const glm::mat4& meshToClip) {
  constexpr std::uint32_t firstVertex = 0;
  vertices_ = mesh.vertices;
  calls_.Clear();
  Look look;
  look.material = material;
  look.texture = texture;
  calls_.Add(look, unlimitedArea, mesh.indices, firstVertex);
  calls_.Arrange();
  Submit(meshToClip);
}

void CanvasPainter::Draw(const TextLayout& text, const TextPaint& paint,
                         const glm::mat4& textToClip) {
  UiMesh mesh;
  text.AddTo(mesh, paint);
  const GlyphAtlas& glyphs = GetService<GlyphAtlas>();
  Draw(mesh, glyphs.GetMaterial(), glyphs.GetTexture(), textToClip);
}

void CanvasPainter::Draw(const Rectangle& area, const Colour& colour, const Ref<Texture>& texture,
                         const glm::mat4& areaToClip) {
  UiMesh mesh;
  mesh.AddQuad(area.Min(), area.Max(), ToBytes(colour), {0, 0}, {1, 1});
  Draw(mesh, nullptr, texture, areaToClip);
}

void CanvasPainter::Collect(const Canvas& canvas, const Transform& root) {
  vertices_.clear();
  calls_.Clear();
  const glm::mat4 worldToRoot = glm::inverse(root.GetLocalToWorld());
  // The last clip and its rectangle, which needn't be calculated again for each item: successive
  // items usually have the same clip.
  const RectMask* clip = nullptr;
  Rectangle clipRectangle;
  for (const CanvasItem& item : canvas.GetItems()) {
    // Close the masks that don't contain this item.
    calls_.CloseMasks(item.maskDepth);
    if (!IsDrawn(item)) {
      continue;
    }
    const Graphic& graphic = *item.graphic;
    Look look;
    look.maskDepth = item.maskDepth;
    look.stencil = item.opensMask ? Stencil::Open : Stencil::Inside;
    look.isSeen = item.showsMaskGraphic;
    if (item.clip != nullptr) {
      if (item.clip != clip) {
        clip = item.clip;
        clipRectangle = clip->GetClipRectangle();
      }
      if (clipRectangle.width <= 0 || clipRectangle.height <= 0) {
        continue;
      }
      look.isClipped = true;
      look.clip = clipRectangle;
    }
    // Leave out a gradient's material, because ColourByGradient tints the vertices instead. The
    // graphic can then share a draw call with plain graphics.
    look.material =
        HasGradient(graphic.GetRenderedMaterial()) ? nullptr : graphic.GetRenderedMaterial();
    look.texture = graphic.GetRenderedTexture();
    look.alphaTexture = graphic.GetAlphaTexture();
    Append(item, worldToRoot * graphic.GetTransform()->GetLocalToWorld(), look);
  }
  constexpr int allMasks = 0;
  calls_.CloseMasks(allMasks);
  calls_.Arrange();
}

void CanvasPainter::Append(const CanvasItem& item, const glm::mat4& toRoot, const Look& look) {
  const Graphic& graphic = *item.graphic;
  const UiMesh& mesh = graphic.GetMesh();
  const std::size_t firstVertex = vertices_.size();
  const float alpha = std::clamp(graphic.GetAlpha() * item.groupAlpha, 0.0f, 1.0f);
  for (const UiVertex& vertex : mesh.vertices) {
    UiVertex& copy = vertices_.emplace_back(vertex);
    copy.position = glm::vec3(toRoot * glm::vec4(vertex.position, 1));
    copy.colour.alpha = static_cast<std::uint8_t>(float(vertex.colour.alpha) * alpha + 0.5f);
  }
  const std::span<UiVertex> added = std::span(vertices_).subspan(firstVertex);
  if (HasGradient(graphic.GetRenderedMaterial())) {
    const Ref<RectTransform> element = graphic.GetRectTransform();
    ColourByGradient(*graphic.GetRenderedMaterial(),
                     element ? element->GetAnchoredPosition() : glm::vec2(0), mesh, added);
  }
  const Rectangle bounds = GetBounds(added);
  // An invisible mask is still needed, because it hides everything outside it.
  if (!item.opensMask && !IsVisible(added, bounds)) {
    vertices_.resize(firstVertex);
    return;
  }
  calls_.Add(look, bounds, mesh.indices, static_cast<std::uint32_t>(firstVertex));
}

const CanvasPainter::Program& CanvasPainter::GetProgram(const Look& look) const {
  if (look.material && look.material->GetShader() == "text") {
    return text_;
  }
  if (look.material && look.material->GetShader() == "greyscale") {
    return greyscale_;
  }
  return look.alphaTexture ? withAlpha_ : plain_;
}

void CanvasPainter::Submit(const glm::mat4& matrix) {
  glBindVertexArray(vertexArray_.Get());
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Get());
  // Allocate new storage each time, so that the driver needn't wait until the previous frame is
  // finished.
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices_.size() * sizeof(UiVertex)), vertices_.data(),
               GL_STREAM_DRAW);
  const std::span<const std::uint32_t> indices = calls_.GetIndices();
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(std::uint32_t)),
               indices.data(), GL_STREAM_DRAW);
  glEnable(GL_BLEND);
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDisable(GL_CULL_FACE);
  glDepthMask(GL_FALSE);
  glEnable(GL_STENCIL_TEST);
  for (int side = 0; side < 4; ++side) {
    glEnable(GL_CLIP_DISTANCE0 + static_cast<GLenum>(side));
  }

  // Prepare all textures before the first is bound, so that they are decoded in parallel.
  for (const Call& call : calls_.GetCalls()) {
    textures_.Prepare(call.look.texture);
    textures_.Prepare(call.look.alphaTexture);
  }
  for (const Call& call : calls_.GetCalls()) {
    DrawCall(call, matrix);
  }

  // Blending can stay on, because everything that draws colours sets it first.
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glDepthMask(GL_TRUE);
  glDisable(GL_STENCIL_TEST);
  for (int side = 0; side < 4; ++side) {
    glDisable(GL_CLIP_DISTANCE0 + static_cast<GLenum>(side));
  }
}

void CanvasPainter::DrawCall(const Call& call, const glm::mat4& matrix) {
  const Look& look = call.look;
  const Program& program = GetProgram(look);
  program.shader.Use();
  SetUniform(program.matrix, matrix);
  const Rectangle& clip = look.isClipped ? look.clip : unlimitedArea;
  SetUniform(program.clip, glm::vec4(clip.Min(), clip.Max()));
  SetUniform(program.colour, look.material ? look.material->GetVector("_Color") : glm::vec4(1));
  if (&program == &text_) {
    SetUniform(program.outlineWidth, look.material->GetFloat("_OutlineWidth"));
    const glm::vec4 defaultColour(0, 0, 0, 1);
    SetUniform(program.outlineColour, look.material->HasValue("_OutlineColor")
                                          ? look.material->GetVector("_OutlineColor")
                                          : defaultColour);
  }
  textures_.Bind(canvasPictureUnit, look.texture);
  textures_.Bind(canvasAlphaUnit, look.alphaTexture);
  const GLboolean seen = look.isSeen ? GL_TRUE : GL_FALSE;
  glColorMask(seen, seen, seen, seen);
  // Draw only inside all masks around the graphic. When a mask is closed, the pixels still lie
  // inside the mask itself, too.
  const int masks = look.maskDepth + (look.stencil == Stencil::Close ? 1 : 0);
  glStencilFunc(GL_EQUAL, masks, 0xff);
  glStencilOp(GL_KEEP, GL_KEEP, GetStencilOperation(look.stencil));
  glDrawElements(GL_TRIANGLES, GLsizei(call.indexCount), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(call.firstIndex * sizeof(std::uint32_t)));
}

}  // namespace engine
