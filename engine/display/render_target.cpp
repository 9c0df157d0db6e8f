/*
 * Begin creates the framebuffers whenever the size changes, in one of two forms. With
 * antialiasing, drawing goes into multisampled renderbuffers, and Resolve merges their colours
 * into finished_ before ReadPixels or CopyToWindow uses them. Without it, drawing goes into
 * textures, which PictureCopier and other shaders can read directly. The methods work through
 * OpenGL's global framebuffer bindings and leave them changed, so their order matters: Begin comes
 * first, and Stretch before StretchDepths.
 */
#include "engine/display/render_target.h"

#include <algorithm>

#include "engine/base/errors.h"

namespace engine {

namespace {

// An upper limit, because the driver may support fewer samples (see Create).
constexpr GLint fineSamples = 4;

// Attaches the storage to whichever framebuffer is bound, so bind the right one first. With 0
// samples, this is ordinary storage with one value for each pixel. The caller must keep the
// handle, because it owns the storage.
GlHandle AttachRenderbuffer(GLenum format, GLenum attachment, const glm::ivec2& size, int samples) {
  GlHandle storage = GlHandle::MakeRenderbuffer();
  glBindRenderbuffer(GL_RENDERBUFFER, storage.Get());
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, size.x, size.y);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, storage.Get());
  return storage;
}

// Creates a texture and attaches it to the current framebuffer. Used by targets without
// antialiasing.
GlHandle AttachTexture(GLint format, GLenum order, GLenum type, GLenum attachment,
                       const glm::ivec2& size) {
  GlHandle storage = GlHandle::MakeTexture();
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, storage.Get());
  glTexImage2D(GL_TEXTURE_2D, 0, format, size.x, size.y, 0, order, type, nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  // Without clamping, linear filtering at an edge would mix in pixels from the opposite edge.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glFramebufferTexture2D(GL_FRAMEBUFFER, attachment, GL_TEXTURE_2D, storage.Get(), 0);
  return storage;
}

void ThrowIfFramebufferIsIncomplete() {
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
    throw InvalidOperationError("The graphics driver cannot draw pictures of this size.");
  }
}

}  // namespace

// `size_` starts at (0, 0), so the first call with a real size creates the framebuffers. After a
// change of size the contents are undefined, so the caller must clear or overwrite them.
void RenderTarget::Begin(const glm::ivec2& size) {
  if (size_ != size) {
    Create(size);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, drawn_.Get());
  glViewport(0, 0, size.x, size.y);
}

void RenderTarget::Stretch(const RenderTarget& source, const glm::ivec2& sourceSize,
                           const Rectangle& area) {
  glBindFramebuffer(GL_FRAMEBUFFER, colours_.Get());
  glViewport(GLint(area.x), GLint(area.y), GLsizei(area.width), GLsizei(area.height));
  // Divide as floats, because integers would round down to 0. For example, if the source is 1344
  // by 756 and its used part 672 by 756, the copier gets (0.5, 1).
  copier_->Copy(source.drawnColour_.Get(), glm::vec2(sourceSize) / glm::vec2(source.size_),
                GL_LINEAR);
  // Bring back the framebuffer with depths for StretchDepths and later drawing. The viewport stays
  // at `area` and the copier leaves the depth test off, so the caller must set both as it needs
  // them.
  glBindFramebuffer(GL_FRAMEBUFFER, drawn_.Get());
}

// PictureCopier can't copy depths, so this uses glBlitFramebuffer.
void RenderTarget::StretchDepths(const RenderTarget& source, const glm::ivec2& sourceSize,
                                 const Rectangle& area, const Rectangle& part) {
  // Only set the source, because Stretch has already bound this target for drawing.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, source.drawn_.Get());
  // Stretch the source over the whole `area`, but only write the depths in `part`.
  glEnable(GL_SCISSOR_TEST);
  glScissor(GLint(part.x), GLint(part.y), GLsizei(part.width), GLsizei(part.height));
  // The scissor limits what is written without changing the scale, so the depths land where
  // Stretch put their colours. OpenGL accepts only GL_NEAREST for depths, and needs the same depth
  // format on both sides.
  glBlitFramebuffer(0, 0, sourceSize.x, sourceSize.y, GLint(area.x), GLint(area.y),
                    GLint(area.MaxX()), GLint(area.MaxY()), GL_DEPTH_BUFFER_BIT, GL_NEAREST);
  glDisable(GL_SCISSOR_TEST);
}

void RenderTarget::Copy(const RenderTarget& source) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, source.drawn_.Get());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, drawn_.Get());
  glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, size_.x, size_.y,
                    GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT, GL_NEAREST);
}

// `unit` is an index, so 2 means GL_TEXTURE2. That unit stays active afterwards. With
// antialiasing, `drawnDepth_` is a renderbuffer, which can't be bound as a texture.
void RenderTarget::BindDepths(GLenum unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, drawnDepth_.Get());
}

void RenderTarget::Create(const glm::ivec2& size) {
  GLint maxSamples = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &maxSamples);
  // If the driver allows 8 samples, Fine uses 4; if it allows 2, Fine uses 2. Fast always gets 0,
  // which selects the form with textures.
  const int samples = quality_ == PictureQuality::Fine ? std::min(fineSamples, maxSamples) : 0;
  drawn_ = GlHandle::MakeFramebuffer();
  glBindFramebuffer(GL_FRAMEBUFFER, drawn_.Get());
  if (samples > 0) {
    CreateAntialiased(size, samples);
  } else {
    CreateWithoutAntialiasing(size);
  }
  // Set this last: if creating the framebuffers throws, the next Begin with this size tries again.
  size_ = size;
}

void RenderTarget::CreateAntialiased(const glm::ivec2& size, int samples) {
  drawnColour_ = AttachRenderbuffer(GL_RGBA8, GL_COLOR_ATTACHMENT0, size, samples);
  drawnDepth_ = AttachRenderbuffer(GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT, size, samples);
  ThrowIfFramebufferIsIncomplete();
  finished_ = GlHandle::MakeFramebuffer();
  glBindFramebuffer(GL_FRAMEBUFFER, finished_.Get());
  constexpr int withoutAntialiasing = 0;
  // Merging samples with a blit needs the same colour format and size on both sides, so keep these
  // equal to those of `drawnColour_`.
  finishedColour_ = AttachRenderbuffer(GL_RGBA8, GL_COLOR_ATTACHMENT0, size, withoutAntialiasing);
  ThrowIfFramebufferIsIncomplete();
}

void RenderTarget::CreateWithoutAntialiasing(const glm::ivec2& size) {
  // Use BGRA, the channel order of windows, so that PictureCopier is fast.
  drawnColour_ = AttachTexture(GL_RGBA, GL_BGRA, GL_UNSIGNED_BYTE, GL_COLOR_ATTACHMENT0, size);
  drawnDepth_ = AttachTexture(GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8,
                              GL_DEPTH_STENCIL_ATTACHMENT, size);
  // A second framebuffer with the same colours but without depths, for PictureCopier.
  colours_ = GlHandle::MakeFramebuffer();
  glBindFramebuffer(GL_FRAMEBUFFER, colours_.Get());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, drawnColour_.Get(),
                         0);
  ThrowIfFramebufferIsIncomplete();
  // The copier doesn't depend on the size, so keep it when the size changes instead of compiling
  // its shaders again.
  if (!copier_) {
    copier_.emplace();
  }
}

GLuint RenderTarget::Resolve() const {
  // Only CreateAntialiased makes `finished_`, so its handle tells which form this target has.
  const bool isAntialiased = finished_.Get() != 0;
  if (!isAntialiased) {
    return drawn_.Get();
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn_.Get());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, finished_.Get());
  glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, size_.x, size_.y, GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
  return finished_.Get();
}

std::vector<ByteColour> RenderTarget::ReadPixels() {
  // Resolve changes the bindings itself, but it runs before this call binds its result for
  // reading.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, Resolve());
  std::vector<ByteColour> pixels(std::size_t(size_.x) * std::size_t(size_.y));
  // This writes four bytes for each pixel, so ByteColour must consist of exactly red, green, blue
  // and alpha bytes.
  glReadPixels(0, 0, size_.x, size_.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}

void RenderTarget::CopyToWindow(const glm::ivec2& windowSize) {
  constexpr GLuint window = 0;
  // At equal sizes, GL_NEAREST copies each pixel unchanged.
  const GLint filter = size_ == windowSize ? GL_NEAREST : GL_LINEAR;
  if (copier_) {
    constexpr glm::vec2 wholeTexture(1, 1);
    glBindFramebuffer(GL_FRAMEBUFFER, window);
    glViewport(0, 0, windowSize.x, windowSize.y);
    copier_->Copy(drawnColour_.Get(), wholeTexture, filter);
    return;
  }
  // Merge the samples before binding the window, because Resolve binds `finished_` for drawing. A
  // multisampled framebuffer can't be stretched by a blit, so this takes two steps.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, Resolve());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, window);
  glBlitFramebuffer(0, 0, size_.x, size_.y, 0, 0, windowSize.x, windowSize.y, GL_COLOR_BUFFER_BIT,
                    GLenum(filter));
}

}  // namespace engine
