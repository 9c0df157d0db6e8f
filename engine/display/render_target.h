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

// What is drawn into: an own picture with smooth edges, so that a window, a file and a texture get
// the same pixels.
class RenderTarget {
 public:
  explicit RenderTarget(PictureQuality quality) : quality_(quality) {}

  // Makes it the target of all drawing, in the given size. The old picture stays until it is
  // cleared, but for a new size.
  void Begin(const glm::ivec2& size);

  // Stretches the lower left corner of another picture over the area. Neither may have smooth
  // edges.
  void Stretch(const RenderTarget& source, const glm::ivec2& sourceSize, const Rectangle& area);
  // The same for the depths, which takes much longer: only those in this part of the picture.
  void StretchDepths(const RenderTarget& source, const glm::ivec2& sourceSize,
                     const Rectangle& area, const Rectangle& part);

  // The whole of a picture of the same size, with its depths. Neither may have smooth edges.
  void Copy(const RenderTarget& source);
  // For shaders that read them. It may not have smooth edges.
  void BindDepths(GLenum unit) const;

  // Row by row from the bottom.
  std::vector<ByteColour> ReadPixels();
  // Over the whole window, whatever its size.
  void CopyToWindow(const glm::ivec2& windowSize);

 private:
  void Create(const glm::ivec2& size);
  // Joins the samples of each pixel, and returns the frame that holds the result.
  GLuint Resolve() const;

  PictureQuality quality_;
  glm::ivec2 size_{0};
  GlHandle drawn_;
  GlHandle drawnColour_;
  GlHandle drawnDepth_;
  // Only where pixels have no samples to join: the same picture without its depths, and the quick
  // way from one to another.
  GlHandle colours_;
  std::optional<PictureCopier> copier_;
  // Empty where pixels have no samples to join.
  GlHandle finished_;
  GlHandle finishedColour_;
};

}  // namespace engine
