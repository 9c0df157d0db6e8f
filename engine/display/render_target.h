#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "engine/display/gl_handle.h"
#include "engine/display/picture_copier.h"
#include "engine/display/picture_quality.h"
#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"

namespace engine {

// An offscreen framebuffer to draw into. Windows, screenshots and textures get copies of it, so
// that all of them show the same pixels. Only PictureQuality::Fine has antialiasing.
class RenderTarget {
 public:
  explicit RenderTarget(PictureQuality quality) : quality_(quality) {}

  // Makes all drawing go to this target. Keeps its old contents, unless the size changes.
  void Begin(const glm::ivec2& size);

  // Copies the lower left part of the source into `area` of this target, stretched to fit.
  // `sourceSize` is the size of that part. Doesn't work with antialiased targets.
  void Stretch(const RenderTarget& source, const glm::ivec2& sourceSize, const Rectangle& area);
  // Like Stretch, but copies depths instead of colours, and only inside `part`, because copying
  // depths takes much longer. This target must be the current one (see Begin).
  void StretchDepths(const RenderTarget& source, const glm::ivec2& sourceSize,
                     const Rectangle& area, const Rectangle& part);

  // Copies all colours and depths from a target of the same size. Neither target may be
  // antialiased.
  void Copy(const RenderTarget& source);
  // Binds the depths as a texture for shaders. The target must not be antialiased.
  void BindDepths(GLenum unit) const;

  // Returns the pixels row by row, starting at the bottom.
  std::vector<ByteColour> ReadPixels();
  // Copies the colours to the window, stretched to fill it.
  void CopyToWindow(const glm::ivec2& windowSize);

 private:
  void Create(const glm::ivec2& size);
  void CreateAntialiased(const glm::ivec2& size, int samples);
  void CreateWithoutAntialiasing(const glm::ivec2& size);
  // Returns a framebuffer with one sample for each pixel. With antialiasing, merges the samples
  // first.
  GLuint Resolve() const;

  PictureQuality quality_;
  glm::ivec2 size_{0};
  GlHandle drawn_;
  GlHandle drawnColour_;
  GlHandle drawnDepth_;
  // Only used without antialiasing. `copier_` is slow if a framebuffer has a depth buffer, so
  // `colours_` is a second framebuffer with drawnColour_ only.
  GlHandle colours_;
  std::optional<PictureCopier> copier_;
  // The framebuffer into which Resolve merges the samples. Only used with antialiasing.
  GlHandle finished_;
  GlHandle finishedColour_;
};

}  // namespace engine
